/*
 * Checks where windows end up on the screen: how an area made of scales and pixels resolves
 * against the parent, and how alignment, frames, size limits, clipping and changes of the display
 * alter the result. The tests build small trees below `sheet`, change one window, and compare the
 * rectangles of it and its descendants with numbers worked out by hand. Many of them change the
 * same windows step by step, so an expectation often depends on the calls before it. Where events
 * matter, the log is attached after the windows are set up, so that it holds only what the change
 * causes.
 */
#include <functional>

#include "GUI/include/CoordConverter.h"
#include "GUI/include/WindowFactoryManager.h"
#include "tests/GUI/UserInterface.h"

namespace GUI {
namespace {

// 300 x 200 pixels, with the left top corner at (100, 50). The sheet begins at (0, 0), so for its
// children these are screen coordinates too.
const Rect Dialog(100, 50, 400, 250);

class WindowAreaTest : public UserInterface {};

// GetDisplayFactByBase() compares a display with 1024 x 768 pixels. This one is larger.
class WideDisplayTest : public UserInterface {
protected:
    // 1280 / 1024 and 960 / 768 are both 1.25, so the factor is the same in both directions.
    WideDisplayTest() : UserInterface(Size(1280, 960)) {}
};

TEST_F(WindowAreaTest, FollowsItsParent) {
    Window* dialog = make("dialog", sheet, Dialog);
    Window* half = make("half", dialog, URect({0.5f, 0}, {0, 10}, {1, 0}, {1, -10}));
    Window* fixed = make("fixed", dialog, Rect(5, 5, 15, 25));
    // Half of the width of 300 is 150, so the left edge is 100 + 150 = 250. The top is 50 + 10 and
    // the bottom 250 - 10.
    EXPECT_EQ(half->getUnclippedOuterRect(), Rect(250, 60, 400, 240));
    log.listen(half, {"Moved", "Sized", "ParentSized"});
    log.listen(fixed, {"Moved", "Sized", "ParentSized"});
    dialog->setWidth({0, 100});
    // The left edge and the width of `half` depend on the width of the dialog, so it moves and
    // changes its size. `fixed` is given in pixels and only hears that its parent changed.
    EXPECT_EQ(log.take(), "half:Moved half:Sized half:ParentSized fixed:ParentSized");
    EXPECT_EQ(half->getPixelSize(), Size(50, 180));
    EXPECT_EQ(half->getUnclippedOuterRect(), Rect(150, 60, 200, 240));
    dialog->setPosition({{0, 0}, {0, 0}});
    EXPECT_EQ(fixed->getUnclippedOuterRect(), Rect(5, 5, 15, 25));

    // When the dialog gets another parent, the windows in it move with it.
    Window* other = make("other", sheet, Rect(200, 300, 600, 700));
    // The dialog still has the position (0, 0), now counted from (200, 300), and `fixed` lies 5
    // pixels further in both directions.
    other->addChildWindow(dialog);
    EXPECT_EQ(fixed->getUnclippedOuterRect(), Rect(205, 305, 215, 325));
}

TEST_F(WindowAreaTest, AnAlignmentMovesTheOriginOfThePosition) {
    Window* dialog = make("dialog", sheet, Dialog);
    Window* button = make("button", dialog, Rect(7, 5, 47, 25));
    Window* label = make("label", button, Rect(1, 2, 9, 9));
    // In the last case, the button is centred horizontally, so its x position of 7 is ignored.
    const struct {
        HorizontalAlignment horizontal;
        VerticalAlignment vertical;
        // The position is added to the aligned place. The button is 40 x 20, so on the right x is
        // 100 + 300 - 40 + 7 = 367, and in the vertical centre y is 50 + (200 - 20) / 2 + 5 = 145.
        Vector2 corner;
    } cases[] = {{HorizontalAlignment::Left, VerticalAlignment::Centre, {107, 145}},
                 {HorizontalAlignment::Right, VerticalAlignment::Centre, {367, 145}},
                 {HorizontalAlignment::Right, VerticalAlignment::Bottom, {367, 235}},
                 {HorizontalAlignment::Centre, VerticalAlignment::Bottom, {230, 235}}};
    for (const auto& c : cases) {
        button->setHorizontalAlignment(c.horizontal);
        button->setVerticalAlignment(c.vertical);
        EXPECT_EQ(button->getUnclippedOuterRect().getPosition(), c.corner);
        EXPECT_EQ(label->getUnclippedOuterRect().getPosition(), c.corner + Vector2(1, 2));
        // The scales refer to the size of the button: 0.5 * 40 + 1 = 21 and 0.5 * 20 + 2 = 12.
        EXPECT_EQ(CoordConverter::windowToScreen(*button, UVector2({0.5f, 1}, {0.5f, 2})),
                  c.corner + Vector2(21, 12));
        EXPECT_EQ(CoordConverter::screenToWindow(*button, c.corner + Vector2(3, 4)), Vector2(3, 4));
    }
    log.listen(button, {"Moved"});
    // The button is still centred and at the bottom from the last case. Its x becomes 100 + (310 -
    // 40) / 2 = 235 and its y 50 + 220 - 20 + 5 = 255, and the label has to follow.
    dialog->setSize({{0, 310}, {0, 220}});
    EXPECT_EQ(button->getUnclippedOuterRect().getPosition(), Vector2(235, 255));
    EXPECT_EQ(label->getUnclippedOuterRect().getPosition(), Vector2(236, 257));
    EXPECT_EQ(log.take(), "button:Moved");
}

// The button begins at (107, 55) on the screen. On the way to the screen, a scale refers to the
// size of the button: 107 + 0.5 * 40 + 1 = 128. On the way back, it refers to the display: 0.5 *
// 1024 + 1 - 107 = 406. The functions for single numbers, points and areas must agree on this.
TEST_F(WindowAreaTest, PointsAreConvertedBetweenTheWindowAndTheScreen) {
    using C = CoordConverter;
    const Window& button = *make("button", make("dialog", sheet, Dialog), Rect(7, 5, 47, 25));
    const std::pair<float, float> numbers[] = {{C::windowToScreenX(button, 3.f), 110},
                                               {C::windowToScreenY(button, 4.f), 59},
                                               {C::windowToScreenX(button, UDim(0.5f, 1)), 128},
                                               {C::windowToScreenY(button, UDim(0.25f, 2)), 62},
                                               {C::screenToWindowX(button, 110.f), 3},
                                               {C::screenToWindowY(button, 59.f), 4},
                                               {C::screenToWindowX(button, UDim(0.5f, 1)), 406},
                                               {C::screenToWindowY(button, UDim(0.25f, 2)), 139}};
    for (const auto& [converted, expected] : numbers) EXPECT_EQ(converted, expected);
    const std::pair<Vector2, Vector2> points[] = {
        {C::windowToScreen(button, Vector2(3, 4)), {110, 59}},
        {C::windowToScreen(button, UVector2({0.5f, 1}, {0.25f, 2})), {128, 62}},
        {C::screenToWindow(button, Vector2(110, 59)), {3, 4}},
        {C::screenToWindow(button, UVector2({0.5f, 1}, {0.25f, 2})), {406, 139}}};
    for (const auto& [converted, expected] : points) EXPECT_EQ(converted, expected);
    const URect part({0, 1}, {0, 2}, {0.5f, 0}, {0.25f, 0});
    const std::pair<Rect, Rect> areas[] = {
        {C::windowToScreen(button, Rect(1, 2, 3, 5)), Rect(108, 57, 110, 60)},
        {C::windowToScreen(button, part), Rect(108, 57, 127, 60)},
        {C::screenToWindow(button, Rect(108, 57, 110, 60)), Rect(1, 2, 3, 5)},
        {C::screenToWindow(button, part), Rect(-106, -53, 405, 137)}};
    for (const auto& [converted, expected] : areas) EXPECT_EQ(converted, expected);
}

TEST_F(WindowAreaTest, KnowsItsPlaceAndTakesAnother) {
    Window* dialog = make("dialog", sheet, Dialog);
    Window* button = make("button", dialog, Rect(7, 5, 47, 25));
    EXPECT_EQ(Vector2(button->GetXOffset(), button->GetYOffset()), Vector2(7, 5));
    EXPECT_EQ(button->GetTopLeftPosOnParent(), Vector2(7, 5));
    EXPECT_EQ(button->GetScreenPosOfCenter(), Vector2(127, 65));
    system().injectMousePosition(146, 74);
    EXPECT_TRUE(button->isMouseOnThisWnd());
    // The button ends at y = 75, so this point lies just below it.
    system().injectMousePosition(146, 76);
    EXPECT_FALSE(button->isMouseOnThisWnd());

    // The moves build on each other, and each starts where the last one ended. A centre at x = 50
    // puts the left edge at 100 + 50 - 20 = 130. The plain setPosition() takes the button away
    // from the centre, so that the last move has something to do.
    const std::pair<std::function<void()>, Vector2> moves[] = {
        {[&] { button->MoveToHorzCenter(); }, {230, 55}},
        {[&] { button->MoveToVertCenter(); }, {230, 140}},
        {[&] { button->SetWndCenterInParentXPos(50); }, {130, 140}},
        {[&] { button->SetWndCenterInParentYPos(60); }, {130, 100}},
        {[&] { button->CenterInParent(); }, {230, 140}},
        {[&] { button->setPosition({}); }, {100, 50}},
        {[&] { button->SetInParentCenter(true); }, {230, 140}}};
    for (const auto& [move, place] : moves) {
        move();
        EXPECT_EQ(button->GetScreenPos(), place);
        EXPECT_EQ(button->getUnclippedOuterRect(), Rect(place, Size(40, 20)));
    }
}

// Two windows have the same area. One keeps its distance from the centre of the display, the other
// its pixels. A third one has a size relative to the display, and keeps its size in pixels too.
TEST_F(WindowAreaTest, ASmallerDisplayPushesWindowsInside) {
    Window* fixed = make("fixed", nullptr, Rect(600, 300, 900, 500));
    // Set before the window joins the sheet, because joining is what places a window for the
    // current display, as WideDisplayTest shows.
    fixed->setDisplaySizeChangePosEnabled(false);
    sheet->addChildWindow(fixed);
    Window* centred = make("centred", sheet, Rect(600, 300, 900, 500));
    Window* share =
        make("share", sheet, URect({0.5f, -128}, {0.5f, -96}, {0.75f, -128}, {1, -288}));
    system().notifyDisplaySizeChanged({900, 480});
    // Only the bottom edge, at 500, lies outside the height of 480, so the window moves up by 20.
    EXPECT_EQ(fixed->getUnclippedOuterRect(), Rect(600, 280, 900, 480));
    // The corner was (88, -84) from the old centre (512, 384). From the new centre (450, 240),
    // that gives (538, 156).
    EXPECT_EQ(centred->getUnclippedOuterRect(), Rect(538, 156, 838, 356));
    system().notifyDisplaySizeChanged({640, 480});
    EXPECT_EQ(fixed->getUnclippedOuterRect(), Rect(340, 280, 640, 480));
    // Its distance from the centre would put it at 320 + 88 = 408 and its right edge at 708, so it
    // is pushed back to 640 - 300 = 340.
    EXPECT_EQ(centred->getUnclippedOuterRect(), Rect(340, 156, 640, 356));
    // It was 256 x 192 pixels, and its corner lay (-128, -96) from the centre. Both still hold
    // about the new centre (320, 240).
    EXPECT_EQ(share->getUnclippedOuterRect(), Rect(192, 144, 448, 336));
}

TEST_F(WindowAreaTest, AllThatLiesInAnAlignedWindowStaysInItAsItGrows) {
    Window* dialog = make("dialog", sheet, Dialog);
    dialog->setHorizontalAlignment(HorizontalAlignment::Centre);
    Window* page = make("page", dialog, Rect(10, 10, 200, 100));
    Window* row = make("row", page, Rect(5, 5, 50, 20));
    // The centre alignment ignores the x position of 100: (1024 - 300) / 2 = 362. The page and the
    // row add 10 + 5. With a width of 200, the dialog begins at 412, and the row, two levels down,
    // must follow.
    EXPECT_EQ(row->getUnclippedOuterRect().d_left, 362 + 15);
    dialog->setWidth({0, 200});
    EXPECT_EQ(row->getUnclippedOuterRect().d_left, 412 + 15);
}

// A window with a frame: 10 pixels on the left, 15 at the top, 20 on the right and 25 at the
// bottom.
struct Framed : Window {
    using Window::Window;

    Rect getUnclippedInnerRect_impl() const override {
        // The sum is taken edge by edge, so the negative numbers pull the right and bottom edges
        // inwards. For `Dialog` this gives (110, 65, 380, 225).
        return getUnclippedOuterRect() + Rect(10, 15, -20, -25);
    }
};

TEST_F(WindowAreaTest, ANonClientWindowLiesOnTheFrameOfItsParent) {
    // The type has to be registered before make() can create a window of it by name.
    WindowFactoryManager::getSingleton().addFactory<Framed>("Framed");
    Window* dialog = make("dialog", sheet, Dialog, "Framed");
    Window* title = make("title", dialog, URect({0, 0}, {0, 0}, {1, 0}, {0, 20}));
    EXPECT_EQ(title->getUnclippedOuterRect(), Rect(110, 65, 380, 85));
    title->setYPosition({0, -5});
    EXPECT_EQ(title->getHitTestRect(), Rect(110, 65, 380, 80)) << "the frame covers the rest";
    title->setYPosition({0, 0});
    title->setNonClientWindow(true);
    // A non-client window is laid out in the outer area, so it spans the full 300 pixels, and the
    // frame no longer cuts it.
    EXPECT_EQ(title->getHitTestRect(), Rect(100, 50, 400, 70));
}

TEST_F(WindowAreaTest, TellsOnlyOfChanges) {
    Window* dialog = make("dialog", sheet, Dialog);
    log.listen(dialog, {"Moved", "Sized"});
    dialog->setArea(dialog->getArea());
    EXPECT_EQ(log.take(), "");
    dialog->setArea({0, 1}, {0, 2}, {0, 3}, {0, 4});
    EXPECT_EQ(log.take(), "dialog:Moved dialog:Sized");
}

// The limits apply when the pixels are computed, while the requested size is kept. A request of 50
// x 50 therefore shows as 100 x 60 but is still returned as 50 x 50. A scale in a limit counts
// too: 0.5 of 1024 is 512.
TEST_F(WindowAreaTest, LimitsBoundThePixelsOnly) {
    Window* dialog = make("dialog", sheet, Dialog);
    dialog->setMinSize({{0, 310}, {0, 60}});
    EXPECT_EQ(dialog->getPixelSize(), Size(310, 200));
    dialog->setMaxSize({{0.5f, 0}, {0, 150}});
    EXPECT_EQ(dialog->getPixelSize(), Size(310, 150));
    dialog->setMinSize({{0, 100}, {0, 60}});
    dialog->setMaxSize({{0.5f, 0}, {1, 0}});
    dialog->setSize({{0, 50}, {0, 50}});
    EXPECT_EQ(dialog->getPixelSize(), Size(100, 60));
    EXPECT_EQ(dialog->getSize(), UVector2({0, 50}, {0, 50}));
    dialog->setSize({{1, 0}, {1, 0}});
    EXPECT_EQ(dialog->getPixelSize(), Size(512, 768));
}

TEST_F(WindowAreaTest, IsHitWhereItShows) {
    Window* dialog = make("dialog", sheet, Dialog);
    // Half of the button lies outside the dialog.
    Window* button = make("button", dialog, Rect(250, 0, 350, 40));
    // The button covers x from 350 to 450 and the dialog ends at 400, so these points lie on
    // either side of the edge that clips it.
    const Vector2 inside(399, 60), outside(401, 60);
    EXPECT_EQ(sheet->getChildAtPosition(inside), button);
    EXPECT_EQ(sheet->getChildAtPosition(outside), nullptr);
    button->setClippedByParent(false);
    EXPECT_EQ(sheet->getChildAtPosition(outside), button);

    button->setMousePassThroughEnabled(true);
    EXPECT_EQ(sheet->getTargetChildAtPosition(inside), dialog);
    button->setMousePassThroughEnabled(false);
    // This holds for the dialog itself as well, so neither window is found. Switching it off for
    // the dialog alone leaves the button transparent, and the dialog behind it is hit.
    dialog->setAllChildrenMousePassThroughEnabled(true);
    EXPECT_EQ(sheet->getTargetChildAtPosition(inside), nullptr);
    EXPECT_TRUE(button->isParentMousePassThroughEnabled());
    dialog->setMousePassThroughEnabled(false);
    EXPECT_EQ(sheet->getTargetChildAtPosition(inside), dialog);
    dialog->setAllChildrenMousePassThroughEnabled(false);
    EXPECT_EQ(sheet->getTargetChildAtPosition(inside), button);
    dialog->disable();
    EXPECT_FALSE(button->isHit(inside));
    // The second argument lets disabled windows count. It does not help an empty window, which is
    // not hit even at its own corner.
    EXPECT_TRUE(button->isHit(inside, true));
    button->setWidth({0, 0});
    EXPECT_FALSE(button->isHit(button->GetScreenPos(), true));
}

// The row lies in a page that is larger than the dialog. The page does not clip the row, but the
// dialog does.
TEST_F(WindowAreaTest, ClippingFollowsEveryWindowAbove) {
    Window* dialog = make("dialog", sheet, Dialog);
    Window* page = make("page", dialog, Rect(0, 0, 1000, 1000));
    Window* row = make("row", page, Rect(290, 0, 350, 20));
    // The row spans x from 390 to 450 and is cut at the right edge of the dialog. When the dialog
    // grows, the clipper of the row must be computed anew, although its page did not change.
    EXPECT_EQ(row->getOuterRectClipper(), Rect(390, 50, 400, 70));
    dialog->setWidth({0, 320});
    EXPECT_EQ(row->getOuterRectClipper(), Rect(390, 50, 420, 70));

    // The row now lies partly to the left of the screen, which clips it. Once the dialog is drawn
    // into a texture of its own, only the dialog clips the row.
    dialog->setXPosition({0, -300});
    // The row now begins at -300 + 290 = -10 and the dialog ends at 20, so the screen cuts the
    // left side and the dialog the right.
    EXPECT_EQ(row->getOuterRectClipper(), Rect(0, 50, 20, 70));
    dialog->setUsingAutoRenderingSurface(true);
    EXPECT_EQ(row->getOuterRectClipper(), Rect(-10, 50, 20, 70));
}

TEST_F(WindowAreaTest, StaysWithinReach) {
    Window* dialog = make("dialog", sheet, Dialog);
    dialog->offsetPixelPosition({2.5f, -2.5f});
    // The offset is rounded before it is added, with halves going away from zero: 100 + 3 and 50 -
    // 3.
    EXPECT_EQ(dialog->GetScreenPos(), Vector2(103, 47));
    dialog->offsetPixelPosition({-1000, 2000});
    // At least 30 pixels of the dialog stay on the display: 30 - 300 = -270 and 768 - 30 = 738.
    EXPECT_EQ(dialog->GetScreenPos(), Vector2(-270, 738));
    Window* inside = make("inside", dialog, Rect(0, 0, 10, 10));
    inside->offsetPixelPosition({-900, 0});
    EXPECT_EQ(inside->GetTopLeftPosOnParent(), Vector2(-900, 0)) << "only dialogs stay";
    dialog->offsetPixelPosition({2000, -2000});
    EXPECT_EQ(dialog->GetScreenPos(), Vector2(994, -170));
    dialog->setPosition({{0, -270}, {0, 738}});
    dialog->CheckWndPos();
    // CheckWndPos() is stricter and brings the whole dialog onto the display: x rises to 0, and y
    // falls to 768 - 200 = 568.
    EXPECT_EQ(dialog->GetScreenPos(), Vector2(0, 568));
    dialog->CenterInParent();
    EXPECT_EQ(dialog->GetScreenPosOfCenter(), Vector2(512, 384));
}

TEST_F(WindowAreaTest, AnAlignedWindowKeepsToItsSideWhileItLives) {
    Window* dialog = make("dialog", sheet, Dialog);
    Window* side = make("side", sheet, Rect(0, 0, 10, 10));
    // The distances are those of the dialog, 300 x 200: on the left x is 100 - 300 = -200, and
    // above y is 50 - 200 = -150. None leaves the window where it is.
    const std::pair<WindowAlignType, Vector2> places[] = {{WindowAlignType::None, {0, 0}},
                                                          {WindowAlignType::Below, {100, 250}},
                                                          {WindowAlignType::Left, {-200, 50}},
                                                          {WindowAlignType::Above, {100, -150}},
                                                          {WindowAlignType::Right, {400, 50}}};
    for (const auto& [placement, place] : places) {
        // Gives up the previous placement before the next one is set. In the first round there is
        // none yet, and the call must still work.
        dialog->SetAlignWindow(nullptr, placement);
        dialog->SetAlignWindow(side, placement);
        EXPECT_EQ(side->GetScreenPos(), place);
    }
    dialog->setXPosition({0, 0});
    // The last placement, Right, is still in force, so the window follows to 0 + 300.
    EXPECT_EQ(side->GetScreenPos(), Vector2(300, 50));
    windows().destroyWindow(side);
    // Drawing frees the windows that were destroyed before. The dialog is then moved once more and
    // must not reach for the window that is gone. There is nothing to compare, as a failure would
    // be a crash.
    system().renderGUI();
    dialog->setXPosition({0, 10});
}

TEST_F(WideDisplayTest, LayoutsKeepTheirPixelsAndTheirPlaceAboutTheCentre) {
    EXPECT_EQ(system().GetDisplayFactByBase(), Vector2(1.25f, 1.25f));
    Window* dialog =
        make("dialog", sheet, URect({0.5f, -200}, {0.5f, -150}, {0.5f, 200}, {0.5f, 150}));
    // The centre is (640, 480), and the 400 x 300 pixels are not enlarged by the factor of 1.25.
    EXPECT_EQ(dialog->getUnclippedOuterRect(), Rect(440, 330, 840, 630));
    system().notifyDisplaySizeChanged({640, 480});
    EXPECT_EQ(dialog->getUnclippedOuterRect(), Rect(120, 90, 520, 390));
}

TEST_F(WideDisplayTest, AWindowInPixelsKeepsItsPlaceAboutTheCentreUnlessItStays) {
    for (const bool follows : {true, false}) {
        // Made without a parent, so that the setting is in place before the window joins the
        // sheet. The one that follows is shifted by the distance between the centres, (640 - 512,
        // 480 - 384) = (128, 96).
        Window* dialog = make(follows ? "dialog" : "fixed", nullptr, Rect(600, 300, 900, 500));
        dialog->setDisplaySizeChangePosEnabled(follows);
        sheet->addChildWindow(dialog);
        EXPECT_EQ(dialog->getUnclippedOuterRect(),
                  follows ? Rect(728, 396, 1028, 596) : Rect(600, 300, 900, 500));
    }
}

TEST_F(WindowAreaTest, ADisplayWithoutSizeDoesNoHarm) {
    system().notifyDisplaySizeChanged({0, 0});
    Window* dialog = make("dialog", sheet, Dialog);
    dialog->MoveToHorzCenter();
    dialog->FixWndSize(0, 0);
    dialog->CheckWndPos();
    // A division by the width of 0 would leave NaN or infinity in the scale, and neither equals 0.
    EXPECT_EQ(dialog->getXPosition().d_scale, 0);
}

}  // namespace
}  // namespace GUI
