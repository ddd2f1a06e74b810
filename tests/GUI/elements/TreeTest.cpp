#include "GUI/include/elements/Tree.h"

#include "GUI/include/elements/Scrollbar.h"
#include "tests/GUI/elements/Lists.h"

namespace GUI {
namespace {

// Rows are 22 pixels high.
class TreeTest : public Lists {
protected:
    TreeTest() {
        tree = show<Tree>("GUI/Tree", "Skin/Tree",
                          states("Enabled OpenTreeButton CloseTreeButton") +
                              area("ItemRenderingArea", 4, 3, 2, 0) + scrollbars());
        tree->setHeight({0, 200});
        log.listen(tree, {"ItemSelectionChanged", "BranchOpened", "BranchClosed"});
    }
    template <class Parent>
    static TreeItem* add(Parent* parent, const char* text, uint32_t id = 0) {
        auto* const item = new TreeItem(text, id);
        parent->addItem(item);
        return item;
    }
    void tapRow(int row) { tap(50, 22 * row + 5); }
    // The visible rows, from top to bottom.
    std::string rows() const {
        std::vector<TreeItem*> seen;
        forEachRow(tree->getItems(), false, [&](TreeItem& item) { seen.push_back(&item); });
        return texts(seen);
    }

    Tree* tree;
};

TEST_F(TreeTest, ATapOpensABranchAndSelectsALeaf) {
    TreeItem* const a = add(tree, "a");
    add(a, "a1");
    add(add(a, "a2"), "a21");
    add(tree, "b");
    system().renderGUI();
    for (const bool counts : {false, true}) {
        tree->SetRightButtonEnbale(counts);
        tap(50, 5, RightButton);
        EXPECT_EQ(rows(), counts ? "a a1 a2 b " : "a b ");
    }
    EXPECT_EQ(log.take(), "widget:BranchOpened");
    tapRow(2);
    tapRow(3);
    EXPECT_EQ(rows(), "a a1 a2 *a21 b ");
    log.take();
    tapRow(1);
    EXPECT_EQ(rows(), "a *a1 a2 a21 b ");
    tapRow(1);
    EXPECT_EQ(rows(), "a a1 a2 a21 b ");
    tapRow(0);
    EXPECT_EQ(log.take(),
              "widget:ItemSelectionChanged widget:ItemSelectionChanged widget:BranchClosed");
    EXPECT_EQ(rows(), "a b ");
}

TEST_F(TreeTest, AnIconIsSeenOnceTheTreeIsTold) {
    TreeItem* const item = add(tree, "a");
    drawn();
    item->setIcon(&picture());
    tree->handleUpdatedItemData();
    EXPECT_NE(drawn().find("picture"), std::string::npos);
}

TEST_F(TreeTest, ALeafMayHaveAButton) {
    add(tree, "a")->setShowButton(true);
    system().renderGUI();
    tap(10, 10);
    EXPECT_EQ(log.take(), "widget:BranchOpened");
    tap(30, 10);
    EXPECT_EQ(log.take(), "widget:ItemSelectionChanged");
    EXPECT_EQ(rows(), "*a ");
}

TEST_F(TreeTest, ManyRowsCanBeSelected) {
    for (const char* text : {"a", "b", "c"}) add(tree, text);
    system().renderGUI();
    tree->setProperty("MultiSelect", "True");
    hold(Key::LeftControl);
    tapRow(0);
    tapRow(2);
    tap(50, 190);
    letGo(Key::LeftControl);
    EXPECT_EQ(rows(), "*a b *c ");
    tapRow(1);
    EXPECT_EQ(rows(), "a *b c ");
    tap(50, 190);
    EXPECT_EQ(rows(), "a b c ");
}

TEST_F(TreeTest, SearchesReachClosedBranches) {
    TreeItem* const a = add(tree, "a", 1);
    TreeItem* const inside = add(a, "x", 2);
    TreeItem* const below = add(tree, "x", 2);
    inside->setUserID(1LL << 40);
    EXPECT_EQ(tree->findFirstItemWithText("x"), inside);
    EXPECT_EQ(tree->findNextItemWithID(2, inside), below);
    EXPECT_EQ(tree->findNextItemWithID(2, below), nullptr);
    EXPECT_EQ(tree->findFirstItemWithUserID(1LL << 40), inside);
    EXPECT_EQ(a->getTreeItemByUserID(1LL << 40), inside);
    EXPECT_EQ(a->getTreeItemByUserID(7), nullptr);
    EXPECT_THROW(tree->setItemSelectState(inside, true), InvalidRequestException);
    a->setOpen(true);
    tree->setItemSelectState(inside, true);
    EXPECT_TRUE(inside->isSelected());
}

TEST_F(TreeTest, TheOrderOfRows) {
    for (const uint32_t key : {1, 3, 2}) add(tree, std::to_string(key).c_str(), key);
    tree->setProperty("Sort", "True");
    EXPECT_EQ(rows(), "3 2 1 ");
    tree->setSortingEnabled(false);
    tree->insertItem(new TreeItem("0"), nullptr);
    EXPECT_EQ(rows(), "0 3 2 1 ");
    TreeItem* const branch = tree->getItems()[0];
    for (const uint32_t key : {5, 7, 6}) add(branch, std::to_string(key).c_str(), key);
    branch->sortItems();
    branch->setOpen(true);
    EXPECT_EQ(rows(), "0 7 6 5 3 2 1 ");
    const TreeItem stranger("stranger");
    const std::unique_ptr<TreeItem> refused(new TreeItem("refused"));
    EXPECT_THROW(tree->insertItem(refused.get(), &stranger), InvalidRequestException);
}

TEST_F(TreeTest, ABranchIsBuiltBeforeItIsInTheTree) {
    TreeItem* const a = new TreeItem("a");
    TreeItem* const inside = add(a, "inside");
    tree->addItem(a);
    EXPECT_EQ(inside->getOwnerWindow(), tree);
    a->setOpen(true);
    system().renderGUI();
    tapRow(1);
    slide(50, 28);
    EXPECT_TRUE(inside->isSelected());
    tree->removeItem(a);
    slide(50, 29);
    tapRow(0);
    EXPECT_EQ(rows(), "");

    TreeItem* const b = add(tree, "b");
    add(b, "b1");
    b->removeItem(b->getTreeItemFromIndex(0));
    add(b, "b2");
    b->RemoveChildrenItems();
    EXPECT_EQ(b->getTreeItemFromIndex(0), nullptr);
}

TEST_F(TreeTest, RowsAreIndented) {
    TreeItem* const a = add(tree, "a");
    add(a, "b")->setSelected(true);
    add(tree, "c")->setIcon(&picture());
    a->setOpen(true);
    system().renderGUI();
    slide(50, 60);
    EXPECT_EQ(drawn(),
              "Enabled(0 0 100 200) character(22 3 32 23) CloseTreeButton(4 3 19 18) "
              "SelectionBrushLeft(31 23 33 47) SelectionBrushMiddle(33 23 94 47) "
              "SelectionBrushRight(94 23 96 47) character(33 25 43 45) picture(4 47 34 69) "
              "SelectionBrushLeft(32 45 34 69) SelectionBrushMiddle(34 45 94 69) "
              "SelectionBrushRight(94 45 96 69) character(34 47 44 67)")
        << "the row under the pointer has a brush like the selected one";
    slide(50, 250);
    EXPECT_EQ(drawn().find("SelectionBrushLeft(32 45"), std::string::npos);
}

TEST_F(TreeTest, RowsAreDrawnAtWholePixels) {
    for (int row = 0; row < 20; ++row) add(tree, "a");
    system().renderGUI();
    tree->getVertScrollbar()->setScrollPosition(10.6f);
    system().renderGUI();
    EXPECT_EQ(tree->getVertScrollbar()->getScrollPosition(), 11);
}

TEST_F(TreeTest, ItIsAsLargeAsItsOpenRows) {
    TreeItem* const a = add(tree, "a");
    TreeItem* const inner = add(a, "b");
    add(inner, "0123456789");
    const auto size = [this] {
        return Size(tree->getHorzScrollbar()->getDocumentSize(),
                    tree->getVertScrollbar()->getDocumentSize());
    };
    system().renderGUI();
    EXPECT_EQ(size().d_height, 22);
    tapRow(0);
    tapRow(1);
    EXPECT_EQ(size(), Size(10 * SquaredPaper::Width + 2 * 20 + 1, 3 * 22));
    const TreeItem stranger("stranger");
    a->removeItem(&stranger);
    EXPECT_EQ(rows(), "a b 0123456789 ");
    inner->setAutoDeleted(false);
    const std::unique_ptr<TreeItem> removed(inner);
    a->removeItem(inner);
    EXPECT_EQ(removed->getOwnerWindow(), nullptr);
    EXPECT_EQ(size().d_height, 22);
    EXPECT_EQ(drawn(), "Enabled(0 0 100 200) character(18 3 28 23)");
}

}  // namespace
}  // namespace GUI
