#pragma once

#include <cstdint>
#include <string>

namespace GUI {
class GroupButton;
class ItemCell;
class Window;
}  // namespace GUI

// Functions for cells, tabs, effects and other things that many screens have.

void SetDefaultFrame(GUI::ItemCell* cell);
void ShowEmptyCell(GUI::ItemCell* cell);  // with the default frame
// Shows or hides the effect that invites the player to put something into the cell.
void ShowAddHint(GUI::Window* cell, bool shown);

void ShowCampIcon(GUI::Window* window, int camp);
void SetQualityColour(GUI::Window* label, int color);  // sets its text colour; `color` is 1 to 7

// For a button that counts or turns pages: each of several quick taps takes effect. Null is
// ignored.
void CountEachTap(GUI::Window* button);

// Makes the button one of its dialog's tabs, with the window id `id`.
GUI::GroupButton* MakeTab(GUI::GroupButton* button, uint32_t id);

// These play the effect once, in the middle of the screen.
void PlayScreenEffect(const std::wstring& effect);
void PlayEffectDialog(const std::wstring& effect);  // in a dialog, which blocks touches meanwhile

inline constexpr const wchar_t* HeroEffect = L"geffect/ui/wujiangtexiao/wujiangtexiao";
