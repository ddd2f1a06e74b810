#include "GUI/include/elements/SpecialTree.h"

#include "GUI/include/elements/RichEditboxComponent.h"
#include "GUI/include/elements/Scrollbar.h"
#include "tests/GUI/elements/Lists.h"

namespace GUI {
namespace {

// Headings are 22 pixels high, the texts below them 20.
class SpecialTreeTest : public Lists {
protected:
    SpecialTreeTest() {
        tree = show<SpecialTree>(
            "GUI/SpecialTree", "Skin/SpecialTree",
            states("Enabled OpenTreeButton CloseTreeButton OpenInfoButton CloseInfoButton") +
                area("ItemRenderingArea", 2, 3, 4, 0) + scrollbars());
        tree->setHeight({0, 100});
        log.listen(tree,
                   {"ListItemsChanged", "BranchOpened", "BranchClosed", "OpenInfo", "CloseInfo"});
    }
    SpecialTreeItem* add(const char* heading, int64_t time, const char* markup = "<T t=\"a\"/>") {
        auto* const item = new SpecialTreeItem(heading, 0, time);
        item->ParseChildrenCompentText(markup);
        tree->addItem(item);
        return item;
    }
    std::string rows() const { return texts(tree->getItems()); }

    SpecialTree* tree;
};

TEST_F(SpecialTreeTest, TheNewestEntryStandsFirst) {
    add("5", 5);
    add("9", 9);
    add("7", 7);
    EXPECT_EQ(rows(), "9 7 5 ");
    tree->setSortingEnabled(false);
    add("1", 1);
    EXPECT_EQ(rows(), "1 9 7 5 ");
    tree->setSortingEnabled(true);
    EXPECT_EQ(rows(), "9 7 5 1 ");
    SpecialTreeItem* const last = tree->getItems().back();
    last->setID(3);
    EXPECT_EQ(tree->findItemWithIDFromList(3), last);
    EXPECT_EQ(tree->findItemWithIDFromList(4), nullptr);
    log.take();
    const std::unique_ptr<SpecialTreeItem> empty(new SpecialTreeItem("no text"));
    tree->addItem(empty.get());
    EXPECT_EQ(log.take(), "");
}

TEST_F(SpecialTreeTest, AHeadingHasTwoButtons) {
    SpecialTreeItem* const entry = add("x", 1);
    const std::string heading = "CloseTreeButton(2 4 16 18) OpenInfoButton(77 4 96 18)";
    EXPECT_EQ(drawn(),
              "Enabled(0 0 100 100) character(20 4 30 24) " + heading + " character(20 26 30 46)");
    log.take();
    tap(5, 8, RightButton);
    EXPECT_TRUE(entry->isOpen());
    tap(5, 8);
    EXPECT_FALSE(entry->isOpen());
    tap(90, 8);
    for (const auto& [x, y] : {std::pair(76, 8), {16, 8}, {5, 18}, {90, 18}}) tap(x, y);
    EXPECT_EQ(log.take(), "widget:BranchClosed widget:OpenInfo") << "only the buttons count";
    system().renderGUI();
    EXPECT_EQ(tree->getVertScrollbar()->getDocumentSize(), 22 + 7);

    entry->setInfoOpen(true);
    EXPECT_NE(drawn().find("CloseInfoButton(77 4 96 18)"), std::string::npos);
    tap(90, 8);
    EXPECT_EQ(log.take(), "widget:CloseInfo");
    tap(5, 8);
    EXPECT_EQ(log.take(), "widget:BranchOpened");
    EXPECT_TRUE(entry->isOpen());
}

TEST_F(SpecialTreeTest, APointLiesOnAHeadingOrOnALineOfText) {
    add("upper", 2);
    const SpecialTreeItem* const lower = add("lower", 1);
    system().renderGUI();
    size_t row = 9;
    EXPECT_EQ(tree->getItemAtPoint({50, 50}, row), lower);
    EXPECT_EQ(tree->getItemAtPoint({50, 90}, row), nullptr);
    EXPECT_EQ(row, 9u);
    EXPECT_EQ(tree->getItemAtPoint({50, 70}, row), nullptr);
    EXPECT_EQ(row, 1u);
    EXPECT_EQ(tree->getItemAtPoint({50, 30}, row), nullptr);
    EXPECT_EQ(row, 0u);
    EXPECT_EQ(tree->getItemAtPoint({98, 50}, row), nullptr) << "on the margin";
    EXPECT_EQ(lower->getHeadingPosition(), Vector2(2, 4 + 42));
}

TEST_F(SpecialTreeTest, LinksAreTouched) {
    EXPECT_EQ(tree->getFirstGoToCompentPos(), Rect());
    SpecialTreeItem* const entry = add("x", 1, "<T t=\"a\"/><G t=\"b\"/>");
    EXPECT_NE(drawn().find("character(20 26 30 46) character(30 26 40 46)"), std::string::npos);
    const SpecialTreeItem::Component link = tree->getFirstGoToCompent();
    EXPECT_EQ(link, entry->getCompentFromIndex(1));
    EXPECT_EQ(tree->getFirstGoToCompentPos(), Rect(28, 20, 38, 40));
    entry->setOpen(false);
    EXPECT_EQ(tree->getFirstGoToCompent(), nullptr);
    EXPECT_EQ(tree->getFirstGoToCompentPos(), Rect());
    entry->setOpen(true);
    log.listen(*link, "link", {"MouseButtonDown"});
    log.take();
    slide(20, 30);
    EXPECT_FALSE(link->isMouseOn() || entry->getCompentFromIndex(0)->isMouseOn());
    slide(30, 30);
    EXPECT_TRUE(link->isMouseOn());
    slide(30, 300);
    EXPECT_FALSE(link->isMouseOn());
    tap(30, 30);
    EXPECT_EQ(log.take(), "link:MouseButtonDown");
    add("above", 2);
    EXPECT_EQ(tree->getFirstGoToCompentPos(), Rect()) << "the link is not in the first entry";
    system().renderGUI();
    slide(30, 30 + 42);
    EXPECT_TRUE(link->isMouseOn());
    slide(30, 10 + 42);
    EXPECT_FALSE(link->isMouseOn()) << "that is the heading";
    slide(30, 30 + 42);
    tree->removeItem(entry);
    EXPECT_FALSE(link->isMouseOn());
}

TEST_F(SpecialTreeTest, ItFollowsTheFinger) {
    for (int i = 0; i < 5; ++i) add("x", i);
    system().renderGUI();
    EXPECT_FALSE(tree->getVertScrollbar()->isVisible());
    press(50, 90);
    slide(50, 80);
    slide(50, 50);
    EXPECT_EQ(tree->getVertScrollbar()->getScrollPosition(), 30);
    system().renderGUI();
    EXPECT_EQ(tree->getVertScrollbar()->getScrollPosition(), 30);
    size_t row;
    EXPECT_EQ(tree->getItemAtPoint({50, 20}, row), tree->getItems()[1]);
}

TEST_F(SpecialTreeTest, TheGuideHearsOfItsTouch) {
    log.listen(tree, {"GuideEnd"});
    tree->setGuidePending(true);
    tap(50, 90);
    EXPECT_EQ(log.take(), "widget:GuideEnd");
    tap(50, 90);
    EXPECT_EQ(log.take(), "");
}

TEST_F(SpecialTreeTest, AHeadingBeginsWithItsPicture) {
    add("x", 1)->setImage(&picture());
    EXPECT_NE(drawn().find("picture(20 4 42 26) character(42 4 52 24)"), std::string::npos);
}

}  // namespace
}  // namespace GUI
