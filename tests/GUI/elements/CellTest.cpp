// Cells with a picture, such as that of an item or a hero, and the tables of item cells.

#include "GUI/include/elements/GameBox.h"
#include "GUI/include/elements/ItemCell.h"
#include "GUI/include/elements/ItemCellGeneral.h"
#include "GUI/include/elements/ItemTable.h"
#include "GUI/include/elements/SkillBox.h"
#include "GUI/include/Exceptions.h"
#include "tests/GUI/elements/Widgets.h"

namespace GUI {
namespace {

// The tests compare logs as one string, so the order in the expected text is the order in which
// the events fire, not the order of this list.
const std::vector<String> CellEvents{"TableClick",      "TableDoubleClick", "LockCellClick",
                                     "LongPressBegan",  "LongPressMove",    "LongPressEnd",
                                     "MouseButtonDown", "MouseClick"};

class CellTest : public Widgets {
protected:
    // This runs before each test body, so the type is registered by the time a table is asked for
    // cells.
    CellTest() { addType("GameLook/ItemCell", "GUI/ItemCell", {}); }

    // The table starts at the sheet's origin, so the points that the tests tap are also points
    // within the table. The counts go in as property strings, and "2" with "3" yields six cells.
    ItemTable* addTable(const char* rows, const char* columns) {
        auto* const table = add<ItemTable>("bag", Rect(0, 0, 400, 400));
        table->setProperty("RowCount", rows);
        table->setProperty("ColCount", columns);
        return table;
    }
};

TEST_F(CellTest, ALockedCellTellsOfItsLockAlone) {
    auto* const cell = add<ItemCell>("cell", Rect(0, 0, 77, 77));
    cell->SetBackGroundImage("paper", "picture");
    log.listen(cell, CellEvents);
    tap(20, 20);
    EXPECT_EQ(log.take(), "cell:TableClick cell:MouseButtonDown cell:MouseClick");
    // No time passes since the first tap, so this one counts as its second half: TableDoubleClick
    // comes where MouseClick stood.
    tap(20, 20);
    EXPECT_EQ(log.take(), "cell:TableClick cell:MouseButtonDown cell:TableDoubleClick");
    cell->SetLockState(true);
    // Without this step the next tap would still pair with the one before it and would not be a
    // single tap.
    clock.advance(1);
    tap(20, 20);
    EXPECT_EQ(log.take(), "cell:LockCellClick cell:MouseClick");
    // This second log hears the lock event alone. The tap that follows comes at once after the
    // last, so it completes a double tap and must still give one LockCellClick.
    EventLog locks;
    locks.listen(cell, {"LockCellClick"});
    tap(20, 20);
    EXPECT_EQ(locks.take(), "cell:LockCellClick")
        << "a double tap tells of the lock once for each tap";
    EXPECT_EQ(cell->GetBackGroundImage(), &picture());
    // Unlocking takes the background picture away: the getter returns null although nobody set
    // another image.
    cell->SetLockState(false);
    EXPECT_EQ(cell->GetBackGroundImage(), nullptr);

    add<ItemCell>("other", Rect(100, 0, 177, 77))->SetLockState(true);
    EXPECT_TRUE(press(120, 20)) << "the press goes no further, even if nobody hears of it";
}

TEST_F(CellTest, TheGuideHearsOfItsTouch) {
    auto* const cell = add<ItemCell>("cell", Rect(0, 0, 77, 77));
    log.listen(cell, {"GuideEnd"});
    cell->setGuidePending(true);
    tap(20, 20);
    EXPECT_EQ(log.take(), "cell:GuideEnd");
}

TEST_F(CellTest, ACellIsMarkedWhileThePointerIsOnIt) {
    auto* const cell = add<ItemCellGeneral>("cell", Rect(0, 0, 77, 77));
    slide(20, 20);
    EXPECT_TRUE(cell->isMouseOnThisCell());
    // The cell ends at x 77, so 100 is outside it and the mark must go.
    slide(100, 20);
    EXPECT_FALSE(cell->isMouseOnThisCell());
}

TEST_F(CellTest, ALongPressHasThreeEvents) {
    auto* const cell = add<ItemCell>("cell", Rect(0, 0, 77, 77));
    cell->EnableLongPress(true);
    log.listen(cell, {"LongPressBegan", "LongPressMove", "LongPressEnd", "LockCellClick"});
    // One gesture serves both halves of the test: press, hold, move by one pixel, release. Taking
    // the log also empties it, so the second call starts afresh.
    const auto longPress = [&] {
        press(20, 20);
        wait(2.1f);
        slide(21, 20);
        release(21, 20);
        return log.take();
    };
    EXPECT_EQ(longPress(), "cell:LongPressBegan cell:LongPressMove cell:LongPressEnd");
    // In a locked cell the same gesture gives none of the three long press events, just the one of
    // the lock.
    cell->SetLockState(true);
    EXPECT_EQ(longPress(), "cell:LockCellClick");
}

TEST_F(CellTest, TextsLieInTheCornerOfTheirType) {
    auto* const cell = add<ItemCell>("cell", Rect(0, 0, 77, 77));
    const Rect area(0, 0, 77, 77);
    // The area is passed in instead of being read from the cell, so the corners of both kinds of
    // cell are measured in the same 77 pixel square.
    const auto place = [&](const PictureCell* which, int unit) {
        return PropertyHelper::vector2ToString(which->GetTextUnitDrawPos(area, unit));
    };
    cell->SetTextUnitText("12", 0);
    EXPECT_EQ(place(cell, 0), "x:41 y:43") << "at first all texts are of the second type";
    // Unlike SetTextUnitText, this call also changes the type of the unit, so the same text moves
    // from 41, 43 to the top left corner.
    cell->SetTextUnit("12", 0, 0xFFFF0000);
    EXPECT_EQ(place(cell, 0), "x:4 y:4");
    // An ItemCell has no unit 2. The call is passed over without an error, and the getter answers
    // null.
    cell->SetTextUnit("12", 2, 0xFFFF0000);
    EXPECT_EQ(cell->GetTextUnit(2), nullptr);

    auto* const skill = add<SkillBox>("skill", Rect());
    // A SkillBox does have a third unit. Units 0, 1 and 2 lie at the top left, bottom left and
    // bottom right, so x runs 4, 4, 53 and y runs 4, 53, 53.
    for (int unit : {0, 1, 2}) skill->SetTextUnit("12", unit, 0xFFFFFFFF);
    EXPECT_EQ(place(skill, 0), "x:4 y:4");
    EXPECT_EQ(place(skill, 1), "x:4 y:53");
    EXPECT_EQ(place(skill, 2), "x:53 y:53");
}

TEST_F(CellTest, TheQualityFrameIsThatOfTheCountry) {
    for (const char* name : {"newcontrol11", "newcontrol21", "newcontrol31"})
        ImagesetManager::getSingleton()
            .create(name, renderer.createTexture(Size(8, 8)))
            .defineImage("character", Rect(0, 0, 8, 8), {});
    auto* const cell = add<ItemCell>("cell", Rect());
    // The country is static, so it holds for the class and not for one cell. Countries 1, 4 and 6
    // replace the given imageset by one of the three above; 7, -1 and 0 leave "paper" in place.
    // The last call leaves the country at 0, so the calls below look in the imageset they name.
    const auto framesOf = [&](int country) {
        ItemCell::SetCountry(country);
        cell->SetEquipColorImage("paper", "character");
        return cell->GetEquipColorImage()->getImagesetName();
    };
    EXPECT_EQ(framesOf(1), "newcontrol11");
    EXPECT_EQ(framesOf(4), "newcontrol21");
    EXPECT_EQ(framesOf(6), "newcontrol31");
    EXPECT_EQ(framesOf(7), "paper");
    EXPECT_EQ(framesOf(-1), "paper");
    EXPECT_EQ(framesOf(0), "paper");
    // This call passes quietly while the next one throws, and after both the cell still has its
    // former image.
    cell->SetEquipColorImage("no such imageset", "");
    EXPECT_THROW(cell->SetEquipColorImage("paper", "missing"), UnknownObjectException);
    EXPECT_EQ(cell->GetEquipColorImage()->getName(), "character");
    cell->SetCornerImage("paper", "star");
    cell->SetCornerImage("no such imageset", "");
    EXPECT_EQ(cell->GetCornerImage()->getName(), "star");
}

TEST_F(CellTest, ATableMakesItsCells) {
    ItemTable* const table = addTable("2", "3");
    // This has to stop the test on failure, because the lines below dereference cell 4.
    ASSERT_EQ(table->GetCells().size(), 6u);
    // Indexes run along the rows: 4 is 1 * 3 + 1, the second cell of the second row. Cells are 77
    // pixels wide but start 76 apart, so neighbours share one pixel, and this one starts at 76,
    // 76.
    ItemCell* const cell = table->GetCell(4);
    EXPECT_EQ(cell->getName(), "bag_ItemCell_4");
    EXPECT_EQ(cell->getUnclippedOuterRect(), Rect(76, 76, 153, 153));
    table->SetColCount(3);
    EXPECT_EQ(table->GetCell(4), cell) << "the same count leaves them alone";

    // The table makes its cells from its counts, so they must not be written into a saved layout
    // as well.
    EXPECT_EQ(layoutOf(*table).find("ItemCell"), std::string::npos);

    // Two columns leave four cells, so index 5 is destroyed. From then on the pointer serves just
    // as a key for isAlive and must not be dereferenced.
    const Window* const last = table->GetCell(5);
    table->SetColCount(2);
    EXPECT_FALSE(windows().isAlive(last));
    table->SetColCount(3);
    table->SetRowCount(3);
    EXPECT_EQ(table->GetCells().size(), 9u);
    // A cell destroyed from outside leaves an empty place that reads as null. AddCell fills it
    // again, but it returns null when the table has no such place, as with zero columns.
    windows().destroyWindow(table->GetCell(4));
    EXPECT_EQ(table->GetCell(4), nullptr);
    EXPECT_NE(table->AddCell(4), nullptr);
    table->SetColCount(0);
    EXPECT_TRUE(table->GetCells().empty());
    EXPECT_EQ(table->AddCell(0), nullptr);
    EXPECT_EQ(table->GetFirstSelectCell(), nullptr);
}

TEST_F(CellTest, ATableTellsOfThePressesOfItsCells) {
    struct Listener {
        bool onEvent(const EventArgs& e) {
            // The cast holds because the table passes on mouse arguments, whose window is the
            // pressed cell and not the table.
            pressed = static_cast<const MouseEventArgs&>(e).window;
            return true;
        }
        Window* pressed = nullptr;
    } listener;
    ItemTable* const table = addTable("2", "3");
    table->subscribeEvent("TableClick", {&Listener::onEvent, &listener});
    log.listen(table->GetCell(4), {"TableClick"});
    // Both coordinates lie between 76 and 153, so this hits cell 4. The table raises the event in
    // its place, and the cell's own listener hears nothing.
    tap(100, 100);
    EXPECT_EQ(listener.pressed, table->GetCell(4));
    EXPECT_EQ(log.take(), "");
}

TEST_F(CellTest, ATableHasOneSelectedCell) {
    ItemTable* const table = addTable("1", "3");
    table->GetCell(0)->SetSelected(true);
    table->GetCell(1)->SetSelected(true);
    EXPECT_FALSE(table->GetCell(0)->isSelected());
    table->GetCell(2)->SetMutiSelected(true);
    EXPECT_TRUE(table->GetCell(1)->isSelected()) << "several may be selected on purpose";
    EXPECT_EQ(table->GetFirstSelectCell(), table->GetCell(1));

    // Multiple selection is switched off again, so that a press on one cell can deselect the
    // others.
    for (ItemCell* cell : table->GetCells()) {
        cell->SetMutiSelected(false);
        cell->setSelectsOnPress(true);
    }
    int object = 0;
    // The address merely has to be non-null: it makes cell 0 count as filled. A press on cell 1,
    // which has no user data, selects nothing and clears the former selection.
    table->GetCell(0)->setUserData(&object);
    tap(10, 10);
    EXPECT_EQ(table->GetFirstSelectCell(), table->GetCell(0));
    tap(100, 10);
    EXPECT_EQ(table->GetFirstSelectCell(), nullptr) << "there is nothing in the second one";
}

TEST_F(CellTest, SlotsHaveAFixedSizeAndOneEvent) {
    const struct {
        PictureCell* slot;
        float side;
        const char* event;
    } cases[] = {{add<ItemCellGeneral>("hero", Rect(0, 0, 10, 10)), 77, "TableClick"},
                 {add<SkillBox>("skill", Rect(100, 0, 300, 200)), 96, "SKillBoxClick"},
                 {add<GameBox>("game", Rect(200, 0, 210, 10)), 48, "GameBoxClick"}};
    for (const auto& c : cases) {
        EXPECT_EQ(c.slot->getPixelSize(), Size(c.side, c.side));
        const float x = c.slot->GetScreenPos().d_x + 5;
        EXPECT_TRUE(press(x, 5)) << "the slot takes the touch, even if nobody hears of it";
        // MouseButtonDown is listened for but missing from the expected log: the slot answers a
        // press with GuideEnd and its own event instead.
        log.listen(c.slot, {"MouseButtonDown", "GuideEnd", c.event});
        c.slot->setGuidePending(true);
        c.slot->setSelectsOnPress(true);
        press(x, 5);
        const String name = c.slot->getName();
        EXPECT_EQ(log.take(), (name + ":GuideEnd " + name + ":" + c.event).c_str());
        EXPECT_TRUE(c.slot->isSelected());
        // The press was never released, yet no window may hold the pointer, or the next slot would
        // not get its press.
        EXPECT_EQ(Window::getCaptureWindow(), nullptr);
    }
}

TEST_F(CellTest, AClearedCellIsEmpty) {
    auto* const cell = add<ItemCell>("cell", Rect());
    int object = 0;
    cell->setUserData(&object);
    cell->setID(7);
    cell->SetImage(&picture());
    cell->SetCornerImage(&picture());
    for (int unit : {0, 1}) cell->SetTextUnitText("12", unit);
    cell->SetSelected(true);
    cell->SetAshy(true);
    cell->Clear();
    EXPECT_EQ(cell->getUserData(), nullptr);
    EXPECT_EQ(cell->getID(), 0u);
    EXPECT_EQ(cell->GetImage(), nullptr);
    EXPECT_EQ(cell->GetCornerImage(), nullptr);
    // Joining both texts checks them at once, since the sum is empty only if each part is.
    EXPECT_EQ(cell->GetTextUnit(0)->text + cell->GetTextUnit(1)->text, "");
    EXPECT_FALSE(cell->isSelected() || cell->isAshy());
}

TEST_F(CellTest, ClearedSlotsKeepTheirSecondText) {
    auto* const hero = add<ItemCellGeneral>("hero", Rect());
    for (int unit : {0, 1, 2}) hero->SetTextUnit("12", unit, 0xFFFFFFFF);
    hero->SetImage(&picture());
    hero->SetGeneralID(7);
    hero->SetSourceBox("team");
    hero->setUserData(hero);
    hero->Clear();
    // The bars show which text is left: units 0 and 2 are emptied, while unit 1 keeps its "12".
    EXPECT_EQ(hero->GetTextUnit(0)->text + "|" + hero->GetTextUnit(1)->text + "|" +
                  hero->GetTextUnit(2)->text,
              "|12|");
    EXPECT_EQ(hero->GetImage(), nullptr);
    EXPECT_EQ(hero->GetGeneralID(), 0);
    EXPECT_EQ(hero->GetSourceBox(), "");
    EXPECT_EQ(hero->getUserData(), nullptr);
}

}  // namespace
}  // namespace GUI
