/*
 * Taps the rows of a tree of picture buttons and compares the rows that are then visible, written
 * from top to bottom with "*" before a selected one. The fixture builds branch a with a1 and a2,
 * branch b with b1, and the leaf c. Rows are addressed by their place on the screen, so a row
 * number always refers to what the tap before it has left open. Other tests look at the quads of a
 * drawing to check places, images and colours, or call the tree directly as a game would.
 */
#include "GUI/include/elements/GroupBtnTree.h"
#include "GUI/include/elements/Scrollbar.h"
#include "tests/GUI/elements/Lists.h"

namespace GUI {
namespace {

// The image of the buttons is 30 x 40 pixels. A row is 2 pixels higher than its image.
class GroupBtnTreeTest : public Lists {
protected:
    GroupBtnTreeTest() {
        tree = show<GroupBtnTree>(
            "GUI/GroupBtnTree", "Skin/GroupBtnTree",
            states("Enabled") + area("ItemRenderingArea", 4, 3, 2, 0) + scrollbars());
        // With a branch open there are at most five rows of 42 pixels, 210 in all, so 300 shows
        // them without scrolling.
        tree->setHeight({0, 300});
        a = add(tree, "a", 1);
        add(a, "a1", 2);
        add(a, "a2", 3);
        b = add(tree, "b", 4);
        add(b, "b1", 5);
        add(tree, "c", 6);
        system().renderGUI();
        // Listening starts here, so that events from building the tree do not get into the log.
        log.listen(tree, {"ItemSelectionChanged", "BranchOpened", "BranchClosed"});
    }
    template <class Parent>
    static GroupBtnItem* add(Parent* parent, const char* text, uint32_t id) {
        // The item is handed to its parent below, and the tests do not delete it.
        auto* const item = new GroupBtnItem(text, id);
        item->seNormalImage("paper", "picture");
        parent->addItem(item);
        return item;
    }
    // Taps a row, and returns the rows that are then visible, from top to bottom.
    std::string tapRow(int row) {
        // Row 2 gives y = 94, and its image is drawn from 88 to 128. This holds while the tree is
        // not scrolled.
        tap(50, 42 * row + 10);
        return rows();
    }
    std::string rows() const {
        std::vector<GroupBtnItem*> seen;
        forEachRow(tree->getItems(), false, [&](GroupBtnItem& item) { seen.push_back(&item); });
        return texts(seen);
    }

    GroupBtnTree* tree;
    GroupBtnItem *a, *b;
};

TEST_F(GroupBtnTreeTest, OneBranchIsOpenAndOneLeafIsSelected) {
    // A reference, so that sounds played later are seen through it.
    const std::string& sounds = recordSounds();
    tree->setProperty("EnableSound", "True");
    // Opening a branch also selects its first leaf, and the selection is reported before the
    // opening.
    EXPECT_EQ(tapRow(0), "a *a1 a2 b c ");
    EXPECT_EQ(sounds, "btn.wav");
    EXPECT_EQ(log.take(), "widget:ItemSelectionChanged widget:BranchOpened");
    EXPECT_EQ(tapRow(2), "a a1 *a2 b c ");
    EXPECT_EQ(tapRow(3), "a b *b1 c ");
    log.take();
    // The leaf is selected already, so the tap raises no event.
    EXPECT_EQ(tapRow(2), "a b *b1 c ");
    EXPECT_EQ(log.take(), "");
    EXPECT_EQ(tapRow(3), "a b *c ") << "a leaf at the top closes the branch";
}

TEST_F(GroupBtnTreeTest, AClosedBranchStandsForItsSelectedLeaf) {
    tapRow(0);
    tapRow(2);
    EXPECT_EQ(tapRow(0), "*a b c ");
    // The star moves to the closed branch, but the selected item is still the leaf.
    EXPECT_EQ(tree->getSelectedItem()->getText(), "a2");
    EXPECT_EQ(tapRow(0), "*a a1 *a2 b c ");
    // Once another leaf is chosen in the open branch, the branch loses its own star.
    EXPECT_EQ(tapRow(1), "a *a1 a2 b c ");
    EXPECT_EQ(tapRow(0), "*a b c ");
    EXPECT_EQ(tapRow(2), "a b *c ");
    EXPECT_EQ(tapRow(0), "a *a1 a2 b c ") << "a branch without the selected leaf selects its first";
}

TEST_F(GroupBtnTreeTest, RowsThatLeaveAreForgotten) {
    tapRow(0);
    // The pointer is put on the row of a1, so the tree has a row under the pointer as well as a
    // selected one.
    slide(50, 50);
    tapRow(0);
    tree->removeItem(a);
    EXPECT_EQ(tree->getSelectedItem(), nullptr);
    // After a has gone, a small move must not reach for the rows that went with it.
    slide(50, 51);
    EXPECT_EQ(tapRow(0), "b *b1 c ");
    b->RemoveChildrenItems();
    EXPECT_EQ(tree->getSelectedItem(), nullptr);
    tree->resetList();
    EXPECT_EQ(tapRow(0), "");
}

TEST_F(GroupBtnTreeTest, CodeOpensAndSelects) {
    // The second argument counts leaves from 0, so 1 selects a2.
    tree->SetLastOpenItem(a, 1);
    EXPECT_EQ(rows(), "a a1 *a2 b c ");
    // b1 lies in a closed branch and cannot be selected this way, while a1 in the open branch can.
    EXPECT_THROW(tree->setItemSelectState(tree->findFirstItemWithID(5), true),
                 InvalidRequestException);
    for (int time = 0; time < 2; ++time)
        tree->setItemSelectState(tree->findFirstItemWithID(2), true);
    EXPECT_EQ(rows(), "a *a1 a2 b c ");
    // Three calls have asked for a selection, but the log holds two events and no BranchOpened.
    EXPECT_EQ(log.take(), "widget:ItemSelectionChanged widget:ItemSelectionChanged");
    EXPECT_TRUE(tree->isTreeItemInList(a));
    EXPECT_FALSE(tree->isTreeItemInList(tree->getSelectedItem())) << "it lies deeper";
    // This clears the selection and leaves the branch open.
    tree->SetLastSelectItem(nullptr);
    EXPECT_EQ(rows(), "a a1 a2 b c ");
}

TEST_F(GroupBtnTreeTest, AClosedBranchStandsForNoOtherLeaf) {
    EXPECT_EQ(tapRow(2), "a b *c ");
    GroupBtnItem* const c = tree->getSelectedItem();
    tapRow(0);
    // The selection leaves a while a is open. When a closes, it must not take the star for c.
    tree->SetLastSelectItem(c);
    EXPECT_EQ(tapRow(0), "a b *c ");
}

TEST_F(GroupBtnTreeTest, ButtonsStandInTheMiddle) {
    // The rows no longer fit into 100 pixels, so the third picture is cut off at the bottom.
    tree->setHeight({0, 100});
    stateImage("Chosen");
    b->setSelectionImage("states", "Chosen");
    // The selected image is 8 pixels high, but its row keeps the height of the normal one: the
    // next picture still begins at 88. Both images share the middle at 51, one from 36 to 66 and
    // the other from 47 to 55.
    b->setSelected(true);
    EXPECT_EQ(drawn(),
              "Enabled(0 0 100 100) picture(36 4 66 44) character(46 15 56 35) "
              "Chosen(47 46 55 54) character(46 57 56 77) picture(36 88 66 100) "
              "character(46 88 56 100)");
    tapRow(0);
    // The leaf's picture begins at 38 instead of 36.
    EXPECT_NE(drawn().find("picture(38 47 68 87)"), std::string::npos) << "a leaf is indented";
    tree->setHeight({0, 300});
    EXPECT_NE(drawn().find("Chosen(47 131 55 139)"), std::string::npos) << "the next branch is not";
    tree->setHeight({0, 100});
    system().renderGUI();
    // The finger moves up by 30 pixels, and the list scrolls by as much.
    press(50, 90);
    slide(50, 60);
    EXPECT_EQ(tree->getVertScrollbar()->getScrollPosition(), 30) << "it follows the finger";
}

TEST_F(GroupBtnTreeTest, EachStateHasItsImageAndColour) {
    a->setHoverImage("states", stateImage("Under").getName());
    a->setOpenImage("states", stateImage("Open").getName());
    for (GroupBtnItem* branch : {a, b})
        branch->setSelectionImage("states", stateImage("Chosen").getName());
    a->setTextColours(ColourRect(0xFF0000FF));
    a->setHoveringColours(ColourRect(0xFFFF0000));
    a->setSelectionColours(ColourRect(0xFF00FF00));
    // Draws the tree and describes the image of the first row. Quad 0 is the background, so quad 1
    // belongs to a.
    const auto shown = [this] {
        drawn();
        const RecordingRenderer::Quad& quad = renderer.getQuads()[1];
        std::ostringstream text;
        text << nameOf(quad) << std::hex << " " << quad.topLeftARGB;
        return text.str();
    };
    tree->invalidate();
    EXPECT_EQ(shown(), "picture ff0000ff");
    slide(50, 10);
    EXPECT_EQ(shown(), "Under ffff0000");
    tap(50, 10);
    // The pointer goes below the last row, so that the open image is not hidden by the hover
    // image.
    slide(50, 250);
    EXPECT_EQ(shown(), "Open ff00ff00");
    tap(50, 10);
    EXPECT_EQ(shown(), "Chosen ff00ff00") << "although the pointer is over it";
    tree->SetLastSelectItem(b);
    EXPECT_NE(drawn().find("Chosen(47 46 55 54)"), std::string::npos);
    EXPECT_EQ(b->getSelectionColours().d_top_left, colour(0xFFFFFFFF))
        << "the image keeps its own colours";
}

TEST_F(GroupBtnTreeTest, ACaptionMayHaveAnOutline) {
    tree->resetList();
    auto* const item = new GroupBtnItem("d", 7, nullptr, 0xFF112233);
    item->seNormalImage("paper", "picture");
    tree->addItem(item);
    drawn();
    // The background and the picture make two quads, and the single letter makes nine. The first
    // of the nine has the outline's colour. The check has to stop the test, because the next line
    // reads index 2.
    ASSERT_EQ(renderer.getQuads().size(), 2u + 9);
    EXPECT_EQ(renderer.getQuads()[2].topLeftARGB, 0xFF112233u);
}

TEST_F(GroupBtnTreeTest, WhichTouchesCount) {
    const auto tapWith = [this](MouseButton button) {
        tap(50, 10, button);
        return rows();
    };
    EXPECT_EQ(tapWith(RightButton), "a b c ");
    a->setDisabled(true);
    EXPECT_EQ(tapWith(LeftButton), "a b c ");
    a->setDisabled(false);
    // The right button is ignored until it is allowed here.
    tree->SetRightButtonEnbale(true);
    EXPECT_EQ(tapWith(RightButton), "a *a1 a2 b c ");
}

TEST_F(GroupBtnTreeTest, TheWheelTurnsAScrollBarThatTheGameShows) {
    Scrollbar* const bar = tree->getVertScrollbar();
    EXPECT_FALSE(bar->isVisible());
    bar->show();
    // Below the upper edge of 3 pixels, 84 remain for three rows of 42, so there is something to
    // scroll.
    tree->setHeight({0, 87});
    system().renderGUI();
    slide(50, 20);
    system().injectMouseWheelChange(-1);
    EXPECT_EQ(bar->getScrollPosition(), 2);
}

TEST_F(GroupBtnTreeTest, AChildThatIsRemovedIsFreeToGoElsewhere) {
    tapRow(0);
    GroupBtnItem* const child = tree->getSelectedItem();
    system().renderGUI();
    a->removeItem(child);
    EXPECT_EQ(tree->getSelectedItem(), nullptr);
    // a, a2, b and c are left. The size has to be right at once, without another drawing.
    EXPECT_EQ(tree->getVertScrollbar()->getDocumentSize(), 4 * 42);
    // The removed item still exists and has no place in a any more, so b can take it over.
    b->addItem(child);
    EXPECT_EQ(child->getParentItem(), b);
}

}  // namespace
}  // namespace GUI
