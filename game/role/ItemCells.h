#pragma once

#include <cstdint>

#include "GUI/include/String.h"

namespace GUI {
class ItemCell;
class Window;
}  // namespace GUI
class CBaseObject;
class CItem;

// How items and heroes look in every dialog: icon, frame by colour 1 to 7, grade and count.

// Colour of a window's picture. Colours that there are not change nothing.
void SetColorsetToWindow(GUI::Window* window, int color);
void SetColorsetToWindow2(GUI::Window* window, int color);  // as a flag
void SetMidHeroBackColorsetToWindow(GUI::Window* window, int color);
void SetBigHeroBackImagesetToWindow(GUI::Window* window, int camp);

void SetGradeImageToWindow(GUI::Window* window, int color, int grade);
void SetGradeImageToWindow(GUI::Window* window, int level);
void SetGradeImageToWindow(GUI::Window* window, const CBaseObject* object);

// Cells; without an object they are emptied. A cell takes over how the object looks, and keeps
// nothing of it: its dialog knows the bag and key.
void SetItemCellAttr(GUI::ItemCell* cell, int id, int color, int count);
void SetItemCellAttr(GUI::ItemCell* cell, const CBaseObject* object);
void SetFormationItemCellAttr(GUI::ItemCell* cell, int id, int color, int count);
void SetFormationItemCellAttr(GUI::ItemCell* cell, const CBaseObject* object);
void SetHeroItemCellWithGrade(GUI::ItemCell* cell, int id, int color, int grade);
void SetItemCellMaininterface(GUI::ItemCell* cell, const CBaseObject* object, bool highlight);

// For screens that dress a cell themselves.
struct CellImage {
    const char* imageset;
    const char* image;
};
constexpr CellImage CellBackground = {"newcontrol10", "unlock"};
CellImage GetItemFrameImage(int color);

// A tap on a cell with an item pack shows what is in it, once there is somebody who shows it.
void SetItemCellClickShowItems(GUI::ItemCell* cell, const CBaseObject* object);
void SetPackViewer(void (*viewer)(const CItem& pack));

GUI::String GetImagesetPath(const GUI::String& imageset, const GUI::String& image);
uint32_t GetColorAttrValue(int index);  // ARGB for texts; the index is a colour less 1
GUI::String GetSkillAttrImgName(int code);
