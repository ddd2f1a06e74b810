#pragma once

#include <cstdint>
#include <string>

namespace GUI {
class GroupButton;
class ItemCell;
class Window;
}  // namespace GUI

// What screens do alike with their cells and tabs, and the effects that they play.

void SetDefaultFrame(GUI::ItemCell* cell);
void ShowEmptyCell(GUI::ItemCell* cell);          // in that frame
void ShowAddHint(GUI::Window* cell, bool shown);  // that the player can put something there

void ShowCampIcon(GUI::Window* window, int camp);
void SetQualityColour(GUI::Window* label, int color);  // of its text; 1 to 7

// A button that counts or leafs on: each of several quick taps is one. Null for none.
void CountEachTap(GUI::Window* button);

// Makes the button one of its dialog's tabs, whose handler knows it by the id.
GUI::GroupButton* MakeTab(GUI::GroupButton* button, uint32_t id);

// Each plays once, in the middle of the screen: by itself, or in the dialog for effects.
void PlayScreenEffect(const std::wstring& effect);
void PlayEffectDialog(const std::wstring& effect);

inline constexpr const wchar_t* HeroEffect = L"geffect/ui/wujiangtexiao/wujiangtexiao";
