#pragma once

namespace GUI {
class Window;
}

// A screen's part in the guide of a new player. Without a guide, no step is due.

bool IsGuideStepOpen(int step);               // it has not been shown yet
bool IsGuideBetween(int finished, int open);  // the one step has been shown, the other not
void StartGuideStep(int step, GUI::Window* dialog, GUI::Window* target);
void FinishGuideStep();  // the one on the screen

inline constexpr const wchar_t* GuideRing = L"geffect/ui/newguide/yindao_quan";  // an effect
void KeepInFront(GUI::Window& window);  // even of the others that are always on top
