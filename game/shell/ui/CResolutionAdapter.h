#pragma once

#include "engine/core/EngineInput.h"
#include "GUI/include/IAdapter.h"

// Fits the game's area of 640 x 960 logical units into the middle of the screen, as large as
// possible, and tells the engine and the user interface where it lies. All sizes are 0 until
// init().
class CResolutionAdapter : public GUI::IAdapter, public Vendrake::iadapter {
public:
    bool init() override;

    int GetLogicWidth() override { return m_iLogicW; }
    int GetLogicHeight() override { return m_iLogicH; }
    int GetScreenWidth() override { return m_iScreenW; }
    int GetScreenHeight() override { return m_iScreenH; }
    int GetDisplayOffsetX() override { return m_iDisplayX; }
    int GetDisplayOffsetY() override { return m_iDisplayY; }
    int GetDisplayWidth() override { return m_iDisplayW; }
    int GetDisplayHeight() override { return m_iDisplayH; }

    int get_logic_w() override { return m_iLogicW; }
    int get_logic_h() override { return m_iLogicH; }
    int get_screen_w() override { return m_iScreenW; }
    int get_screen_h() override { return m_iScreenH; }
    int get_display_x() override { return m_iDisplayX; }
    int get_display_y() override { return m_iDisplayY; }
    int get_display_w() override { return m_iDisplayW; }
    int get_display_h() override { return m_iDisplayH; }
    int GetScreenType() override { return 0; }

private:
    int m_iLogicW = 0;
    int m_iLogicH = 0;
    int m_iScreenW = 0;
    int m_iScreenH = 0;
    int m_iDisplayX = 0;
    int m_iDisplayY = 0;
    int m_iDisplayW = 0;
    int m_iDisplayH = 0;
};

extern CResolutionAdapter g_adapter;
