/*
 * Turns colours, camps, grades and ids into pictures, and puts them on windows and item cells.
 * Most looks come from one table with a row per colour, read through QualityOf. The cell functions
 * that take an object go through Fill or Empty, which set picture, filled mark and count together,
 * while those that take an id set the parts directly. A tap on a pack travels from the cell's
 * window id through HandleItemCellClick to the function given to SetPackViewer.
 */
#include "game/role/ItemCells.h"

#include <algorithm>

#include "config/item.h"
#include "game/role/CHero.h"
#include "game/role/ItemIds.h"
#include "game/shell/ui/CIconManager.h"
#include "GUI/include/elements/ItemCell.h"
#include "GUI/include/PropertyHelper.h"

using namespace dravel::gsp;

namespace {

// How a colour, 1 to 7, is shown.
struct Quality {
    const char* frames;  // the imageset of itemFrame and heroFrame
    const char* itemFrame;
    const char* heroFrame;
    const char* button;
    const char* flag;
    const char* cards;  // the imageset of `card`
    const char* card;
    uint32_t text;
};

constexpr Quality Qualities[] = {
    {"newcontrol11", "wupinkuang1", "wujiang_1", "white", "flagwhite", "newbattle11", "cardbbwhite",
     0xFFFFFFFF},
    {"newcontrol21", "wupinkuang2", "wujiang_2", "green", "flaggreen", "newbattle11", "cardbbgreen",
     0xFF00FF00},
    {"newcontrol31", "wupinkuang3", "wujiang_3", "blue", "flagblue", "newbattle11", "cardbbblue",
     0xFF038DEE},
    {"newcontrol11", "wupinkuang4", "wujiang_4", "purle", "flagpurple", "newbattle11",
     "cardbbpurple", 0xFFFC00FF},
    {"newcontrol11", "wupinkuang5", "wujiang_5", "orange", "flagorange", "newbattle11",
     "cardbborange", 0xFFF37302},
    {"newcontrol11", "wupinkuang6", "wujiang_6", "yellow", "flaggold", "newbattle11", "cardbbgold",
     0xFFFFFF00},
    {"newcontrol11", "wupinkuang1", "wujiang_1", "jewel", "flaggold", "newcardback14",
     "cardbbjewel", 0xFFFFFF00},
};
constexpr int Highest = std::size(Qualities);
constexpr int HighestOfObjects = 6;  // items and heroes use at most the sixth colour's frame

// Clamps instead of failing, so the index stays inside the table: colour 0 reads the first row,
// and colour 9 the seventh, or the sixth when `highest` is 6.
const Quality& QualityOf(int color, int highest = Highest) {
    return Qualities[std::clamp(color, 1, highest) - 1];
}

void SetImage(GUI::Window* window, const GUI::String& imageset, const GUI::String& image) {
    window->setProperty("Image", GetImagesetPath(imageset, image));
}

// --- Item cells

CIconManager& Icons() {
    return *CIconManager::GetInstance();
}

const GUI::Image* ImageOf(int id) {
    // Ids from 9000 up are looked up among the role heads, lower ones among the icons.
    return id >= 9000 ? Icons().GetRoleHeadByID(id) : Icons().GetIconByID(id);
}

// Differs from the overload for ids in that objects below 9000 are looked up by m_nIcon, not by
// their id. For a soul that number names a role head, for the rest an icon.
const GUI::Image* ImageOf(const CBaseObject& object) {
    if (object.m_nID >= 9000) return Icons().GetRoleHeadByID(object.m_nID);
    const bool isSoul = FamilyOf(object.m_nID) == ItemFamily::Soul;
    return isSoul ? Icons().GetRoleHeadByID(object.m_nIcon) : Icons().GetIconByID(object.m_nIcon);
}

void SetBackground(GUI::ItemCell* cell) {
    cell->SetBackGroundImage(CellBackground.imageset, CellBackground.image);
}

using Frame = const char* Quality::*;

// `frame` selects which name of the row to use; itemFrame and heroFrame can be swapped because
// both lie in the row's `frames` imageset.
void SetFrame(GUI::ItemCell* cell, const Quality& quality, Frame frame = &Quality::itemFrame) {
    cell->SetEquipColorImage(quality.frames, quality.*frame);
}

// Shows no number when the count is below `fewest`.
void SetCount(GUI::ItemCell* cell, int count, int fewest) {
    // The empty text also removes a number left from the cell's previous content. Fill passes 2 as
    // `fewest`, so a single item shows no number.
    cell->SetTextUnit(count < fewest ? GUI::String() : GUI::PropertyHelper::intToString(count),
                      GUI::ItemCellTextBottomRight, 0xFFFFFFFF);
}

// Marks the cell as filled or empty. It gets no pointer to the object, which may be deleted before
// the cell.
void SetFilled(GUI::ItemCell* cell, bool filled) {
    // Only the address matters, as a value that is not null. Being static, it outlives the cells'
    // use of it.
    static char something;
    cell->setUserData(filled ? &something : nullptr);
}

// Frame and background stay as they were; callers that want the background set it before this
// call.
void Empty(GUI::ItemCell* cell) {
    cell->SetImage(nullptr);
    SetFilled(cell, false);
    SetCount(cell, 0, 1);
}

void Fill(GUI::ItemCell* cell, const GUI::Image* image, const CBaseObject& object,
          Frame frame = &Quality::itemFrame) {
    cell->SetImage(image);
    SetFilled(cell, true);
    SetFrame(cell, QualityOf(object.m_nColor, HighestOfObjects), frame);
    SetCount(cell, object.m_nNum, 2);
}

}  // namespace

// --- Pictures of windows

void SetColorsetToWindow(GUI::Window* window, int color) {
    // Colours below 1 pass this test and are shown as colour 1, since QualityOf clamps them.
    if (window && color <= Highest) SetImage(window, "newbutton1", QualityOf(color).button);
}

void SetColorsetToWindow2(GUI::Window* window, int color) {
    if (window && color <= Highest) SetImage(window, "newcontrol13", QualityOf(color).flag);
}

void SetMidHeroBackColorsetToWindow(GUI::Window* window, int color) {
    if (window && color <= Highest) SetImage(window, QualityOf(color).cards, QualityOf(color).card);
}

// Each pair of camps shares a background.
void SetBigHeroBackImagesetToWindow(GUI::Window* window, int camp) {
    if (!window || camp > Highest) return;
    // Camps 1 and 2 give 0, camps 3 and 4 give 1, camps 5 and 6 give 2. For camp 4: (4 + 1) / 2 is
    // 2 in whole numbers, minus 1 is 1, hence image "1" of "roleback1". Camps below 1 count as
    // camp 1.
    const GUI::String number = GUI::PropertyHelper::intToString((std::max(camp, 1) + 1) / 2 - 1);
    window->setProperty("Image", GUI::PropertyHelper::imageToString(
                                     Icons().GetImageByPath("roleback" + number, number)));
}

void SetGradeImageToWindow(GUI::Window* window, int color, int grade) {
    static constexpr const char* Names[] = {"lv", "lan", "zi", "cheng", "jin", "jewel"};
    // Names begins at colour 2, hence the lower bound and the index color - 2. Colour 3 with grade
    // 2 gives "lan2new". Numbers out of range leave the old picture.
    if (!window || color < 2 || color > Highest || grade < 1 || grade > 5) return;
    // Grade 5 clears the picture for colours 2 to 6. Colour 7 goes on and shares the picture of
    // grade 4, "jewel4new".
    if (grade == 5 && color < Highest) return window->setProperty("Image", "");
    const GUI::String number = GUI::PropertyHelper::intToString(std::min(grade, 4));
    SetImage(window, "maincontrol21", Names[color - 2] + number + "new");
}

void SetGradeImageToWindow(GUI::Window* window, int level) {
    if (!window || level < 1) return;
    SetImage(window, "newbutton1",
             level > 9 ? "levelup" : "level" + GUI::PropertyHelper::intToString(level));
}

void SetGradeImageToWindow(GUI::Window* window, const CBaseObject* object) {
    // Any level above 9 selects the "levelup" picture in the overload for levels. Heroes reach it
    // from evolution 4, equipment and skills from refine 9; lower grades show their own number.
    constexpr int Complete = 10;
    int grade = 0;
    if (const auto* hero = dynamic_cast<const CHero*>(object))
        grade = hero->m_nEvolution > 3 ? Complete : hero->m_nEvolution;
    else if (const auto* equip = dynamic_cast<const CEquipItem*>(object))
        grade = equip->m_nRefine > 8 ? Complete : equip->m_nRefine;
    else if (const auto* skill = dynamic_cast<const CSkillItem*>(object))
        grade = skill->m_nRefine > 8 ? Complete : skill->m_nRefine;

    // The overload for levels ignores numbers below 1, so the old picture has to be cleared here.
    // That covers a null object too, for which the casts give null and the grade stays 0.
    if (grade > 0)
        SetGradeImageToWindow(window, grade);
    else if (window)
        window->setProperty("Image", "");
}

// --- Item cells

void SetItemCellAttr(GUI::ItemCell* cell, int id, int color, int count) {
    if (id > 0) cell->SetImage(ImageOf(id));
    SetFrame(cell, QualityOf(color));
    // With 1 as the lower bound a count of 1 is shown, unlike in Fill; 0 shows no number.
    SetCount(cell, count, 1);
    SetBackground(cell);
}

void SetFormationItemCellAttr(GUI::ItemCell* cell, int id, int color, int count) {
    // Passing 0 makes this call leave the picture alone. The next line then takes it from the
    // icons for any id, where SetItemCellAttr would use a role head from 9000 up.
    SetItemCellAttr(cell, 0, color, count);
    if (id > 0) cell->SetImage(Icons().GetIconByID(id));
}

void SetHeroItemCellWithGrade(GUI::ItemCell* cell, int id, int color, int grade) {
    if (id > 0) cell->SetImage(ImageOf(id));
    // A grade above 0 raises colours up to 4 by one step: colour 4 with grade 1 gets the frame of
    // colour 5, while colour 5 keeps its own.
    SetFrame(cell, QualityOf(grade > 0 && color <= 4 ? color + 1 : color));
    SetBackground(cell);
}

void SetItemCellAttr(GUI::ItemCell* cell, const CBaseObject* object) {
    if (!cell) return;
    if (!object) return Empty(cell);
    Fill(cell, ImageOf(*object), *object);
}

void SetFormationItemCellAttr(GUI::ItemCell* cell, const CBaseObject* object) {
    if (!cell) return;
    SetBackground(cell);
    if (!object) return Empty(cell);
    SetFilled(cell, true);
    const item::cheroconfig& hero = item::GetcheroconfigTableInstance().getRecorder(object->m_nID);
    // The picture comes from the hero's config record, not from the object's m_nIcon. A record
    // with id -1 leaves picture, frame and count as they were, though the cell is already marked
    // as filled.
    if (hero.id != -1) Fill(cell, Icons().GetIconByID(hero.pic), *object);
}

void SetItemCellMaininterface(GUI::ItemCell* cell, const CBaseObject* object, bool highlight) {
    if (!cell) return;
    SetBackground(cell);
    if (!object) return Empty(cell);
    Fill(cell, Icons().GetRoleHeadByID(object->m_nID), *object, &Quality::heroFrame);
    // Has to follow Fill, which sets the frame for the object's colour; this one replaces it.
    if (highlight) cell->SetEquipColorImage("newcontrol21", "wujiang_5");
}

// --- Item packs

namespace {

// Read at the time of the click, so it may be set after cells have subscribed. The pack it
// receives lives only until the call returns, so a viewer must copy what it wants to keep.
void (*PackViewer)(const CItem& pack) = nullptr;

// The cell's window id is the id of its item pack, or 0 for any other item.
bool HandleItemCellClick(const GUI::EventArgs& e) {
    const int id = int(static_cast<const GUI::WindowEventArgs&>(e).window->getID());
    if (!CItem::IsPack(id) || !PackViewer) return false;
    CItem pack;
    pack.InitWithConfig(item::GetcitemattrTableInstance().getRecorder(id));
    PackViewer(pack);
    return true;
}

}  // namespace

// Cells are reused for different objects, so the mark records that a cell has subscribed and
// prevents a second subscription, which would open the viewer twice per tap. When a subscribed
// cell gets another item, its id becomes 0 in place of the old pack's. Cells that have not
// subscribed keep their own window id unless they get a pack.
void SetItemCellClickShowItems(GUI::ItemCell* cell, const CBaseObject* object) {
    static const GUI::String Mark = "ShowsItems";
    if (!cell || !object) return;
    const bool isPack = CItem::IsPack(object->m_nID);
    const bool listens = cell->isUserStringDefined(Mark);
    if (isPack || listens) cell->setID(isPack ? object->m_nID : 0);
    if (!isPack || listens) return;
    cell->setUserString(Mark, "");
    cell->subscribeEvent(GUI::Window::EventMouseClick, GUI::SubscriberSlot(HandleItemCellClick));
}

void SetPackViewer(void (*viewer)(const CItem& pack)) {
    PackViewer = viewer;
}

// --- Names and colours

CellImage GetItemFrameImage(int color) {
    return {QualityOf(color).frames, QualityOf(color).itemFrame};
}

GUI::String GetImagesetPath(const GUI::String& imageset, const GUI::String& image) {
    return "set:" + imageset + " image:" + image;
}

uint32_t GetColorAttrValue(int index) {
    // An index outside 0 to 6 gives opaque white; it is not clamped to the nearest colour as in
    // QualityOf.
    return index >= 0 && index < Highest ? Qualities[index].text : 0xFFFFFFFF;
}

GUI::String GetSkillAttrImgName(int code) {
    static constexpr struct {
        int code;
        const char* name;
    } All[] = {{61, "wubao"},      {71, "jibao"},   {91, "mianshang"}, {101, "pofang"},
               {141, "mingzhong"}, {151, "shanbi"}, {161, "kangbao"}};
    for (const auto& image : All)
        if (image.code == code) return image.name;
    // A code that is not listed gives an empty name.
    return {};
}
