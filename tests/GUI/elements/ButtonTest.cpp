// Push buttons, check boxes, radio buttons, group buttons and switches.
#include "GUI/include/elements/AnimationButton.h"
#include "GUI/include/elements/Checkbox.h"
#include "GUI/include/elements/GroupButton.h"
#include "GUI/include/elements/PushButton.h"
#include "GUI/include/elements/Switch.h"
#include "GUI/include/PropertyHelper.h"
#include "tests/GUI/elements/Widgets.h"

namespace GUI {
namespace {

// Lays out buttons of 100 by 50 pixels in a row along the top. The point (50, 25) is then the
// middle of a button added at 0, and (150, 25) lies outside it, in the middle of one added at 100.
class ButtonTest : public Widgets {
protected:
    template <class Button> Button* add(const String& name, float left) {
        return Widgets::add<Button>(name, Rect(left, 0, left + 100, 50));
    }
    // Holds the leftmost button down for this time, releases it, and waits until its animation has
    // ended.
    void hold(float seconds) {
        press(50, 25);
        wait(seconds);
        release(50, 25);
        // One second is far more than the 0.24 seconds that the spring back from a full press
        // takes, so a click still due has come by then.
        wait(1);
    }
    // The look is registered under its name first, because the button then refers to it by that
    // name.
    static void setLook(Window* button, const Look& look) {
        addLook("Look", look);
        button->setWindowRenderer("Plain");
        button->setLookNFeel("Look");
    }
};

// A held button shrinks from 1 to 0.9. After the release it swings past its normal size to 1.1 and
// comes back to 1, and only then fires Clicked.
TEST_F(ButtonTest, TheClickComesWhenTheButtonStandsStillAgain) {
    auto* const button = add<PushButton>("button", 0);
    log.listen(button, {"Clicked"});
    const auto scaleAfter = [&](float seconds) {
        wait(seconds);
        return button->GetClickAniScale();
    };
    press(50, 25);
    EXPECT_TRUE(button->isPushed() && button->isHovering());
    // After 0.08 seconds half of the way down is done. The longer wait that follows shows that the
    // scale stops at 0.9 while the finger rests.
    EXPECT_NEAR(scaleAfter(0.08f), 0.95f, 0.001f);
    EXPECT_NEAR(scaleAfter(1), 0.9f, 0.001f);
    release(50, 25);
    EXPECT_FALSE(button->isPushed());
    // The waits add up from the release: the scale is 1 after 0.06 seconds, 1.1 after 0.13, 1.05
    // after 0.18 and 1 again after 0.24. Passing through 1 on the way up does not yet count as the
    // end, so the log is still empty shortly before it.
    EXPECT_NEAR(scaleAfter(0.06f), 1, 0.001f);
    EXPECT_NEAR(scaleAfter(0.07f), 1.1f, 0.001f);
    EXPECT_NEAR(scaleAfter(0.05f), 1.05f, 0.001f);
    EXPECT_EQ(log.take(), "");
    EXPECT_EQ(scaleAfter(0.06f), 1);
    EXPECT_EQ(log.take(), "button:Clicked");
}

TEST_F(ButtonTest, WithoutItsAnimationEachQuickTapIsAClick) {
    auto* const button = add<PushButton>("button", 0);
    // Nothing has to play out now, so the click comes with the release itself and two taps in
    // direct succession give two clicks.
    button->setPressAnimationEnabled(false);
    log.listen(button, {"Clicked"});
    for (int i = 0; i < 2; ++i) {
        press(50, 25);
        EXPECT_EQ(log.take(), "");
        release(50, 25);
        EXPECT_EQ(log.take(), "button:Clicked");
    }
    press(50, 25);
    // A release outside the button gives no click even without the animation, and none follows
    // later.
    release(150, 25);
    wait(1);
    EXPECT_EQ(log.take(), "");
    EXPECT_EQ(button->GetClickAniScale(), 1);
}

TEST_F(ButtonTest, AHeldButtonRepeatsUntilTheFingerLeavesIt) {
    auto* const button = add<PushButton>("button", 0);
    button->setMouseAutoRepeatEnabled(true);
    log.listen(button, {"MouseButtonDown"});
    press(50, 25);
    // The press gives the first event and the repeat within 0.32 seconds the second. Once the
    // finger has left, a whole second adds none.
    wait(0.32f);
    EXPECT_EQ(log.take(), "button:MouseButtonDown button:MouseButtonDown");
    slide(150, 25);
    wait(1);
    EXPECT_EQ(log.take(), "");
}

TEST_F(ButtonTest, WhatIsNoClick) {
    auto* const button = add<PushButton>("button", 0);
    // Needed for the scrolling case: there the finger moves 40 pixels but never leaves the button,
    // so only the drag can tell it from a tap.
    button->EnableDrag(true);
    log.listen(button, {"Clicked"});
    const struct {
        const char* what;
        std::function<void()> act;
    } cases[] = {{"the finger leaves the button",
                  [] {
                      press(50, 25);
                      slide(150, 25);
                      release(150, 25);
                  }},
                 {"the finger scrolls what the button lies in",
                  [] {
                      press(50, 5);
                      slide(50, 45);
                      release(50, 45);
                  }},
                 {"the button is disabled before the click comes",
                  [&] {
                      tap(50, 25);
                      button->disable();
                      wait(1);
                      button->enable();
                  }},
                 {"the button is disabled under the finger",
                  [&] {
                      press(50, 25);
                      button->disable();
                      release(50, 25);
                      button->enable();
                  }},
                 {"another mouse button", [] { tap(50, 25, RightButton); }}};
    // Each case has to leave the button clean for the next one: not pushed, back at scale 1 and
    // without a click. The wait comes before the log is read, because a click would appear only at
    // the end of the animation.
    for (const auto& [what, act] : cases) {
        SCOPED_TRACE(what);
        // Sets the touches of one case a second apart from those of the last.
        clock.advance(1);
        act();
        EXPECT_FALSE(button->isPushed());
        wait(1);
        EXPECT_EQ(log.take(), "");
        EXPECT_EQ(button->GetClickAniScale(), 1);
    }
}

TEST_F(ButtonTest, ADisabledButtonHasItsNormalSize) {
    auto* const button = add<PushButton>("button", 0);
    log.listen(button, {"Clicked"});
    press(50, 25);
    wait(0.2f);
    // Disabling resets the scale at once, without a spring back. The press itself survives, so a
    // release on the button after it is enabled again still counts.
    button->disable();
    EXPECT_EQ(button->GetClickAniScale(), 1);
    button->enable();
    release(50, 25);
    wait(1);
    EXPECT_EQ(log.take(), "button:Clicked") << "the finger has not left it";

    press(50, 25);
    wait(0.2f);
    // This time the button is disabled through its parent, and the release comes in that state.
    // After 0.05 seconds a spring back from a full press would still be below 1, which it passes
    // at 0.06, so a scale of exactly 1 shows that none is running.
    sheet->disable();
    release(50, 25);
    sheet->enable();
    wait(0.05f);
    EXPECT_EQ(button->GetClickAniScale(), 1);
}

TEST_F(ButtonTest, ATapBeforeTheClickOfTheLastOneIsPartOfIt) {
    auto* const button = add<PushButton>("button", 0);
    log.listen(button, {"Clicked"});
    // The second touch begins 0.1 seconds after the first tap, before its click has come. However
    // long it is held, from an instant to half a second, the two together give one click and not
    // two.
    for (const float held : {0.0f, 0.05f, 0.1f, 0.15f, 0.5f}) {
        tap(50, 25);
        wait(0.1f);
        hold(held);
        EXPECT_EQ(log.take(), "button:Clicked") << held;
    }
}

TEST_F(ButtonTest, WhatIsDisabledOnAButtonIsPartOfIt) {
    auto* const button = add<PushButton>("button", 0);
    // The label covers the whole button. Being disabled, it does not take the touch, which reaches
    // the button beneath.
    make("label", button, Rect(0, 0, 100, 50))->disable();
    log.listen(button, {"Clicked"});
    tap(50, 25);
    wait(1);
    EXPECT_EQ(log.take(), "button:Clicked");
}

TEST_F(ButtonTest, ADoubleTapLeavesNoButtonPressed) {
    auto* const button = add<PushButton>("button", 0);
    // The second tap is now reported as a double click. The button still has to see its release,
    // or it would stay pushed, and both taps together give a single Clicked.
    button->setWantsMultiClickEvents(true);
    log.listen(button, {"Clicked", "MouseDoubleClick"});
    tap(50, 25);
    tap(50, 25);
    EXPECT_FALSE(button->isPushed());
    wait(1);
    EXPECT_EQ(log.take(), "button:MouseDoubleClick button:Clicked");
    EXPECT_EQ(button->GetClickAniScale(), 1);
}

TEST_F(ButtonTest, ATapWhileTheButtonSpringsBackFromNoClickCounts) {
    auto* const button = add<PushButton>("button", 0);
    log.listen(button, {"Clicked"});
    for (const float held : {0.0f, 0.1f, 0.2f, 0.5f}) {
        press(50, 25);
        wait(0.1f);
        // This release lies outside, so the spring back that follows leads to no click. The touch
        // that interrupts it is a tap of its own and has to give exactly one, however long it is
        // held.
        release(150, 25);
        wait(0.1f);
        hold(held);
        EXPECT_EQ(log.take(), "button:Clicked") << held;
    }
}

TEST_F(ButtonTest, AfterATouchWithoutAnEndTheNextTapCounts) {
    auto* const button = add<PushButton>("button", 0);
    auto* const other = add<PushButton>("other", 100);
    button->EnableDrag(true);
    log.listen(button, {"Clicked"});
    log.listen(other, {"Clicked"});
    // In each case the button never gets the release of its touch. The tap on the other button
    // must count there, and the first one has to end neither pushed, nor scaled, nor clicked.
    const struct {
        const char* what;
        std::function<void()> act;
    } cases[] = {{"the system takes the finger away", [] { system().injectTouchCancel(); }},
                 {"it does so during a drag",
                  [] {
                      slide(50, 45);
                      system().injectTouchCancel();
                  }},
                 {"the interface is hidden when the finger leaves",
                  [this] {
                      sheet->hide();
                      release(50, 5);
                      sheet->show();
                  }},
                 {"another finger comes down", [] {}}};
    for (const auto& [what, act] : cases) {
        SCOPED_TRACE(what);
        press(50, 5);
        wait(0.2f);
        act();
        tap(150, 25);
        EXPECT_FALSE(button->isPushed());
        wait(1);
        EXPECT_EQ(log.take(), "other:Clicked");
        EXPECT_EQ(button->GetClickAniScale(), 1);
    }
    // The same cancelled touch, but with no tap after it: time alone has to bring the button back
    // to its normal size.
    press(50, 5);
    wait(0.2f);
    system().injectTouchCancel();
    wait(0.3f);
    EXPECT_EQ(button->GetClickAniScale(), 1) << "it does not wait for the next touch";
}

TEST_F(ButtonTest, AClickMayCloseTheDialogOfItsButton) {
    // The handler destroys the parent of the button, and the button with it, while the button is
    // still firing Clicked. Whatever the button does after the event has to allow for that.
    struct Closer {
        bool onEvent(const EventArgs&) {
            WindowManager::getSingleton().destroyWindow("dialog");
            return true;
        }
    } closer;
    Window* const dialog = make("dialog", sheet, Rect(0, 0, 200, 200));
    make("button", dialog, Rect(0, 0, 100, 50), "GUI/PushButton")
        ->subscribeEvent("Clicked", {&Closer::onEvent, &closer});
    make("check", dialog, Rect(0, 50, 100, 100), "GUI/Checkbox")
        ->subscribeEvent("CheckStateChanged", {&Closer::onEvent, &closer});
    tap(50, 25);
    wait(1);
    // Empties the dead pool, so the destroyed windows are really deleted within the test.
    system().renderGUI();
    EXPECT_FALSE(windows().isWindowPresent("button"));
}

TEST_F(ButtonTest, SoundsOfAPress) {
    // This is a reference to a string that the recorder goes on filling, so it has to be cleared
    // before each tap that is checked.
    std::string& played = recordSounds();
    auto* const button = add<PushButton>("button", 0);
    // The properties are set before the string is cleared, so the result holds only what the tap
    // has played. It is returned as a copy, which later taps do not change.
    const auto soundOfTap = [&](const char* enabled, const char* resource) {
        button->setProperty("EnableSound", enabled);
        button->setProperty("SoundResource", resource);
        played.clear();
        tap(50, 25);
        return played;
    };
    EXPECT_EQ(soundOfTap("False", "open.wav"), "");
    EXPECT_EQ(soundOfTap("True", "open.wav"), "open.wav");
    EXPECT_EQ(soundOfTap("True", ""), "btn.wav");
    add<AnimationButton>("animated", 100)->setProperty("EnableSound", "True");
    played.clear();
    tap(150, 25);
    EXPECT_EQ(played, "btn.wav");
}

TEST_F(ButtonTest, SizeTypes) {
    auto* const button = add<PushButton>("button", 0);
    EXPECT_EQ(button->getProperty("SizeType"), "Auto");

    // The type is read back after it is set, because an unknown one is not kept: "Huge" turns into
    // "Auto". The button then returns to the 100 by 50 pixels it was made with, so the fixed sizes
    // have not overwritten its own area.
    const auto sizeAs = [&](const char* type) {
        button->setProperty("SizeType", type);
        return button->getProperty("SizeType") + " " +
               PropertyHelper::sizeToString(button->getPixelSize());
    };
    EXPECT_EQ(sizeAs("Small"), "Small w:40 h:22");
    EXPECT_EQ(sizeAs("Normal"), "Normal w:80 h:22");
    EXPECT_EQ(sizeAs("Big"), "Big w:120 h:22");
    // With no image to measure, the button keeps the size of the type before, here that of "Big".
    EXPECT_EQ(sizeAs("Image"), "Image w:120 h:22") << "without an image";
    EXPECT_EQ(sizeAs("Huge"), "Auto w:100 h:50");
    setLook(button, {{}, {}, {{"NormalImage", PropertyHelper::imageToString(&picture())}}});
    EXPECT_EQ(sizeAs("Image"), "Image w:30 h:40");
    // A number outside the known types is treated like an unknown name and gives "Auto".
    button->SetSizeType(PushButtonSizeType(5));
    EXPECT_EQ(button->getPixelSize(), Size(100, 50));
    EXPECT_EQ(button->getProperty("SizeType"), "Auto");
}

TEST_F(ButtonTest, ACheckBoxChangesWhenTheFingerLeavesItFromAbove) {
    auto* const box = add<Checkbox>("box", 0);
    log.listen(box, {"CheckStateChanged"});
    // There is no wait after the taps: a check box changes on the release itself, unlike the radio
    // buttons below, which wait for the click.
    tap(50, 25);
    EXPECT_TRUE(box->isSelected());
    tap(50, 25);
    EXPECT_FALSE(box->isSelected());
    EXPECT_EQ(log.take(), "box:CheckStateChanged box:CheckStateChanged");

    box->EnableDrag(true);
    press(50, 5);
    // The finger stays on the box for the whole way of 40 pixels, so it is the drag that keeps the
    // box from changing.
    slide(50, 45);
    release(50, 45);
    EXPECT_FALSE(box->isSelected()) << "the finger has scrolled";

    press(50, 25);
    // The cover is made while the finger is down and lies over the point (50, 25), so the release
    // no longer meets the box.
    make("cover", sheet, Rect(40, 0, 60, 50));
    release(50, 25);
    EXPECT_FALSE(box->isSelected()) << "something lies in front of it by now";
    EXPECT_EQ(box->GetClickAniScale(), 1);
}

TEST_F(ButtonTest, RadioButtonsOfOneTypeAndGroupAreSelectedOneAtATime) {
    auto* const one = add<RadioButton>("one", 0);
    auto* const two = add<RadioButton>("two", 100);
    auto* const ofOtherGroup = add<RadioButton>("ofOtherGroup", 200);
    auto* const ofOtherType = add<RadioButton>("ofOtherType", 300);
    ofOtherType->setMappedType("Other/RadioButton");
    ofOtherGroup->setGroupID(5);
    // Three buttons can be selected together here, because one differs from the rest in its group
    // and another in its mapped type.
    for (RadioButton* button : {ofOtherGroup, ofOtherType, one}) button->setSelected(true);
    // Any member of the group can be asked, even one that is not selected itself.
    EXPECT_EQ(two->getSelectedButtonInGroup(), one);

    log.listen(one, {"SelectStateChanged"});
    log.listen(two, {"SelectStateChanged"});
    tap(150, 25);
    EXPECT_EQ(log.take(), "") << "the click is still to come";
    wait(1);
    // The button that loses the selection fires first, then the one that gets it.
    EXPECT_EQ(log.take(), "one:SelectStateChanged two:SelectStateChanged");
    EXPECT_EQ(one->getSelectedButtonInGroup(), two);
    EXPECT_TRUE(ofOtherGroup->isSelected() && ofOtherType->isSelected());

    // The button brings its selection into the new group, and the one selected there has to give
    // way.
    two->setGroupID(5);
    EXPECT_FALSE(ofOtherGroup->isSelected()) << "its group has got another selected button";
}

TEST_F(ButtonTest, OnlyTheGroupButtonThatGetsSelectedTellsOfIt) {
    auto* const bag = add<GroupButton>("bag", 0);
    auto* const shop = add<GroupButton>("shop", 100);
    auto* const sound = add<RadioButton>("sound", 200);
    // The two group buttons now differ in their mapped type but still exclude each other, which
    // radio buttons of different types do not.
    bag->setMappedType("GameLook/GroupButtonSmall");
    for (RadioButton* button :
         {static_cast<RadioButton*>(bag), static_cast<RadioButton*>(shop), sound})
        button->setProperty("GroupID", "1");
    sound->setSelected(true);
    for (GroupButton* tab : {bag, shop}) log.listen(tab, {"SelectStateChanged"});
    // Of the calls that follow, only two are logged. Neither the loss of bag's selection, nor
    // selecting shop a second time, nor clearing it through the property fires the event.
    bag->setSelected(true);
    shop->setSelected(true);
    shop->setSelected(true);
    EXPECT_EQ(log.take(), "bag:SelectStateChanged shop:SelectStateChanged");
    EXPECT_EQ(bag->getSelectedButtonInGroup(), shop);
    EXPECT_TRUE(sound->isSelected()) << "it is no group button";
    shop->setProperty("Selected", "False");
    EXPECT_EQ(log.take(), "");
}

TEST_F(ButtonTest, TheCaptionOfAGroupButtonHasAColourForEachState) {
    auto* const button = add<GroupButton>("button", 0);
    // Only two colours are given. For the other states the fallbacks show: white text, grey when
    // disabled, and a black border.
    setLook(button,
            {{}, {}, {{"SelectedTextColour", "FF00FF00"}, {"HoverBorderColour", "FF0000FF"}}});

    const auto colours = [button] {
        const String text = PropertyHelper::colourToString(button->GetStateColour().d_top_left);
        return text + " " + PropertyHelper::colourToString(button->GetStateBorderColour());
    };
    EXPECT_EQ(colours(), "FFFFFFFF FF000000");
    button->setSelected(true);
    EXPECT_EQ(colours(), "FF00FF00 FF000000");
    // The button is still selected, but hovering goes first: the text falls back to white and the
    // border turns to the hover colour. Disabling goes before both.
    slide(50, 25);
    EXPECT_EQ(colours(), "FFFFFFFF FF0000FF");
    button->disable();
    EXPECT_EQ(colours(), "FF7F7F7F FF000000");

    // The first and the last of these states do not exist.
    for (int state = -1; state <= GroupButton::StateCount; ++state) {
        // All states are set before any is read. The one past the end comes last, so if its
        // colours were stored under state 0, the check below would find them there.
        button->setStateTextColour(state, ColourRect(0xFF000010 + state));
        button->setStateBordcerColour(state, 0xFF000020 + state);
    }
    for (int state = -1; state <= GroupButton::StateCount; ++state) {
        // Reading a state that does not exist gives the colours of state 0.
        const int known = state < 0 || state == GroupButton::StateCount ? 0 : state;
        EXPECT_EQ(button->GetStateColour(state).d_top_left, colour(0xFF000010 + known)) << state;
        EXPECT_EQ(button->GetStateBorderColour(state), colour(0xFF000020 + known)) << state;
    }
}

TEST_F(ButtonTest, ASwitchIsTappedOrDrawnToOneSide) {
    auto* const button = add<Switch>("switch", 0);
    log.listen(button, {"StatusChanged"});
    // Reading the status also empties the log, so "ON " with nothing after it means that no event
    // has been fired since the last call.
    const auto status = [&] { return button->getStatusString() + " " + log.take(); };

    tap(50, 25);
    EXPECT_EQ(status(), "OFF switch:StatusChanged");
    press(80, 25);
    // Ten steps of 4 pixels, from 76 down to 40, bring a single change and not one for each step.
    for (float x = 76; x >= 40; x -= 4) slide(x, 25);
    EXPECT_EQ(status(), "ON switch:StatusChanged") << "to the left";
    // Going further the same way changes nothing, and neither does a release outside the switch.
    slide(20, 25);
    release(300, 25);
    EXPECT_EQ(status(), "ON ");
    EXPECT_FALSE(button->isPushed());
    wait(1);
    EXPECT_EQ(button->GetClickAniScale(), 1);

    press(20, 25);
    // The 40 pixels to the right switch it off while the finger is still down. The release then
    // lies on the switch and toggles it once more, so the whole gesture ends where it began.
    slide(60, 25);
    EXPECT_EQ(status(), "OFF switch:StatusChanged") << "to the right";
    release(60, 25);
    EXPECT_EQ(status(), "ON switch:StatusChanged") << "a release on the switch is a tap";
    // The names are case-sensitive: a value in small letters is ignored and fires nothing.
    button->setProperty("Status", "off");
    EXPECT_EQ(status(), "ON ");
    for (const std::string name : {"OFF", "ON"}) {
        button->setProperty("Status", name);
        EXPECT_EQ(status(), name + " switch:StatusChanged");
    }
}

}  // namespace
}  // namespace GUI
