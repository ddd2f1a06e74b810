#include "GUI/include/elements/Panelbox.h"

#include "GUI/include/elements/Scrollbar.h"
#include "GUI/include/WindowFactoryManager.h"
#include "tests/GUI/elements/Lists.h"

namespace GUI {
namespace {

// Closed rows are 50 pixels high, open ones 100.
class PanelboxTest : public Lists {
protected:
    PanelboxTest() {
        Imageset& images = ImagesetManager::getSingleton().create(
            "MainControl15", renderer.createTexture(Size(100, 300)));
        images.defineImage("AchievementNormalSmall", Rect(0, 0, 100, 50), {});
        images.defineImage("AchievementDisableSmall", Rect(0, 50, 100, 100), {});
        images.defineImage("AchievementNormalBig", Rect(0, 100, 100, 200), {});
        images.defineImage("AchievementDisableBig", Rect(0, 200, 100, 300), {});
        addLook("GameLook/ProgressBar", states("Bar"));
        addLook("GameLook/Button", states("Normal"));
        for (const char* type : {"ProgressBar", "Button"})
            WindowFactoryManager::getSingleton().addSkinWindowMapping(
                String("GameLook/") + type,
                type == std::string("Button") ? "GUI/PushButton" : "GUI/ProgressBar",
                String("GameLook/") + type, "Skin/Default");
        box = show<Panelbox>(
            "GUI/Panelbox", "Skin/GroupBtnTree",
            states("Enabled") + area("ItemRenderingArea", 4, 3, 2, 0) + scrollbars());
        box->setSize({{0, 400}, {0, 200}});
        log.listen(box, {"ItemSelectionChanged"});
    }
    PanelItem& add(std::unique_ptr<PanelItem> item) {
        box->addItem(item.get());
        items.push_back(std::move(item));
        system().renderGUI();
        return *items.back();
    }
    PanelItem& addAchievement(const char* name, int64_t finishTime, bool hidden = false) {
        return add(std::make_unique<PanelChengJiuItem>(name, "", "", "", true, finishTime, 0,
                                                       nullptr, hidden));
    }
    void tapAt(float y) {
        tap(50, y);
        system().renderGUI();
    }

    Panelbox* box;
    std::vector<std::unique_ptr<PanelItem>> items;

public:
    bool replaceOpenRow(const EventArgs&) {
        items.erase(items.begin());
        for (int i = 0; i < 20; ++i) {
            items.push_back(std::make_unique<PanelChengWeiItem>("", "", "", "", i));
            box->addItem(items.back().get());
        }
        return true;
    }
};

TEST_F(PanelboxTest, TheLatestAchievementStandsFirst) {
    addAchievement("5", 5);
    addAchievement("none", 0);
    addAchievement("9", 9);
    for (const int id : {2, 1})
        add(std::make_unique<PanelChengJiuItem>("5 of id " + std::to_string(id), "", "", "", true,
                                                5, id));
    EXPECT_EQ(texts(box->getItems()), "9 5 5 of id 1 5 of id 2 none ");
}

TEST_F(PanelboxTest, TheRowsLeaveRoomForTheirScrollBar) {
    addLook("Test/Narrow", states("Enabled") + area("ItemRenderingArea") +
                               area("ItemRenderingAreaVScroll", 0, 0, 20, 0) + scrollbars());
    box->setLookNFeel("Test/Narrow");
    system().renderGUI();
    EXPECT_EQ(box->getTreeRenderArea(), Rect(0, 0, 380, 200));
}

TEST_F(PanelboxTest, OneRowIsOpenWithItsControls) {
    PanelItem& done = addAchievement("done", 1);
    addAchievement("hidden", 0, true);
    PanelItem& open = addAchievement("open", 0);
    tapAt(20);
    EXPECT_EQ(box->getOpenedItem(), &done);
    EXPECT_FALSE(box->getProgressBar()->isVisible());
    tapAt(120);
    EXPECT_EQ(box->getOpenedItem(), &open);
    EXPECT_FALSE(done.isOpen());
    EXPECT_TRUE(box->getProgressBar()->isVisible());
    EXPECT_EQ(areaOf(*box->getProgressBar()), Rect(116, 98, 256, 113));
    box->setPanelType(Panelbox::Choice);
    box->invalidate();
    system().renderGUI();
    EXPECT_FALSE(box->getProgressBar()->isVisible()) << "an achievement has no choice";
    tapAt(60);
    EXPECT_EQ(box->getOpenedItem(), nullptr);
    EXPECT_EQ(log.take(),
              "widget:ItemSelectionChanged widget:ItemSelectionChanged "
              "widget:ItemSelectionChanged");
}

TEST_F(PanelboxTest, TheWholeRowLightsUpUnderThePointer) {
    ImagesetManager::getSingleton()
        .get("MainControl15")
        .defineImage("AchievementHoverSmall", Rect(0, 0, 10, 10), {});
    addAchievement("", 1);
    slide(50, 20);
    EXPECT_EQ(drawn(), "Enabled(0 0 400 200) ?(4 3 398 53) ?(4 3 398 53)");
}

TEST_F(PanelboxTest, TheNameOfWhatIsNotAchievedIsGreyInADarkOutline) {
    addAchievement("a", 0);
    system().renderGUI();
    const auto& quads = renderer.getQuads();
    ASSERT_EQ(quads.size(), 2u + 8 + 1);
    EXPECT_EQ(quads[2].topLeftARGB, 0xFF131A21u);
    EXPECT_EQ(quads.back().topLeftARGB, 0xFF7A7A7Au);
}

TEST_F(PanelboxTest, ARowThatEndsLeavesTheBox) {
    addAchievement("1", 1);
    addAchievement("2", 2);
    tapAt(60);
    items.erase(items.begin());
    EXPECT_EQ(texts(box->getItems()), "2 ");
    EXPECT_EQ(box->getOpenedItem(), nullptr);
    EXPECT_FALSE(box->getProgressBar()->isVisible());
    system().renderGUI();
}

TEST_F(PanelboxTest, AHandlerMayChangeTheRowsWhileTheyAreDrawn) {
    addAchievement("open", 0);
    for (int i = 0; i < 5; ++i) addAchievement("below", 0);
    tapAt(20);
    box->getProgressBar()->subscribeEvent("Moved", {&PanelboxTest::replaceOpenRow, this});
    addAchievement("above", 9);
    EXPECT_EQ(box->getItemCount(), 26u);
    EXPECT_EQ(box->getOpenedItem(), nullptr);
}

TEST_F(PanelboxTest, RowsOutliveTheBox) {
    PanelItem& row = add(std::make_unique<PanelChengWeiItem>("title", "", "", "", 7));
    box->setPanelType(Panelbox::Button);
    tapAt(20);
    slide(50, 21);
    EXPECT_TRUE(box->getButton()->isVisible());
    EXPECT_EQ(box->findFirstItemWithID(7), &row);
    EXPECT_EQ(box->findFirstItemWithID(6), nullptr);
    box->resetList();
    EXPECT_FALSE(box->getButton()->isVisible());
    EXPECT_FALSE(row.isOpen());
    tapAt(20);
    box->addItem(&row);
    windows().destroyWindow(box);
    system().renderGUI();
    EXPECT_EQ(row.getOwnerWindow(), nullptr);
}

}  // namespace
}  // namespace GUI
