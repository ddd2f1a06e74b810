#pragma once

#include "GUI/include/Rect.h"

namespace GUI {

// Maps the game's logical units to the screen. The game implements it.
class IAdapter {
public:
    virtual ~IAdapter() = default;
    virtual int GetLogicWidth() = 0;
    virtual int GetLogicHeight() = 0;
    virtual int GetScreenWidth() = 0;
    virtual int GetScreenHeight() = 0;
    virtual int GetDisplayOffsetX() = 0;
    virtual int GetDisplayOffsetY() = 0;
    virtual int GetDisplayWidth() = 0;
    virtual int GetDisplayHeight() = 0;

    Rect LogicToScreen(const Rect& area);
};

}  // namespace GUI
