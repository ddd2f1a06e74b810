/*
 * Feeds touches, characters and frames to the game's interface and checks how its windows react,
 * where the dialog area lies and how message tips come and go. Touches go in through tap() or as
 * single messages to OnWindowsMessage, whose result tells whether the interface took them. count()
 * raises a number whenever a window fires an event. Tips are looked up among the children of the
 * root window, and frame() makes their time pass.
 */
#include "game/shell/ui/CGameUImanager.h"

#include <algorithm>

#include "GUI/include/elements/MessageTip.h"
#include "GUI/include/elements/PushButton.h"
#include "GUI/include/elements/RichEditbox.h"
#include "GUI/include/elements/Tooltip.h"
#include "GUI/include/Font.h"
#include "platform/TouchDispatcher.h"
#include "tests/game/GameUi.h"
#include "tests/GUI/RecordingRenderer.h"

namespace {

using CGameUImanagerTest = GameUi;

TEST_F(CGameUImanagerTest, OneTapIsOneClick) {
    GUI::Window* const box = add("DefaultWindow", "box", {100, 100, 200, 200});
    int clicks = 0;
    count(box, GUI::Window::EventMouseClick, clicks);
    tap(150, 150);
    EXPECT_EQ(clicks, 1);
    tap(50, 50);
    EXPECT_EQ(clicks, 1);
}

TEST_F(CGameUImanagerTest, AModalWindowTakesEveryTouch) {
    add("DefaultWindow", "box", {100, 100, 200, 200});
    // Sends the end as well, so no finger stays down for the next check, but returns what became
    // of the beginning.
    const auto taken = [](int x) {
        const bool began = ui().OnWindowsMessage(0, Vendrake::INPUT_TOUCH_BEGAN, x, 150);
        ui().OnWindowsMessage(0, Vendrake::INPUT_TOUCH_ENDED, x, 150);
        return began;
    };
    EXPECT_TRUE(taken(150));
    EXPECT_FALSE(taken(50)) << "the world lies there";
    EXPECT_TRUE(ui().OnWindowsMessage(0, Vendrake::INPUT_CLICK, 150, 150));
    EXPECT_FALSE(ui().OnWindowsMessage(0, Vendrake::INPUT_CLICK, 50, 150));
    // The same point at 50 was left to the world a moment ago; now the modal box takes it although
    // it lies outside.
    find("box")->setModalState(true);
    EXPECT_TRUE(taken(50));
}

TEST_F(CGameUImanagerTest, AHiddenInterfaceForgetsTheFingerOnIt) {
    int clicks = 0;
    count(add("DefaultWindow", "box", {100, 100, 200, 200}), GUI::Window::EventMouseClick, clicks);
    // In the first round the interface is hidden under the finger, and lifting it is no click. The
    // second round shows that the next tap works as usual and that showing a visible interface
    // doesn't forget the finger.
    for (const bool hides : {true, false}) {
        ui().OnWindowsMessage(0, Vendrake::INPUT_TOUCH_BEGAN, 150, 150);
        if (hides) ui().SetGameUIVisible(false);
        ui().SetGameUIVisible(true);
        ui().OnWindowsMessage(0, Vendrake::INPUT_TOUCH_ENDED, 150, 150);
        EXPECT_EQ(clicks, hides ? 0 : 1);
    }
}

TEST_F(CGameUImanagerTest, AFingerThatLeavesTheGameDragsAsFarAsItMoves) {
    struct Drag {
        GUI::Vector2 way;
        bool OnMove(const GUI::EventArgs& e) {
            way = static_cast<const GUI::MouseEventArgs&>(e).moveDelta;
            return true;
        }
    } drag;
    // Declared after drag, so the connection is cut before drag is destroyed.
    const GUI::Event::ScopedConnection connection =
        add("DefaultWindow", "box", {0, 0, 100, 100})
            ->subscribeEvent(GUI::Window::EventMouseMove, {&Drag::OnMove, &drag});
    GUI::Vector2 finger(50, 50);
    ui().OnWindowsMessage(0, Vendrake::INPUT_TOUCH_BEGAN, 50, 50);
    // All these points lie outside the 640 by 960 display. From -20 to -22 the box must hear of a
    // move by -2; if the points were held at the edge, it would be 0.
    for (const auto& [x, y] :
         {std::pair(50, -20), {50, -22}, {50, -20}, {-90, 1100}, {800, 1101}}) {
        ui().OnWindowsMessage(0, Vendrake::INPUT_TOUCH_MOVED, x, y);
        const GUI::Vector2 moved = GUI::Vector2(float(x), float(y)) - finger;
        EXPECT_EQ(drag.way, moved) << x << ", " << y;
        finger += moved;
    }
}

TEST_F(CGameUImanagerTest, ATapThatSlipsOffTheGameStillPressesTheButtonAtItsEdge) {
    int clicks = 0;
    count(add("GameLook/Button", "bar", {0, 900, 100, 960}), GUI::PushButton::EventClicked, clicks);
    // The button ends at 960, at the lower edge. Lifted 5 below it the finger still clicks, 40
    // below it no longer does. The number goes on through the rounds: 1, still 1, then 2.
    for (const auto& [end, expected] : {std::pair(965, 1), {1000, 1}, {965, 2}}) {
        ui().OnWindowsMessage(0, Vendrake::INPUT_TOUCH_BEGAN, 50, 950);
        for (const unsigned message : {Vendrake::INPUT_TOUCH_MOVED, Vendrake::INPUT_TOUCH_ENDED})
            ui().OnWindowsMessage(0, message, 50, end);
        // A second passes before the clicks are read, so one that comes later than the touch is
        // counted too.
        for (int i = 0; i < 10; ++i) frame(0.1);
        EXPECT_EQ(clicks, expected) << end;
    }
}

TEST_F(CGameUImanagerTest, WindowsHaveTheGamesFontAndTooltipUnlessTheyNameOthers) {
    const GUI::Window* const box = add("DefaultWindow", "box", {100, 100, 200, 200});
    EXPECT_EQ(box->getFont()->getName(), "simhei-12");
    EXPECT_EQ(box->getTooltip()->getType(), "GameLook/Tooltip");
}

TEST_F(CGameUImanagerTest, TypedUnitsReachTheBoxWithTheFocus) {
    GUI::Window* const box = add("GameLook/Editbox", "name", {0, 0, 300, 50});
    tap(100, 20);
    // The characters arrive as single UTF-16 units, while the text of the box is read as UTF-8.
    for (const char16_t unit : std::u16string(u"Zo\u00eb \u5173")) ui().ChnInjectChar(unit);
    EXPECT_STREQ(box->getText().c_str(), "Zo\u00eb \u5173");
    EXPECT_EQ(ui().GetCurEditBoxBottom(), 50);
}

TEST_F(CGameUImanagerTest, TheEndOfADragLeavesTheWindowUnderTheFinger) {
    int left = 0;
    count(add("DefaultWindow", "box", {100, 100, 200, 200}), GUI::Window::EventMouseLeaves, left);
    ui().OnWindowsMessage(0, Vendrake::INPUT_TOUCH_BEGAN, 150, 150);
    // The finger is lifted without moving, so the window has to be told that it left although the
    // point is still inside.
    ui().OnWindowsMessage(platform::DragEnd, Vendrake::INPUT_DRAG, 150, 150);
    EXPECT_EQ(left, 1);
}

// The area is at most 640 by 960 and centred. At 1280 by 720 the sides keep (1280 - 640) / 2 = 320
// free and the height is used up. At 641 by 1061 the halves 0.5 and 50.5 are rounded down to 0 and
// 50.
TEST(GameArea, LiesInTheMiddleOfTheDisplay) {
    const struct {
        GUI::Size display;
        GUI::Rect area;
    } cases[] = {{{640, 960}, {0, 0, 640, 960}},
                 {{1280, 720}, {320, 0, 960, 720}},
                 {{600, 800}, {0, 0, 600, 800}},
                 {{641, 1061}, {0, 50, 640, 1010}}};
    for (const auto& c : cases) {
        GUI::RecordingRenderer renderer(c.display);
        GUI::System::create(renderer, nullptr, nullptr, nullptr, nullptr, "", "");
        EXPECT_EQ(CGameUImanager::GetDialogRect(), c.area) << c.display.d_width;
        // There is one System at a time, and it uses the renderer, so it has to go before the
        // renderer does and before the next round creates another.
        GUI::System::destroy();
    }
}

class MessageTipsTest : public GameUi {
protected:
    // The order is that of the children, so a tip added later stands further back in the list.
    static std::vector<GUI::MessageTip*> tips() {
        std::vector<GUI::MessageTip*> all;
        for (GUI::Window* child : ui().GetRootWindow()->getChildren())
            if (auto* tip = dynamic_cast<GUI::MessageTip*>(child)) all.push_back(tip);
        return all;
    }
    // Joins the parts of the text without their markup. A text that was wrapped may have line
    // breaks in it.
    static GUI::String shown(const GUI::MessageTip& tip) {
        GUI::String text;
        for (const auto& part : tip.getRichEditbox()->GetComponents())
            text += part->GeneratePureText(0, part->GetMaxIndex());
        return text;
    }
};

TEST_F(MessageTipsTest, ANewTipLeavesRoomForTheOlderOnes) {
    for (const wchar_t* text : {L"one", L"two", L"three"}) ui().AddMessageTip(text);
    ASSERT_EQ(tips().size(), 3u);
    EXPECT_LT(tips()[0]->GetTargetHeight(), tips()[1]->GetTargetHeight());
    EXPECT_LT(tips()[1]->GetTargetHeight(), tips()[2]->GetTargetHeight());
    // Three seconds are enough for the tips to fade and leave the root window.
    for (int i = 0; i < 30; ++i) frame(0.1);
    EXPECT_TRUE(tips().empty());
    ui().AddMessageTip(L"four");
    EXPECT_EQ(tips().size(), 1u);
}

TEST_F(MessageTipsTest, AnEqualTipIsNotShownTwice) {
    // The second "one" is dropped. The last text isn't taken for "two", because AddMessageTip
    // shows markup letter by letter, and so three tips remain.
    for (const wchar_t* text : {L"one", L"two", L"one", L"<T t=\"two\"></T>"})
        ui().AddMessageTip(text);
    EXPECT_EQ(tips().size(), 3u);
    EXPECT_EQ(tips()[0]->getAlpha(), 0) << "it fades in where it rises";
    EXPECT_EQ(tips()[0]->GetScreenPosOfCenter().d_x, 320);
}

// The text comes again after 1.9 seconds and starts the time anew: 1.5 seconds later the tip is
// still fully visible, and 2 seconds after the repetition it is gone.
TEST_F(MessageTipsTest, ATipThatComesAgainStaysAsLongAsANewOne) {
    ui().AddMessageTip(L"one");
    for (int i = 0; i < 19; ++i) frame(0.1);
    ui().AddMessageTip(L"one");
    for (int i = 0; i < 15; ++i) frame(0.1);
    ASSERT_EQ(tips().size(), 1u);
    EXPECT_EQ(tips()[0]->getAlpha(), 1);
    for (int i = 0; i < 5; ++i) frame(0.1);
    EXPECT_TRUE(tips().empty());
}

TEST_F(MessageTipsTest, ALongTipIsReadInSeveralLinesToItsEnd) {
    const std::wstring text =
        L"The ferry at the upper landing waits for all who have paid, and for nobody else today";
    // A tip of one line, to compare the height with.
    ui().AddMessageTip(L"The ferry");
    ui().AddMessageTip(text);
    std::string letters = shown(*tips()[1]).c_str();
    std::string expected(text.begin(), text.end());
    // Wrapping may put line breaks where spaces were, so both are taken out of the two texts
    // before they are compared.
    for (std::string* words : {&letters, &expected})
        words->erase(std::remove_if(words->begin(), words->end(),
                                    [](char c) { return c == ' ' || c == '\n'; }),
                     words->end());
    EXPECT_EQ(letters, expected);
    EXPECT_GT(tips()[1]->getPixelSize().d_height, tips()[0]->getPixelSize().d_height);
}

TEST_F(MessageTipsTest, ANameIsNoMarkup) {
    ui().AddMessageTip(L"\"Ann\" & <b>");
    EXPECT_EQ(shown(*tips()[0]), "\"Ann\" & <b>");
    // Unlike a tip, the board reads markup. A second text replaces the one on the board, so the
    // tip and one board remain.
    ui().AddSystemBoard(L"<T t=\"Hello\"></T>");
    EXPECT_EQ(shown(*tips()[1]), "Hello");
    ui().AddSystemBoard(L"again");
    EXPECT_EQ(tips().size(), 2u) << "there is one board";
    EXPECT_EQ(shown(*tips()[1]), "again");
}

TEST_F(MessageTipsTest, ThereIsOneBoardUntilItHasFaded) {
    ui().AddMessageTip(L"a tip");
    ui().AddSystemBoard(L"one");
    for (int i = 0; i < 25; ++i) frame(0.1);
    ASSERT_EQ(tips().size(), 1u) << "the tip has faded";
    // The board is used again and its time starts anew: it is there after 3.9 more seconds and
    // gone after 4.1.
    ui().AddSystemBoard(L"a longer one");
    EXPECT_EQ(tips().size(), 1u);
    const GUI::Size size = tips()[0]->getPixelSize();
    for (int i = 0; i < 39; ++i) frame(0.1);
    ASSERT_EQ(tips().size(), 1u);
    for (int i = 0; i < 2; ++i) frame(0.1);
    ASSERT_TRUE(tips().empty());
    // This board is a new one, so its size comes from this text alone. The equal size shows that
    // the board used before had grown with its text.
    ui().AddSystemBoard(L"a longer one");
    ASSERT_EQ(tips().size(), 1u);
    EXPECT_EQ(shown(*tips()[0]), "a longer one");
    EXPECT_EQ(tips()[0]->getPixelSize(), size) << "the first text did not limit it";
}

}  // namespace
