#pragma once

#include <cstdint>

#include "GUI/include/String.h"

namespace GUI {
struct EventArgs;
class ItemCell;
class Window;
}  // namespace GUI
class CBaseObject;

// How items and heroes look in every dialog: icon, frame by colour 1 to 7, grade and count.

// Colour of a window's picture.
void SetColorsetToWindow(GUI::Window* window, int color);
void SetColorsetToWindow2(GUI::Window* window, int color);  // as a flag
void SetMidHeroBackColorsetToWindow(GUI::Window* window, int color);
void SetBigHeroBackImagesetToWindow(GUI::Window* window, int color);

void SetGradeImageToWindow(GUI::Window* window, int color, int grade);
void SetGradeImageToWindow(GUI::Window* window, int level);
void SetGradeImageToWindow(GUI::Window* window, const CBaseObject* object);

// Cells; without an object they are emptied.
void SetItemCellAttr(GUI::ItemCell* cell, int id, int color, int count);
void SetItemCellAttr(GUI::ItemCell* cell, CBaseObject* object);
void SetFormationItemCellAttr(GUI::ItemCell* cell, int id, int color, int count);
void SetFormationItemCellAttr(GUI::ItemCell* cell, CBaseObject* object);
void SetHeroItemCellWithGrade(GUI::ItemCell* cell, int id, int color, int grade);
void SetItemCellMaininterface(GUI::ItemCell* cell, CBaseObject* object, bool highlight);
void SetItemCellClickShowItems(GUI::ItemCell* cell, const CBaseObject* object);  // of item packs

GUI::String GetImagesetPath(const GUI::String& imageset, const GUI::String& image);
uint32_t GetColorAttrValue(int index);  // ARGB for texts; the index is a colour less 1
GUI::String GetSkillAttrImgName(int code);
