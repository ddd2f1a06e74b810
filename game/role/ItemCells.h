#pragma once

#include <cstdint>

#include "GUI/include/String.h"

namespace GUI {
class ItemCell;
class Window;
}  // namespace GUI
class CBaseObject;
class CItem;

// How items and heroes look in dialogs: icon, frame by colour, grade and count.

// These set a window's picture to that of a colour or a camp. Numbers above 7 change nothing.
void SetColorsetToWindow(GUI::Window* window, int color);
void SetColorsetToWindow2(GUI::Window* window, int color);  // a flag of that colour
void SetMidHeroBackColorsetToWindow(GUI::Window* window, int color);
void SetBigHeroBackImagesetToWindow(GUI::Window* window, int camp);

void SetGradeImageToWindow(GUI::Window* window, int color, int grade);
void SetGradeImageToWindow(GUI::Window* window, int level);
void SetGradeImageToWindow(GUI::Window* window, const CBaseObject* object);

// These fill a cell. A null object empties it; an id of 0 keeps the cell's picture. The cell keeps
// no pointer to the object.
void SetItemCellAttr(GUI::ItemCell* cell, int id, int color, int count);
void SetItemCellAttr(GUI::ItemCell* cell, const CBaseObject* object);
void SetFormationItemCellAttr(GUI::ItemCell* cell, int id, int color, int count);
void SetFormationItemCellAttr(GUI::ItemCell* cell, const CBaseObject* object);
void SetHeroItemCellWithGrade(GUI::ItemCell* cell, int id, int color, int grade);
void SetItemCellMaininterface(GUI::ItemCell* cell, const CBaseObject* object, bool highlight);

// Pictures for screens that fill a cell themselves.
struct CellImage {
    const char* imageset;
    const char* image;
};
constexpr CellImage CellBackground = {"newcontrol10", "unlock"};
CellImage GetItemFrameImage(int color);

// Lets a tap on a cell with an item pack show the pack's contents. SetPackViewer() sets the
// function that shows them; without it nothing happens.
void SetItemCellClickShowItems(GUI::ItemCell* cell, const CBaseObject* object);
void SetPackViewer(void (*viewer)(const CItem& pack));

GUI::String GetImagesetPath(const GUI::String& imageset, const GUI::String& image);
uint32_t GetColorAttrValue(int index);  // ARGB for texts; the index is the colour - 1
GUI::String GetSkillAttrImgName(int code);
