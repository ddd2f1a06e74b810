// The drawing of buttons and a few other widgets.
#include "GUI/include/elements/AnimationButton.h"
#include "GUI/include/elements/Checkbox.h"
#include "GUI/include/elements/GroupButton.h"
#include "GUI/include/elements/IrregularButton.h"
#include "GUI/include/elements/IrregularFigure.h"
#include "GUI/include/elements/PushButton.h"
#include "GUI/include/elements/Switch.h"
#include "GUI/include/elements/TabButton.h"
#include "GUI/include/elements/TabControl.h"
#include "GUI/include/Exceptions.h"
#include "GUI/include/WindowFactoryManager.h"
#include "tests/GUI/Skins.h"

namespace GUI {
namespace {

TEST_F(Skins, AButtonShowsItsPressUnlessItsLookHasNone) {
    auto* button =
        show<PushButton>("GUI/PushButton", "Skin/Button", states("Normal Pushed Disabled"));
    EXPECT_EQ(drawn(), "Normal");
    press(5, 5);
    EXPECT_EQ(drawn(), "Pushed");
    system().injectTimePulse(1);
    // The button measures 100 x 40. A twentieth is taken from each side: 5 from the width and 2
    // from the height, which gives the edges 5, 2, 95 and 38.
    EXPECT_EQ(drawn(), "Pushed(5 2 95 38)") << "it has shrunk";
    release(5, 5);
    // The state changes at once on release, but the size needs time to grow back.
    EXPECT_EQ(drawn(), "Normal(5 2 95 38)");
    // These pulses bring the button back to its full size, so that the check below sees "Disabled"
    // without an area.
    for (int i = 0; i < 2; ++i) system().injectTimePulse(1);
    press(5, 5);
    // The mouse button is still down here, so being disabled takes precedence over being pushed.
    button->disable();
    EXPECT_EQ(drawn(), "Disabled");
    windows().destroyWindow(button);

    button = show<PushButton>("GUI/PushButton", "Skin/SystemButton", states("Normal"));
    // This look has no "Pushed", so the press leaves "Normal" in place.
    press(5, 5);
    EXPECT_EQ(drawn(), "Normal");
}

TEST_F(Skins, AButtonMayGetAnotherLookAndAnotherScheme) {
    const auto normalWith = [](const std::string& image) {
        // Everything before the first state is kept, which includes the sections, and a single
        // state "Normal" is put after it that shows the section `image`. The state's name is thus
        // the same in each look, while the section tells in drawn() which look is in use.
        const std::string state = "<StateImagery name='", look = states(image);
        return look.substr(0, look.find(state)) + state + "Normal'><Layer><Section section='" +
               image + "'/></Layer></StateImagery>";
    };
    addLook("Test/Other", normalWith("Other"));
    addLook("Night/Button", normalWith("Night"));
    auto* const button = show<PushButton>("GUI/PushButton", "Skin/Button", states("Normal"));
    EXPECT_EQ(drawn(), "Normal");
    button->setLookNFeel("Test/Other");
    EXPECT_EQ(drawn(), "Other");
    button->setMappedType("Test/Button");
    // The part before the slash is the scheme. "Test/Button" and "Test/Look" share it, so the call
    // changes nothing, and the look set by hand stays.
    button->setSkinType("Test/Look", "");
    EXPECT_EQ(drawn(), "Other") << "it has this scheme already";
    // "Night" is a different scheme, so look, type and window renderer change together.
    button->setSkinType("Night/Button", "Skin/SystemButton");
    EXPECT_EQ(drawn(), "Night");
    EXPECT_EQ(button->getType(), "Night/Button");
    EXPECT_EQ(button->getWindowRendererName(), "Skin/SystemButton");
}

TEST_F(Skins, AFlashingButtonIsLeftOutUntilItIsPressed) {
    auto* const button = show<PushButton>("GUI/PushButton", "Skin/Button", states("Normal"));
    // No time passes before the check, so the flash begins with the phase in which the button is
    // left out.
    button->StartFlash(1);
    EXPECT_EQ(drawn(), "");
    press(5, 5);
    EXPECT_EQ(drawn(), "Normal");
}

TEST_F(Skins, AnAnimationThatStandsStillShowsItsNewPicture) {
    auto* const button = show<AnimationButton>("GUI/AnimationButton", "Skin/AnimationButton",
                                               states("Old1 New1") + area("AniBtnRenderingArea"));
    button->SetImageSetName("states");
    button->SetImageName("Old");
    // The number of the frame, counted from 1, is added to the image's name: "Old" becomes "Old1".
    // With a single frame that number cannot change, so after the pulse only the new name can
    // bring another picture.
    button->SetTotalFrame(1);
    EXPECT_EQ(drawn(), "Old1(0 0 8 8)");
    button->SetImageName("New");
    system().injectTimePulse(0.1f);
    EXPECT_EQ(drawn(), "New1(0 0 8 8)");
}

TEST_F(Skins, TwoStateButtonsHavePicturesForBoth) {
    auto* const box = show<Checkbox>("GUI/Checkbox", "Skin/ToggleButton",
                                     states("Normal Pushed SelectedNormal SelectedPushed "
                                            "SelectedDisabled"));
    box->setSelected(true);
    EXPECT_EQ(drawn(), "SelectedNormal");
    press(5, 5);
    EXPECT_EQ(drawn(), "SelectedPushed");
    // The look has no state "Disabled". So "SelectedNormal" is drawn, although there is
    // a "SelectedDisabled".
    box->disable();
    EXPECT_EQ(drawn(), "SelectedNormal");
    windows().destroyWindow(box);

    // The names consist of the status and the state. "Hover" without a status is there to show
    // that it is not used in place of a missing "OFFHover".
    auto* const setting =
        show<Switch>("GUI/Switch", "Skin/Switch", states("Hover ONNormal ONHover OFFNormal"));
    EXPECT_EQ(drawn(), "ONNormal");
    setting->setStatus(SwitchOff);
    EXPECT_EQ(drawn(), "OFFNormal");
    slide(50, 20);
    EXPECT_EQ(drawn(), "OFFNormal");
    // The mouse is still over the switch, so turning it on leads straight to the hover picture.
    setting->setStatus(SwitchOn);
    EXPECT_EQ(drawn(), "ONHover");
    slide(500, 20);
    EXPECT_EQ(drawn(), "ONNormal");
}

TEST_F(Skins, AGroupButtonWritesItsCaptionInTheColoursOfItsState) {
    WindowFactoryManager::getSingleton().addWindowTypeAlias("Tab", "GUI/GroupButton");
    auto* const button =
        show<GroupButton>("GUI/GroupButton", "Skin/ToggleButton",
                          states("Normal SelectedNormal") + area("TextRenderArea", 0, 0, 0, 5));
    button->setText("ab");
    button->setStateTextColour(GroupButton::Selected, ColourRect(0xFF00FF00));
    button->setStateBordcerColour(GroupButton::Selected, 0xFF0000FF);
    button->setSelected(true);
    // The string is not needed. The call draws the widget anew and so fills the list of quads.
    drawn();
    // The border of a character consists of eight copies beneath it.
    const std::vector<RecordingRenderer::Quad>& quads = renderer.getQuads();
    // One quad for the button's picture, then nine for each of the two characters.
    ASSERT_EQ(quads.size(), 1u + 2 * 9);
    EXPECT_EQ(quads[1].topLeftARGB, 0xFF0000FFu);
    // Index 0 is the picture and 1 to 8 are the border of "a", so 9 is the character itself. It
    // has to come last to lie on top.
    EXPECT_EQ(quads[9].topLeftARGB, 0xFF00FF00u);
    // The two characters take up 20 of 100 pixels and are centred: (100 - 20) / 2 = 40.
    EXPECT_EQ(toWidget(quads[9].area), Rect(40, 8, 50, 28));
    button->setText("");
    EXPECT_EQ(drawn(), "SelectedNormal");
}

TEST_F(Skins, TabButtonsHavePicturesForTheSideThatTheyLieOn) {
    addLook("Test/TabButton", states("TopNormal TopHover TopPushed TopSelected Normal Selected") +
                                  area("TextRenderArea"));
    WindowFactoryManager::getSingleton().addSkinWindowMapping("Test/TabButton", "GUI/TabButton",
                                                              "Test/TabButton", "Skin/TabButton");
    auto* const tabs =
        show<TabControl>("GUI/TabControl", "Skin/TabControl",
                         "<Child type='DefaultWindow' nameSuffix='__auto_TabPane__'/>"
                         "<Child type='DefaultWindow' nameSuffix='__auto_TabPane__Buttons'>" +
                             inset(0, 0, 0, 0) + "</Child>");
    Window* const content = windows().createWindow("DefaultWindow", "content");
    // The tab control cannot add a tab before it knows the type of its buttons, and a type that is
    // no tab button is refused as well. Both failures must leave `content` free to be added later.
    EXPECT_THROW(tabs->addTab(content), InvalidRequestException);
    tabs->setProperty("TabButtonType", "GUI/PushButton");
    EXPECT_THROW(tabs->addTab(content), InvalidRequestException);
    tabs->setProperty("TabButtonType", "Test/TabButton");
    tabs->addTab(content);
    // The first tab becomes the selected one without a call to select it.
    EXPECT_EQ(drawn(), "TopSelected(10 0 76 30)");
    tabs->getTabButtonAtIndex(0)->disable();
    // There is no picture for a disabled tab, so "TopNormal" is drawn although the tab is
    // selected.
    EXPECT_EQ(drawn(), "TopNormal(10 0 76 30)");
    tabs->getTabButtonAtIndex(0)->enable();
    // Only the states for tabs at the top have a prefix. At the left side the plain names are
    // used.
    tabs->setTabPanePosition(TabControl::Left);
    EXPECT_EQ(drawn(), "Selected(0 10 32 19)");
    // The tab's caption is the text of its content window.
    content->setText("a");
    drawn();
    // The caption has a border, which consists of eight copies beneath each character.
    const std::vector<RecordingRenderer::Quad>& quads = renderer.getQuads();
    ASSERT_EQ(quads.size(), 1u + 9);
    EXPECT_EQ(quads[1].topLeftARGB, 0xFF03568Bu);
    EXPECT_EQ(quads[9].topLeftARGB, 0xFFFFFFFFu);
    // The corners of the character differ, as the caption of the selected tab is drawn with a
    // gradient.
    EXPECT_EQ(quads[9].bottomRightARGB, 0xFF42C8FFu);

    tabs->setTabPanePosition(TabControl::Top);
    Window* const second = windows().createWindow("DefaultWindow", "second");
    second->setText("b");
    tabs->addTab(second);
    const Rect place = areaOf(*tabs->getTabButtonAtIndex(1));
    const auto shows = [&](const char* state) { return drawn().find(state) != std::string::npos; };
    EXPECT_FALSE(shows("TopHover") || shows("TopPushed"));
    // `quads` refers to the renderer's own list and so shows the latest drawing. Its last quad is
    // the "b" of the second tab, which has the colour of a tab that is not selected.
    EXPECT_EQ(quads.back().topLeftARGB, 0xFFBFF8FCu);
    // The loop ends with 0, so that the second tab is not selected when the mouse reaches it. The
    // selected state would otherwise hide the hover.
    for (const size_t selected : {1, 0}) {
        tabs->setSelectedTabAtIndex(selected);
        EXPECT_TRUE(shows(selected == 0 ? "TopSelected(10 0" : "TopNormal(10 0"));
    }
    slide(place.d_left + 5, place.d_top + 5);
    EXPECT_TRUE(shows("TopHover"));
    press(place.d_left + 5, place.d_top + 5);
    EXPECT_TRUE(shows("TopPushed"));
}

TEST_F(Skins, SomeButtonsArePicturesOfTheirOwn) {
    Imageset& images = ImagesetManager::getSingleton().get("paper");
    images.defineImage("frame1", Rect(0, 50, 5, 55), {});
    images.defineImage("frame2", Rect(5, 50, 10, 55), {});
    Window* const button =
        show("GUI/AnimationButton", "Skin/AnimationButton", area("AniBtnRenderingArea", 10));
    // Without an imageset and an image name there is nothing to draw, and that is no error.
    EXPECT_EQ(drawn(), "");
    for (const auto& [name, value] : {std::pair("ImageSetName", "paper"), {"ImageName", "frame"}})
        button->setProperty(name, value);
    button->invalidate();
    EXPECT_EQ(drawn(), "frame1(10 10 15 15)");
    system().injectTimePulse(0.1f);
    EXPECT_EQ(drawn(), "frame2(10 10 15 15)");
    // While the mouse is over the button, its first picture is shown. Once it leaves, the
    // animation is back at its second.
    slide(5, 5);
    EXPECT_EQ(drawn(), "frame1(10 10 15 15)");
    slide(500, 5);
    EXPECT_EQ(drawn(), "frame2(10 10 15 15)");
    log.listen(button, {AnimationButton::ClickEventName});
    // Only the left button clicks. The event comes with the press, before any release.
    press(5, 5, RightButton);
    EXPECT_EQ(log.take(), "");
    press(5, 5);
    EXPECT_EQ(log.take(), "widget:AnimationButtonClicked");
    windows().destroyWindow(button);

    auto* const wheel = show<IrregularFigure>("GUI/IrregularFigure", "Skin/IrregularFigure",
                                              area("IrregularFigureRenderingArea", 20));
    // The figure is drawn from the corner of its area in the picture's own size, 30 x 40, and is
    // not stretched to fill the area.
    wheel->SetBackImage(&picture());
    EXPECT_EQ(drawn(), "picture(20 20 50 60)");
}

TEST_F(Skins, AnAreaOfAMapShowsItsPress) {
    auto* const map = show<IrregularButton>("GUI/IrregularButton", "Skin/IrregularButton",
                                            area("IrregularButtonRenderingArea", 10));
    for (const char* image : {"mapArea1Normal", "mapArea1Pushed"}) stateImage(image);
    // The full name is put together from the image name, the number of the area and the state:
    // "map", "Area1" and "Normal".
    map->SetImageSetName("states");
    map->SetImageName("map");
    map->SetAreaInf(4, 2, {{5, 1}});
    EXPECT_EQ(drawn(), "mapArea1Normal(10 10 18 18)");
    press(1, 1);
    EXPECT_EQ(drawn(), "mapArea1Pushed(10 10 18 18)");
}

TEST_F(Skins, ARendererRefusesToDrawWidgetsThatItDoesNotKnow) {
    show("DefaultWindow", "Skin/ItemCell", states("Enabled") + area("ItemCellRenderingArea"));
    // Both windows are of the type "DefaultWindow" and use the same look, but have different
    // window renderers. "Enabled" is expected only once, so one of the renderers leaves its window
    // out without an exception.
    make("other", sheet, Rect(Left, Top, Left + 100, Top + 40))->setWindowRenderer("Skin/Default");
    windows().getWindow("other")->setLookNFeel("Test/Look");
    EXPECT_EQ(drawn(), "Enabled");
}

}  // namespace
}  // namespace GUI
