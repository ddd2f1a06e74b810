#include "GUI/include/elements/TabControl.h"

#include <sstream>

#include "GUI/include/elements/TabButton.h"
#include "GUI/include/elements/WidgetRenderers.h"
#include "GUI/include/Exceptions.h"
#include "tests/GUI/elements/Widgets.h"

namespace GUI {
namespace {

class TabControlTest : public Widgets {
protected:
    struct Tabs : TabControlWindowRenderer {
        using TabControlWindowRenderer::TabControlWindowRenderer;
        void render() override {}
        TabButton* createTabButton(const String& name) const override {
            return static_cast<TabButton*>(windows().createWindow("GUI/TabButton", name));
        }
    };

    TabControlTest() {
        WindowRendererManager::getSingleton().addFactory<Tabs>("Tabs");
        addType("Test/Pane", "DefaultWindow", {{}, {}, {{"EnableTop", ""}, {"EnableLeft", ""}}});
        addType("Test/Tabs", "GUI/TabControl",
                {{{"Test/Pane", "__auto_TabPane__", {{0, 0}, {0, 30}, {1, 0}, {1, 0}}},
                  {"Test/Pane", "__auto_TabPane__Buttons", {{0, 0}, {0, 0}, {1, 0}, {1, 0}}}}},
                "Tabs");
        tabs = add<TabControl>("tabs", Rect(0, 0, 400, 200), "Test/Tabs");
        log.listen(tabs, {"TabSelectionChanged"});
    }

    Window* addTab(const String& name) {
        Window* const window = windows().createWindow("DefaultWindow", "dialog/" + name);
        window->setText(name);
        tabs->addChildWindow(window);
        return window;
    }
    // The texts and areas of the tab buttons. The selected one begins with a star.
    std::string row() const {
        std::ostringstream all;
        for (size_t i = 0; i < tabs->getTabCount(); ++i) {
            const TabButton& button = *tabs->getTabButtonAtIndex(i);
            const Rect area = button.getArea().asAbsolute(tabs->getPixelSize());
            all << (button.isSelected() ? "*" : "") << button.getText() << " " << area.d_left << ","
                << area.d_top << "-" << area.d_right << "," << area.d_bottom << " ";
        }
        return all.str();
    }

    TabControl* tabs = nullptr;

public:
    bool addMany(const EventArgs&) {
        for (int i = 0; i < 20; ++i) addTab(std::to_string(i));
        return true;
    }
};

TEST_F(TabControlTest, OneTabIsShown) {
    const std::string& sounds = recordSounds();
    Window *const a = addTab("a"), *const b = addTab("b");
    EXPECT_EQ(log.take(), "tabs:TabSelectionChanged");
    EXPECT_EQ(sounds, "biaoqian.wav");
    EXPECT_TRUE(a->isVisible());
    EXPECT_FALSE(b->isVisible());

    tap(100, 10);
    wait(0.5f);
    EXPECT_TRUE(b->isVisible());
    EXPECT_EQ(tabs->getSelectedTabIndex(), 1u);
    tabs->setSelectedTab("dialog/b");
    EXPECT_EQ(log.take(), "tabs:TabSelectionChanged");
    EXPECT_TRUE(tabs->isTabContentsSelected(b));
    tabs->setSelectedTab(size_t(0));
    EXPECT_FALSE(tabs->isTabContentsSelected(b));
    EXPECT_EQ(tabs->getTabContents(2), nullptr);
    EXPECT_THROW(tabs->isTabContentsSelected(sheet), UnknownObjectException);
}

TEST_F(TabControlTest, AHandlerMayAddTabsWhileOneIsChosen) {
    Window *const a = addTab("a"), *const b = addTab("b");
    a->subscribeEvent("Hidden", {&TabControlTest::addMany, this});
    tabs->setSelectedTab("dialog/b");
    EXPECT_EQ(tabs->getTabCount(), 22u);
    EXPECT_EQ(tabs->getSelectedTabIndex(), 1u);
    EXPECT_TRUE(b->isVisible());
    EXPECT_FALSE(tabs->getTabContentsAtIndex(21)->isVisible());
}

TEST_F(TabControlTest, ButtonsStandInARowOrBelowEachOther) {
    addTab("a");
    addTab("a long text");
    addTab("c");
    EXPECT_EQ(row(), "*a 10,0-76,30 a long text 81,0-211,30 c 216,0-282,30 ");
    for (const float width : {216, 217}) {
        tabs->setWidth({0, width});
        EXPECT_TRUE(tabs->getTabButtonAtIndex(1)->isVisible());
        EXPECT_EQ(tabs->getTabButtonAtIndex(2)->isVisible(), width > 216);
    }
    EXPECT_EQ(tabs->getTabButtonAtIndex(3), nullptr);
    tabs->setFont(&addFont("other"));
    EXPECT_EQ(tabs->getTabButtonAtIndex(2)->getFont(), tabs->getFont());
    tabs->getTabContentsAtIndex(0)->setText("not short");
    EXPECT_EQ(row(), "*not short 10,0-120,30 a long text 125,0-255,30 c 260,0-326,30 ");
    tabs->getTabContentsAtIndex(0)->setText("a");
    tabs->getTabContentsAtIndex(1)->setText("b");
    tabs->setProperty("TabHeight", "{0,25}");
    EXPECT_EQ(row(), "*a 10,0-76,25 b 81,0-147,25 c 152,0-218,25 ");
    tabs->setProperty("TabPanePosition", "left");
    EXPECT_EQ(row(), "*a 0,10-32,54 b 0,55-32,99 c 0,100-32,144 ");
    EXPECT_EQ(tabs->getTabPane()->getProperty("EnableLeft"), "1");
    EXPECT_EQ(tabs->getTabButtonPane()->getProperty("EnableTop"), "0");
    tabs->setProperty("TabPanePosition", "right");
    EXPECT_EQ(tabs->getProperty("TabPanePosition"), "Left");
    tabs->setTabHeight({0, -1});
    addTab("d");
    EXPECT_EQ(tabs->getTabHeight(), UDim(0, 28)) << "a height of -1 stands for the usual one";
    EXPECT_EQ(tabs->getTabButtonAtIndex(3)->getFont(), tabs->getFont());
}

TEST_F(TabControlTest, ALayoutChoosesTheTabBeforeItComes) {
    tabs->beginInitialisation();
    tabs->setProperty("InitialTab", "1");
    for (const char* name : {"a", "b", "c"}) addTab(name);
    tabs->endInitialisation();
    EXPECT_EQ(tabs->getSelectedTabIndex(), 1u);
}

TEST_F(TabControlTest, ATabGoesWithItsWindow) {
    addTab("a");
    Window* const b = addTab("b");
    addTab("c");
    addTab("d");
    tabs->setSelectedTabAtIndex(1);
    windows().destroyWindow(b);
    system().renderGUI();
    EXPECT_EQ(row(), "*a 10,0-76,30 c 81,0-147,30 d 152,0-218,30 ");
    tabs->setSelectedTabAtIndex(1);
    sheet->addChildWindow(tabs->getTabContentsAtIndex(2));
    EXPECT_EQ(tabs->getSelectedTabIndex(), 1u);
    tabs->removeTab("dialog/a");
    tabs->removeTab("dialog/a");
    EXPECT_EQ(row(), "*c 10,0-76,30 ");
    tabs->removeChildWindow(tabs->getTabContentsAtIndex(0));
    EXPECT_EQ(tabs->getTabCount(), 0u);
    EXPECT_THROW(tabs->getSelectedTabIndex(), UnknownObjectException);
}

TEST_F(TabControlTest, AWindowThatOutlivesItsTabIsNoTab) {
    Window* const a = addTab("a");
    a->setDestroyedByParent(false);
    windows().destroyWindow(tabs);
    a->setText("still here");
    EXPECT_EQ(a->getParent(), nullptr);
}

TEST_F(TabControlTest, ATabMayLoseItsButton) {
    addTab("a");
    addTab("b");
    windows().destroyWindow(tabs->getTabButtonAtIndex(0));
    system().renderGUI();
    tabs->setSelectedTabAtIndex(1);
    EXPECT_EQ(tabs->getSelectedTabIndex(), 1u);
    tabs->removeTab(0);
    EXPECT_EQ(row(), "*b 10,0-76,30 ");
}

TEST_F(TabControlTest, ANameThatIsTakenChangesNothing) {
    addTab("a");
    Window* const other = windows().createWindow("DefaultWindow", "other/a");
    EXPECT_THROW(tabs->addTab(other), AlreadyExistsException);
    EXPECT_EQ(tabs->getTabCount(), 1u);
    EXPECT_EQ(other->getParent(), nullptr);
}

TEST_F(TabControlTest, ItsTabsMoveIntoAnotherLook) {
    Window* const a = addTab("a");
    addTab("b");
    tabs->setSelectedTabAtIndex(1);
    const std::string before = row();
    EXPECT_THROW(tabs->setLookNFeel("missing"), UnknownObjectException);
    EXPECT_EQ(row(), before);
    tabs->setLookNFeel("Test/Tabs");
    EXPECT_EQ(row(), before);
    EXPECT_EQ(a->getParent(), tabs->getTabPane());
    EXPECT_FALSE(a->isVisible());
    addTab("c");
    EXPECT_EQ(tabs->getTabCount(), 3u);
}

TEST_F(TabControlTest, LayoutsHoldTheTabsAlone) {
    addTab("a");
    const std::string xml = layoutOf(*tabs);
    EXPECT_NE(xml.find("dialog/a"), std::string::npos);
    EXPECT_EQ(xml.find("dialog/a"), xml.rfind("dialog/a"));
    EXPECT_EQ(xml.find("AutoWindow"), std::string::npos);
}

TEST_F(TabControlTest, TheMiddleButtonDragsATab) {
    addTab("a");
    log.listen(*tabs->getTabButtonAtIndex(0), "a", {"Dragged", "Clicked", "Scrolled"});
    log.take();
    press(20, 10, RightButton);
    slide(25, 10);
    release(25, 10, RightButton);
    EXPECT_EQ(log.take(), "");
    press(20, 10, MiddleButton);
    slide(25, 10);
    EXPECT_EQ(log.take(), "a:Dragged a:Dragged");
    release(25, 10, MiddleButton);
    slide(30, 10);
    EXPECT_EQ(log.take(), "");
    system().injectMouseWheelChange(1);
    EXPECT_EQ(log.take(), "a:Scrolled");
    tap(20, 10);
    wait(0.5f);
    EXPECT_EQ(log.take(), "a:Clicked");
    press(20, 10, MiddleButton);
    slide(300, 100);
    EXPECT_EQ(log.take(), "a:Dragged a:Dragged") << "the drag goes on beside the tab";
    release(300, 100, MiddleButton);
    slide(20, 10);
    EXPECT_EQ(log.take(), "");
}

}  // namespace
}  // namespace GUI
