#pragma once

#include "game/shell/CSingleton.h"

namespace GUI {
class Window;
}

// Leads a new player from button to button. Screens offer their steps; see
// game/home/shared/Guide.h.
class CNewRoleGuideManager : public CSingleton<CNewRoleGuideManager> {
public:
    bool isGuideFinish(int step) const;
    void StartGuideOrg(int step, GUI::Window* dialog, GUI::Window* target);
    void StartGuide(int step, GUI::Window* highlight, GUI::Window* click);
    void FinishGuide();    // the active step
    void ClearCurGuide();  // takes it off the screen without reporting it
};
