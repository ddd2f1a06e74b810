// How the components of rich text are drawn, and what they do when they are touched.
#include <sstream>

#include "GUI/include/elements/CompnentTip.h"
#include "tests/GUI/elements/RichText.h"

namespace GUI {
namespace {

using Quads = std::vector<RecordingRenderer::Quad>;

// Draws components on their own and builds the mouse events that the tests hand straight to the
// handlers. No edit box takes part, so a test decides for itself in which order enter, press,
// release and leave arrive, and a leave can come in the middle of a press.
class RichComponents : public RichText {
protected:
    // The component is put at (100, 200) and the 5 moves it down, so one without padding starts at
    // (100, 205), which is the position that the tests below expect. Drawing the component only
    // fills the buffer; buffer.draw() hands the quads to the renderer. The list is returned by
    // value, so a test can keep it while it draws something else.
    Quads draw(const RichEditboxComponent& component, bool border = false) {
        GeometryBuffer& buffer = renderer.createGeometryBuffer();
        component.draw(buffer, {100, 200}, nullptr, nullptr, 5, 0, border);
        renderer.beginRendering();
        buffer.draw();
        renderer.destroyGeometryBuffer(buffer);
        return renderer.getQuads();
    }
    // The event names no window, because it goes to a component directly. The handlers that the
    // tests call with it have to manage without one.
    static MouseEventArgs mouse(MouseButton button) {
        MouseEventArgs e(nullptr);
        e.button = button;
        return e;
    }
};

TEST_F(RichComponents, TextIsCutUnderThePixel) {
    RichEditboxTextComponent text("abcdef");
    text.setBorder(true, 0xFF112233);
    // Characters are 10 wide here, so three of them (30) fit into 35 and a fourth would end at 40.
    // The component itself keeps the front part, and the rest is returned as a new component.
    const auto rest = text.split(35);
    EXPECT_EQ(text.getText(), "abc");
    EXPECT_EQ(rest->GeneratePureText(0, 3), "def");
    // Both parts keep the border, so each of their characters is drawn nine times.
    EXPECT_EQ(draw(text).size(), 3u * 9);
    EXPECT_EQ(draw(*rest).size(), 3u * 9);
    // The first quad has the colour of the border, so the border is drawn before the character and
    // lies under it.
    EXPECT_EQ(draw(*rest)[0].topLeftARGB, 0xFF112233u);
    // The index is that of the nearest gap between characters: 14 is closer to 10 and gives 1,
    // while 16 is closer to 20 and gives 2. A width beyond the text gives its length, which is 3
    // since the split.
    EXPECT_EQ(text.GetIndexByWidth(14), 1u);
    EXPECT_EQ(text.GetIndexByWidth(16), 2u);
    EXPECT_EQ(text.GetIndexByWidth(99), 3u);
}

TEST_F(RichComponents, LinksShowThatTheyArePressed) {
    RichEditboxGoToComponent link("a");
    // Draws the link anew at each call, so that a change of state shows in the position and the
    // colour of its first quad.
    const auto look = [&] {
        const auto quad = draw(link).at(0);
        return std::make_tuple(quad.area.d_left, quad.area.d_top, quad.topLeftARGB);
    };
    EXPECT_EQ(look(), std::make_tuple(100, 205, 0xFF00FF00u));
    link.onMouseEnter();
    EXPECT_EQ(look(), std::make_tuple(100, 205, 0xFFFF0000u));
    MouseEventArgs press = mouse(LeftButton);
    EXPECT_TRUE(link.onMouseButtonDown(press));
    EXPECT_EQ(look(), std::make_tuple(101, 206, 0xFFA9A9A9u));
    MouseEventArgs right = mouse(RightButton);
    // Only the button that began the press ends it. The release of the right one leaves the link
    // pressed, still moved by one pixel in both directions.
    link.onMouseButtonUp(right);
    EXPECT_EQ(look(), std::make_tuple(101, 206, 0xFFA9A9A9u));
    link.onMouseButtonUp(press);
    EXPECT_EQ(look(), std::make_tuple(100, 205, 0xFFFF0000u));
    link.onMouseButtonDown(press);
    // Leaving ends the press as well as the hovering. Otherwise the link would look pressed until
    // a release that may go to something else.
    link.onMouseLeave();
    EXPECT_EQ(look(), std::make_tuple(100, 205, 0xFF00FF00u));
}

TEST_F(RichComponents, AClickBeginsAndEndsOnItsLink) {
    RichEditboxLinkTextComponent link("a");
    log.listen(link, "link", {"LeftButtonClick"});
    MouseEventArgs left = mouse(LeftButton), right = mouse(RightButton);
    // A right press followed by a left release must not count as a click. The log is read only
    // after several more steps, so it would also show a click that came too early, at the press
    // itself.
    link.onMouseButtonDown(right);
    link.onMouseButtonUp(left);
    EXPECT_TRUE(link.onMouseButtonDown(left));
    // The result tells whether the look of the link has changed. The second press finds it already
    // pressed and returns false.
    EXPECT_FALSE(link.onMouseButtonDown(left)) << "nothing new is to be drawn";
    EXPECT_EQ(draw(link).at(0).area.getPosition(), Vector2(102, 207)) << "it is pressed in";
    link.onMouseButtonUp(right);
    EXPECT_EQ(log.take(), "");
    link.onMouseButtonUp(left);
    EXPECT_EQ(log.take(), "link:LeftButtonClick");
    EXPECT_EQ(draw(link).at(0).area.getPosition(), Vector2(100, 205));
}

TEST_F(RichComponents, ImagesThatAreManyTellTheirNumber) {
    // The count of quads shows what is drawn with the picture. 42 has one quad more than 2 for its
    // second digit, and 1 has one fewer than 2. For 0 and 100 a single quad remains, so the
    // numbers outside 1 to 99 are not shown.
    const struct {
        int number;
        size_t quads;
    } cases[] = {{0, 1}, {1, 2}, {2, 3}, {42, 4}, {99, 4}, {100, 1}};
    system().setImageCountFrameImage(&picture());
    for (const auto& c : cases) {
        RichEditboxImageComponent image(&picture(), c.number);
        EXPECT_EQ(draw(image).size(), c.quads) << c.number;
    }
    const Quads five = draw(RichEditboxImageComponent(&picture(), 5));
    // The picture itself covers (100, 205) to (130, 245). The frame reaches 6 beyond it on the
    // left and at the top, and 7 on the right and at the bottom. It is the first quad, so it lies
    // under the picture.
    EXPECT_EQ(five[0].area, Rect(94, 199, 137, 252)) << "the frame";
    EXPECT_EQ(five[2].area.getPosition(), Vector2(140, 245)) << "the number";
    const Image* const none = nullptr;
    EXPECT_TRUE(draw(RichEditboxImageComponent(none, 5)).empty());
    RichEditboxImageComponent image(&picture());
    image.setPadding({1, 2, 3, 4});
    image.SetScale(2);
    image.SetLineSpace(7);
    // The scale applies to the picture of 30 by 40, but not to the padding or the line space: 60 +
    // 1 + 3 is 64 wide, and 80 + 2 + 4 + 7 is 93 high.
    EXPECT_EQ(image.getPixelSize(), Size(2 * 30 + 4, 2 * 40 + 6 + 7));
    EXPECT_EQ(draw(image)[0].area, Rect(101, 207, 161, 287));
    // A size of zero in one direction means that the picture's own size is used there. The other
    // direction is scaled as usual, so a height of 1 becomes 2, from 207 to 209.
    image.setSize({0, 1});
    EXPECT_EQ(draw(image)[0].area, Rect(101, 207, 161, 209)) << "as wide as the picture";
    image.setSize({1, 0});
    EXPECT_EQ(draw(image)[0].area, Rect(101, 207, 103, 287)) << "as high as the picture";
}

TEST_F(RichComponents, HooksHearOfTouches) {
    // It is static so that the hooks can use it without a capture. The hooks write nothing but the
    // data they are given, so the string tells both which hook ran and what it received.
    static std::string heard;
    SystemHooks& hooks = system();
    hooks.d_LinkHttpFunc = [](const String& address) { heard += address.c_str(); };
    hooks.d_NameLinkFunc = [](const auto& link) { heard += link.GetRoleName().c_str(); };
    hooks.d_TipsLinkFunc = [](const auto& link) { heard += std::to_string(link.GetObject().key); };
    hooks.d_FamilyRecruitLinkFunc = [](const auto& link) { heard += link.GetFamily().aim.c_str(); };
    hooks.d_ButtonImageClickFunc = [](const auto& image) {
        heard += std::to_string(image.GetButtonID());
    };
    TipsLinkInf sword;
    sword.key = 7;
    FamilyRecruitInf wolves;
    wolves.aim = "win";
    RichEditboxHttpComponent web("web", "http", nullptr);
    RichEditboxNameLinkComponent name(1, "Bo");
    RichEditboxTipsLinkComponent tips("sword", "", sword);
    RichEditboxFamilyRecruitLinkComponent family(wolves);
    RichEditboxButtonImageComponent button({}, {}, {}, 11), reserved({}, {}, {}, 12);
    // The name, tips and family links answer to both buttons, the web link and the button only to
    // the left one. The button with the number 12 reports nothing and does not stay pushed, yet
    // its left press must still be taken.
    const struct {
        RichEditboxComponent& component;
        const char *left, *right;
    } cases[] = {{web, "http", ""},      {name, "Bo", "Bo"}, {tips, "7", "7"},
                 {family, "win", "win"}, {button, "11", ""}, {reserved, "", ""}};
    for (const auto& c : cases) {
        // The right button comes first, so that the check of isPushed() after this loop sees the
        // result of the left press.
        for (const MouseButton which : {RightButton, LeftButton}) {
            heard.clear();
            MouseEventArgs press = mouse(which);
            const bool taken = c.component.onMouseButtonDown(press);
            EXPECT_EQ(heard, which == LeftButton ? c.left : c.right);
            EXPECT_TRUE(taken || which == RightButton) << heard;
        }
        EXPECT_EQ(c.component.isPushed(), &c.component != &reserved);
    }
}

TEST_F(RichComponents, TheGuideHearsTheLeftPress) {
    RichEditboxTextComponent text("a");
    text.SetGuideEnd(true);
    log.listen(text, "text", {"GuideEnd", "MouseButtonDown"});
    MouseEventArgs right = mouse(RightButton), left = mouse(LeftButton);
    text.onMouseButtonDown(right);
    // A press of the right button is reported, but it does not end the guide. With the left button
    // GuideEnd comes second, after the handlers of MouseButtonDown have run.
    EXPECT_EQ(log.take(), "text:MouseButtonDown");
    text.onMouseButtonDown(left);
    EXPECT_EQ(log.take(), "text:MouseButtonDown text:GuideEnd");
}

TEST_F(RichComponents, AnEmoticonTellsOfItsPress) {
    RichEditboxEmotionComponent emoticon(3);
    log.listen(emoticon, "emoticon", {"EmotionClick", "MouseButtonDown"});
    MouseEventArgs left = mouse(LeftButton);
    emoticon.onMouseButtonDown(left);
    // The order is the reverse of that in the guide: the emoticon's own event comes before the
    // general one.
    EXPECT_EQ(log.take(), "emoticon:EmotionClick emoticon:MouseButtonDown");
}

TEST_F(RichComponents, ALinkMayLeadElsewhereThanTheOthers) {
    static std::string heard;
    heard.clear();
    system().d_GoToLinkFunc = [](const RichEditboxGoToComponent&) { heard += "game "; };
    RichEditboxGoToComponent link("a");
    MouseEventArgs left = mouse(LeftButton);
    link.onMouseButtonDown(left);
    // The link's own callback takes the place of the hook and is not called in addition to it.
    // Otherwise the second press would add "game " once more.
    link.SetCallback([](const RichEditboxGoToComponent&) { heard += "page "; });
    link.onMouseButtonDown(left);
    EXPECT_EQ(heard, "game page ");
}

// --- The tip of a component

TEST_F(RichComponents, ATipStandsNextToThePointerForTenSeconds) {
    auto* const tip = static_cast<CompnentTip*>(windows().createWindow("GUI/CompnentTip", "tip"));
    auto component = std::make_shared<RichEditboxTextComponent>("a");
    // The text has ten characters, so the tip is 100 wide and 20 high. The pointer must be moved
    // before the target is set, because the tip is placed at that moment.
    const auto show = [&](float x, float y) {
        system().injectMousePosition(x, y);
        tip->SetTipsText("0123456789");
        tip->SetTargetCompnent(component.get(), false);
        return tip->getUnclippedOuterRect();
    };
    // The tip hangs 32 below the pointer. At x = 1000 it would end at 1100, so it is pushed back
    // to the right edge of the screen at 1024.
    EXPECT_EQ(show(100, 100), Rect(100, 132, 200, 152));
    EXPECT_EQ(show(1000, 100), Rect(924, 132, 1024, 152));
    // The point lies inside the tip, but the window below is found. A tip that caught the pointer
    // would take the touches meant for what it covers.
    EXPECT_EQ(system().getTargetWindow({950, 140}, true), sheet);
    // At 716 the tip ends exactly at the lower edge: 716 + 32 + 20 = 768. One pixel further down
    // it no longer fits, and its lower edge is put at the pointer instead.
    EXPECT_EQ(show(100, 716), Rect(100, 748, 200, 768));
    EXPECT_EQ(show(100, 717), Rect(100, 697, 200, 717));
    // With true as the second argument the tip goes above the pointer if it can. From y = 10 it
    // would begin at -10, so it stays 32 below.
    show(100, 10);
    tip->SetTargetCompnent(component.get(), true);
    EXPECT_EQ(tip->getUnclippedOuterRect(), Rect(100, 42, 200, 62)) << "there is no room above";
    show(100, 100);
    tip->SetTargetCompnent(component.get(), true);
    EXPECT_EQ(tip->getUnclippedOuterRect(), Rect(100, 80, 200, 100)) << "above a line of the chat";

    // The pulses add up to 0.1, 9.9 and 10.1 seconds since the last target was set. The tip is
    // half visible after the first, still there after the second and gone after the third.
    system().injectTimePulse(0.1f);
    EXPECT_FLOAT_EQ(tip->getAlpha(), 0.5f);
    system().injectTimePulse(9.8f);
    EXPECT_EQ(tip->getAlpha(), 1);
    system().injectTimePulse(0.2f);
    EXPECT_EQ(tip->getParent(), nullptr);

    // Once a chat window is set, a tip for a line of the chat becomes its child and not a child of
    // the sheet.
    Window* const chat = make("chat", sheet, Rect(0, 0, 900, 700));
    system().setChatOutWindow(chat);
    tip->SetTargetCompnent(component.get(), true);
    EXPECT_EQ(tip->getParent(), chat);
    tip->SetTargetCompnent(nullptr, false);
    EXPECT_EQ(tip->getParent(), nullptr);

    // When the component is deleted, its tip disappears.
    show(100, 100);
    EXPECT_EQ(tip->getAlpha(), 0) << "it fades in again";
    EXPECT_EQ(tip->getParent(), sheet);
    // This deletes the component, as the test holds the only shared pointer to it. Just 0.1
    // seconds have passed at the check, so the tip cannot have gone because its time was over.
    component.reset();
    system().injectTimePulse(0.1f);
    EXPECT_EQ(tip->getParent(), nullptr);
}

TEST_F(RichComponents, AnImageButtonShowsItsState) {
    // Each state has an image of another width.
    const auto define = [](const char* name, float width) {
        ImagesetManager::getSingleton().get("paper").defineImage(name, Rect(0, 0, width, 5), {});
        return RichEditboxButtonImageComponent::Names{"paper", name};
    };
    RichEditboxButtonImageComponent button(define("normal", 11), define("hover", 12),
                                           define("pushed", 13), 1);
    // The images begin at the left edge of a texture 64 wide, so the right texture coordinate
    // times 64 gives the width of the image and thereby tells which of the three is drawn.
    const auto shownWidth = [&] { return draw(button).at(0).texels.d_right * 64; };
    MouseEventArgs left = mouse(LeftButton);
    EXPECT_EQ(shownWidth(), 11);
    button.onMouseButtonDown(left);
    EXPECT_EQ(shownWidth(), 13);
    MouseEventArgs right = mouse(RightButton);
    button.onMouseButtonUp(right);
    EXPECT_EQ(shownWidth(), 13);
    button.onMouseButtonUp(left);
    // The pointer has not entered the button yet, so the release leads back to the normal image
    // and not to the one for hovering.
    EXPECT_EQ(shownWidth(), 11);
    button.onMouseEnter();
    EXPECT_EQ(shownWidth(), 12);
    button.onMouseButtonDown(left);
    button.onMouseLeave();
    EXPECT_EQ(shownWidth(), 11);
    EXPECT_EQ(draw(button)[0].area, Rect(100, 205, 111, 210));
    // Only the normal image has a name. The other states must fall back to it, or the button would
    // vanish while it is touched.
    RichEditboxButtonImageComponent plain({"paper", "normal"}, {}, {}, 1);
    plain.onMouseButtonDown(left);
    plain.onMouseEnter();
    EXPECT_EQ(draw(plain).size(), 1u) << "it has the same picture in all states";
}

TEST_F(RichComponents, AnEmoticonIsScaledInItsRoom) {
    RichEditboxEmotionComponent emoticon(3);
    EXPECT_TRUE(draw(emoticon).empty()) << "its image comes later";
    EXPECT_EQ(emoticon.getPixelSize(), Size());
    emoticon.setImage(&picture());
    emoticon.setPadding({1, 2, 3, 4});
    emoticon.SetLineSpace(8);
    emoticon.SetScale({0.5f, 0.75f});
    EXPECT_EQ(draw(emoticon).at(0).area, Rect(101, 207, 116, 237));
    // Here the scale also applies to the padding and the line space, unlike with images: (30 + 4)
    // * 0.5 = 17 and (40 + 6 + 8) * 0.75 = 40.5. The offset at which it is drawn, 1 and 2, is not
    // scaled.
    EXPECT_EQ(emoticon.getPixelSize(), Size(17, 40.5f));
}

TEST_F(RichComponents, TheFirstEmoticonHasTheNumberZero) {
    // The hook would give a picture to whichever emoticon it is called for. So if nothing is drawn
    // for -1, that is due to the number and not to the hook.
    system().d_EmotionFrameFunc = [](const EventArgs& e) {
        auto* const component = static_cast<const RichEditBoxCoponentEventArgs&>(e).component;
        static_cast<RichEditboxEmotionComponent*>(component)->setImage(&picture());
        return true;
    };
    EXPECT_EQ(draw(RichEditboxEmotionComponent(0)).size(), 1u);
    EXPECT_TRUE(draw(RichEditboxEmotionComponent(-1)).empty());
}

TEST_F(RichComponents, ATipGoesWhenThePointerLeaves) {
    static std::string heard;
    heard.clear();
    system().setDefaultCompnenttip("GUI/CompnentTip");
    system().d_ComponentHoverFunc = [](RichEditboxComponent& component) {
        heard += "tip ";
        system().getDefaultCompnentTip()->SetTargetCompnent(&component, false);
    };
    system().d_ImageHoverFunc = [](int32_t item, const Vector2& position) {
        std::ostringstream text;
        text << item << " at " << position.d_x << "," << position.d_y << " ";
        heard += text.str();
    };
    const auto image = [](int number) {
        const auto component = std::make_shared<RichEditboxImageComponent>(&picture(), number);
        component->SetUserData(7);
        return component;
    };
    // Links, buttons and the image with the number 101 use the general hook, which shows the tip.
    // Images with 1 and 99 report their user data and position to the other hook, and 0 reports
    // nothing.
    const std::pair<std::shared_ptr<RichEditboxComponent>, const char*> cases[] = {
        {std::make_shared<RichEditboxGoToComponent>("a"), "tip "},
        {std::make_shared<RichEditboxButtonImageComponent>(
             RichEditboxButtonImageComponent::Names(), RichEditboxButtonImageComponent::Names(),
             RichEditboxButtonImageComponent::Names(), 1),
         "tip "},
        {image(101), "tip "},
        {image(0), ""},
        {image(1), "7 at 100,205 0 at 0,0 "},
        {image(99), "7 at 100,205 0 at 0,0 "},
    };
    for (const auto& [component, expected] : cases) {
        heard.clear();
        // The position given to the hook is the one where the image was last drawn, so it has to
        // be drawn before the pointer enters. On leaving, the hook is called again with 0 and an
        // empty position.
        draw(*component);
        component->onMouseEnter();
        EXPECT_TRUE(component->isMouseOn());
        EXPECT_EQ(system().getDefaultCompnentTip()->getParent() != nullptr,
                  expected == std::string("tip "));
        component->onMouseLeave();
        EXPECT_FALSE(component->isMouseOn());
        EXPECT_EQ(system().getDefaultCompnentTip()->getParent(), nullptr);
        EXPECT_EQ(heard, expected);
    }
}

}  // namespace
}  // namespace GUI
