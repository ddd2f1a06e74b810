#pragma once

#include "game/role/battle/CPictureManager.h"

// A button of the battle. It is made of pictures, not of a window. Its owner checks touches with
// Contains().
class CButton {
public:
    // Loads the pictures. The button is then enabled, hidden and in the top left corner.
    void Init();
    void SetPosition(int x, int y);
    bool Contains(int x, int y) const { return m_area.Contains({x, y}); }

    bool IsVisible() const { return m_visible; }
    void SetVisible(bool visible) { m_visible = visible; }
    bool IsEnabled() const { return m_state != Disabled; }
    void SetEnable(bool enable) { m_state = enable ? Normal : Disabled; }
    void Push() { m_state = Pushed; }
    void Songkai() { m_state = Normal; }  // undoes Push()

    void Draw() const;

private:
    enum State { Normal, Pushed, Disabled, StateCount };

    Vendrake::CRECT m_area;
    bool m_visible = false;
    State m_state = Normal;
    CPictureRef m_pictures[StateCount];
};
