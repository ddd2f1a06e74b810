/*
 * Fills a panel box with rows, opens them by taps and checks their order, places, texts and the
 * controls that appear in the open row. The fixture defines images whose heights give the rows
 * their size, sets up looks for the controls, and shows a box of 400 by 200 pixels. The box works
 * with plain pointers to rows that the tests own, so both orders of destruction are tested. Rows
 * and controls get their places while the box is drawn; therefore the helpers draw after each
 * added row and each tap.
 */
#include "GUI/include/elements/Panelbox.h"

#include <set>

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
        // The other tests count on these four images alone. Those for a row under the pointer and
        // for an achievement not yet reached are added where a test needs them, since they put
        // more quads into the drawing.
        images.defineImage("AchievementNormalSmall", Rect(0, 0, 100, 50), {});
        images.defineImage("AchievementDisableSmall", Rect(0, 50, 100, 100), {});
        images.defineImage("AchievementNormalBig", Rect(0, 100, 100, 200), {});
        images.defineImage("AchievementDisableBig", Rect(0, 200, 100, 300), {});
        addLook("GameLook/ProgressBar", states("Bar"));
        addLook("GameLook/Button", states("Normal"));
        // A combo box is put together from these three children, which are told apart by their
        // name suffixes.
        addLook("GameLook/Combobox",
                "<Child type='GUI/Editbox' nameSuffix='__auto_editbox__'/>"
                "<Child type='GUI/ComboDropList' nameSuffix='__auto_droplist__'/>"
                "<Child type='GUI/PushButton' nameSuffix='__auto_button__'/>");
        for (const auto& [type, widget] : {std::pair("GameLook/ProgressBar", "GUI/ProgressBar"),
                                           {"GameLook/Button", "GUI/PushButton"},
                                           {"GameLook/Combobox", "GUI/Combobox"}})
            WindowFactoryManager::getSingleton().addSkinWindowMapping(type, widget, type,
                                                                      "Skin/Default");
        // The rows begin 4 pixels from the left and 3 from the top, and end 2 before the right
        // edge. So the first closed row covers 3 to 53 and the second 53 to 103, which is what the
        // heights of the taps refer to.
        box = show<Panelbox>(
            "GUI/Panelbox", "Skin/GroupBtnTree",
            states("Enabled") + area("ItemRenderingArea", 4, 3, 2, 0) + scrollbars());
        box->setSize({{0, 400}, {0, 200}});
        log.listen(box, {"ItemSelectionChanged"});
    }
    // The box gets the bare pointer, and the list takes over the row, which stays at its address.
    // The result is read after drawing, so if a handler adds rows meanwhile, it is the last of
    // those.
    PanelItem& add(std::unique_ptr<PanelItem> item) {
        box->addItem(item.get());
        items.push_back(std::move(item));
        system().renderGUI();
        return *items.back();
    }
    // A finish time of 0 means that the achievement is not reached yet.
    PanelItem& addAchievement(const char* name, int64_t finishTime, bool hidden = false) {
        return add(std::make_unique<PanelChengJiuItem>(name, "", "", "", true, finishTime, 0,
                                                       nullptr, hidden));
    }
    void tapAt(float y) {
        tap(50, y);
        system().renderGUI();
    }

    Panelbox* box;
    // Owns the rows in the order they were added, whereas the box sorts its own list. They are
    // destroyed before the base fixture.
    std::vector<std::unique_ptr<PanelItem>> items;

public:
    // Destroys the row whose progress bar has just moved, in the middle of drawing, and adds
    // twenty others. It has to be public: a test is a derived class, and C++ does not let it take
    // the address of a protected member through the name of the base.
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
    // Id 2 is added before 1, so the result cannot come from the order of adding. Later times go
    // first, and equal times are ordered by rising id.
    for (const int id : {2, 1})
        add(std::make_unique<PanelChengJiuItem>("5 of id " + std::to_string(id), "", "", "", true,
                                                5, id));
    EXPECT_EQ(texts(box->getItems()), "9 5 5 of id 1 5 of id 2 none ");
    // A new time alone does not move the row; the list has to be sorted again. Index 1 is "none",
    // the second row added, and 7 puts it between 9 and 5.
    static_cast<PanelChengJiuItem&>(*items[1]).SetFinishTime(7);
    box->resortList();
    EXPECT_EQ(texts(box->getItems()), "9 none 5 5 of id 1 5 of id 2 ");
}

TEST_F(PanelboxTest, TheRowsLeaveRoomForTheirScrollBar) {
    // The second area is 20 pixels narrower and applies while the vertical bar is shown.
    addLook("Test/Narrow", states("Enabled") + area("ItemRenderingArea") +
                               area("ItemRenderingAreaVScroll", 0, 0, 20, 0) + scrollbars());
    box->setLookNFeel("Test/Narrow");
    system().renderGUI();
    // The bar is shown even without rows until that is switched off. After that it depends on the
    // rows: five closed ones are 250 pixels high, more than the 200 of the box.
    EXPECT_EQ(box->getTreeRenderArea(), Rect(0, 0, 380, 200));
    box->setShowVertScrollbar(false);
    system().renderGUI();
    EXPECT_EQ(box->getTreeRenderArea(), Rect(0, 0, 400, 200));
    for (int row = 0; row < 5; ++row) addAchievement("", 0);
    system().renderGUI();
    EXPECT_EQ(box->getTreeRenderArea(), Rect(0, 0, 380, 200)) << "not all rows are in sight";
}

TEST_F(PanelboxTest, AnAdventureOffersWhatItsStateAllows) {
    box->setPanelType(Panelbox::Choice);
    // State 0 offers a choice and a button, 1 and 2 a button alone, 3 neither. Without the combo
    // box the button stands 32 pixels further left.
    for (const int state : {0, 1, 2, 3}) {
        add(std::make_unique<PanelQiYuanItem>("", "", "", "", state, 0));
        tapAt(20);
        EXPECT_EQ(box->getCombobox()->isVisible(), state == 0) << state;
        EXPECT_EQ(box->getButton()->isVisible(), state < 3) << state;
        EXPECT_EQ(areaOf(*box->getButton()),
                  state == 0 ? Rect(316, 70, 376, 92) : Rect(284, 70, 344, 92));
        // Empties the box, so that the next row stands at the top again, where the tap expects it.
        // The old row stays in the fixture's list.
        box->resetList();
    }
    // The combo box was last placed for state 0 and keeps that position while it is hidden.
    EXPECT_EQ(areaOf(*box->getCombobox()).getPosition(), Vector2(56, 45));
    EXPECT_TRUE(box->getCombobox()->isReadOnly());
}

TEST_F(PanelboxTest, OneRowIsOpenWithItsControls) {
    PanelItem& done = addAchievement("done", 1);
    addAchievement("hidden", 0, true);
    PanelItem& open = addAchievement("open", 0);
    // A reference, as the sound is added by the tap that follows.
    const std::string& sounds = recordSounds();
    tapAt(20);
    EXPECT_EQ(sounds, "btn.wav");
    EXPECT_EQ(box->getOpenedItem(), &done);
    EXPECT_FALSE(box->getProgressBar()->isVisible());
    // The first row is open and ends at 103, so 120 lies in the row below. That is "open": the
    // hidden row takes no room.
    tapAt(120);
    EXPECT_EQ(box->getOpenedItem(), &open);
    EXPECT_FALSE(done.isOpen());
    EXPECT_TRUE(box->getProgressBar()->isVisible());
    EXPECT_TRUE(box->getProgressBar()->isFrameEnabled());
    // The first row is closed again, so the open one begins at 53, and its bar lies 45 pixels
    // below that.
    EXPECT_EQ(areaOf(*box->getProgressBar()), Rect(116, 98, 256, 113));
    box->setPanelType(Panelbox::Choice);
    box->invalidate();
    system().renderGUI();
    EXPECT_FALSE(box->getProgressBar()->isVisible()) << "an achievement has no choice";
    // A tap on the open row closes it. Opening, changing and closing raise one event each; the row
    // that closes when another opens adds none.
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
    // After the box come the picture of the closed row and the one for the pointer. Both fill the
    // row, although the second is defined with just 10 by 10 pixels.
    EXPECT_EQ(drawn(), "Enabled(0 0 400 200) ?(4 3 398 53) ?(4 3 398 53)");
}

TEST_F(PanelboxTest, TheNameOfWhatIsNotAchievedIsGreyInADarkOutline) {
    addAchievement("a", 0);
    system().renderGUI();
    const auto& quads = renderer.getQuads();
    // The first two quads are the box and the row. The outline is the letter drawn eight times,
    // and the letter itself has to come last to lie on top. The size is asserted, since the next
    // lines index into the list.
    ASSERT_EQ(quads.size(), 2u + 8 + 1);
    EXPECT_EQ(quads[2].topLeftARGB, 0xFF131A21u);
    EXPECT_EQ(quads.back().topLeftARGB, 0xFF7A7A7Au);
}

TEST_F(PanelboxTest, ARowThatEndsLeavesTheBox) {
    addAchievement("1", 1);
    addAchievement("2", 2);
    // The later achievement stands first, so this opens "1", which is also the first in the
    // fixture's list and is destroyed next.
    tapAt(60);
    items.erase(items.begin());
    EXPECT_EQ(texts(box->getItems()), "2 ");
    EXPECT_EQ(box->getOpenedItem(), nullptr);
    EXPECT_FALSE(box->getProgressBar()->isVisible());
    // Drawing would reach the destroyed row if the box still held its pointer.
    system().renderGUI();
}

TEST_F(PanelboxTest, AHandlerMayChangeTheRowsWhileTheyAreDrawn) {
    addAchievement("open", 0);
    for (int i = 0; i < 5; ++i) addAchievement("below", 0);
    tapAt(20);
    box->getProgressBar()->subscribeEvent("Moved", {&PanelboxTest::replaceOpenRow, this});
    // The new row goes to the top and pushes the open one down. Its bar moves while the box is
    // drawn, which calls the handler. Seven rows less one plus twenty make 26.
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
    EXPECT_EQ(areaOf(*box->getButton()), Rect(294, 73, 354, 95));
    EXPECT_EQ(box->findFirstItemWithID(7), &row);
    EXPECT_EQ(box->findFirstItemWithID(6), nullptr);
    // Closes the row and hides its button, but does not destroy it. A tap on the empty box then
    // has nothing to open, and the same row can be added again.
    box->resetList();
    EXPECT_FALSE(box->getButton()->isVisible());
    EXPECT_FALSE(row.isOpen());
    tapAt(20);
    box->addItem(&row);
    windows().destroyWindow(box);
    system().renderGUI();
    // The row is still in the fixture's list and must no longer point to the destroyed box.
    EXPECT_EQ(row.getOwnerWindow(), nullptr);
}

// The texts have one character, two and so on, which tells them apart.
TEST_F(PanelboxTest, EachKindOfRowShowsItsTexts) {
    ImagesetManager::getSingleton()
        .get("MainControl15")
        .defineImage("AchievementDisable", Rect(0, 0, 9, 8), {});
    // The images and texts of the row. Each text is written as its place, its number of characters
    // and its colour. Its outline is left out.
    const auto shown = [this] {
        // Colours of outlines. Another outline colour has to be added here, or its copies count as
        // texts.
        const std::set<uint32_t> outlines{0xFF5F4100, 0xFF082143, 0xFF00103C, 0xFF131A21,
                                          0xFF3030E0};
        system().renderGUI();
        std::ostringstream all;
        const std::vector<RecordingRenderer::Quad> quads = renderer.getQuads();
        // Starts after the box and the row's background.
        for (size_t i = 2; i < quads.size(); ++i) {
            const Rect place = toWidget(quads[i].area);
            if (nameOf(quads[i]) != "character")
                all << "image " << place.d_left << "," << place.d_top << " ";
            if (nameOf(quads[i]) != "character" || outlines.count(quads[i].topLeftARGB)) continue;
            size_t length = 1;
            const float top = quads[i].area.d_top;
            // Joins characters into one text as long as each begins where the last one ended, at
            // the same height. Outline quads between them are passed over. For "22" the second
            // begins at 201, where the first ends, which gives "191,28x2".
            for (size_t next = i + 1; next < quads.size(); ++next) {
                if (outlines.count(quads[next].topLeftARGB)) continue;
                if (quads[next].area.d_top != top ||
                    quads[next].area.d_left != quads[i].area.d_right)
                    break;
                ++length;
                i = next;
            }
            // The stream goes back to decimal after the colour, or the next coordinates would come
            // out in hexadecimal.
            all << place.d_left << "," << place.d_top << "x" << length << " " << std::hex
                << quads[i].topLeftARGB << std::dec << " ";
        }
        return all.str();
    };
    // An open row shows the same as a closed one, followed by more, so the second string is
    // appended. Centred texts lie around 201: one character begins at 196, three at 186. The
    // fourth text is drawn before the third, and is missing while an achievement is not reached.
    const struct {
        std::unique_ptr<PanelItem> item;
        const char *texts, *moreWhenOpen;
    } cases[] = {
        {std::make_unique<PanelChengJiuItem>("1", "22", "333", "4444", true, 5, 0),
         "196,8x1 ffffef42 191,28x2 ff00b3fe ", "181,53x4 ff0db900 186,73x3 ff0db900 "},
        // An achievement that is not reached yet has a picture. Its progress bar, if there is one,
        // lies above the last text.
        {std::make_unique<PanelChengJiuItem>("1", "22", "333", "4444", true, 0, 0),
         "image 11,5 196,8x1 ff7a7a7a 191,28x2 ff7a7a7a ", "186,73x3 ff0db900 "},
        {std::make_unique<PanelChengJiuItem>("1", "22", "333", "4444", false, 0, 0),
         "image 11,5 196,8x1 ff7a7a7a 191,28x2 ff7a7a7a ", "186,53x3 ff0db900 "},
        {std::make_unique<PanelChengWeiItem>("1", "22", "333", "4444", 0),
         "196,8x1 ffffef42 191,28x2 ff00b3fe ", "181,48x4 ff0db900 186,68x3 ff0db900 "},
        {std::make_unique<PanelQiYuanItem>("1", "22", "333", "4444", 1, 0),
         "196,8x1 ffffef42 191,28x2 ff00b2ff ", "181,48x4 ff08ba00 186,73x3 ff08ba00 "},
        {std::make_unique<PanelQiYuanItem>("1", "22", "333", "4444", 0, 0),
         "196,8x1 ffffef42 191,28x2 ff00b2ff ",
         "24,48x9 ff08ba00 154,48x4 ff08ba00 186,73x3 ff08ba00 "},
    };
    for (const auto& c : cases) {
        box->addItem(c.item.get());
        EXPECT_EQ(shown(), c.texts);
        tapAt(20);
        EXPECT_EQ(shown(), std::string(c.texts) + c.moreWhenOpen);
        // Leaves the place at the top to the next row, and no pointer in the box when the cases
        // end.
        box->removeItem(c.item.get());
    }
}

TEST_F(PanelboxTest, TheControlsGoOutOfSightWithTheirRow) {
    for (int row = 0; row < 9; ++row) addAchievement("", 0);
    tapAt(20);
    // At 150 the open row, 100 pixels high, has scrolled out at the top, and its bar is hidden. At
    // 30 it is back: the bar lies at 48 without scrolling, so now at 18.
    for (const float position : {0, 150, 30}) {
        box->getVertScrollbar()->setScrollPosition(position);
        system().renderGUI();
        EXPECT_EQ(box->getProgressBar()->isVisible(), position < 100);
    }
    EXPECT_EQ(areaOf(*box->getProgressBar()), Rect(116, 18, 256, 33));
}

}  // namespace
}  // namespace GUI
