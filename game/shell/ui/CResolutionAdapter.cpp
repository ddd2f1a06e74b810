/*
 * Takes the GL viewport's size in init() and centres a 2:3 area in it, which the getters then
 * report.
 */
#include "game/shell/ui/CResolutionAdapter.h"

#include "platform/GlState.h"

CResolutionAdapter g_adapter;

bool CResolutionAdapter::init() {
    const platform::gl::Rect screen = platform::gl::viewport();
    m_iLogicW = 640;
    m_iLogicH = 960;
    m_iScreenW = screen.width;
    m_iScreenH = screen.height;

    // Cross-multiplying compares the aspect ratios without division: 1080 x 1920 gives 1036800 <
    // 1228800, so the area is 1080 x 1620 with m_iDisplayY 150.
    const bool isWider = m_iScreenW * m_iLogicH >= m_iScreenH * m_iLogicW;
    m_iDisplayW = isWider ? static_cast<int>(m_iScreenH * 0.6666667) : m_iScreenW;
    m_iDisplayH = isWider ? m_iScreenH : static_cast<int>(m_iScreenW * 1.5);
    m_iDisplayX = (m_iScreenW - m_iDisplayW) / 2;
    m_iDisplayY = (m_iScreenH - m_iDisplayH) / 2;
    return true;
}
