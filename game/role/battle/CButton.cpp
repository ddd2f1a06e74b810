/*
 * Draws a button from one of three pictures, chosen by its state, once Init has loaded them and
 * the owner has made it visible.
 */
#include "game/role/battle/CButton.h"

namespace {

constexpr int Width = 170;
constexpr int Height = 66;
// The order must match the enum State, whose values index both this table and the loaded pictures.
constexpr const wchar_t* PictureFiles[] = {L"/image/bluenormal.tga", L"/image/bluepushed.tga",
                                           L"/image/bluedisable.tga"};

}  // namespace

void CButton::Init() {
    for (int state = 0; state < StateCount; ++state) {
        if (!m_pictures[state]) m_pictures[state] = CPictureRef(PictureFiles[state]);
        m_pictures[state]->SetSize({Width, Height});
    }
    SetPosition(0, 0);
    m_state = Normal;
    m_visible = false;
}

void CButton::SetPosition(int x, int y) {
    m_area = {x, y, x + Width, y + Height};
}

void CButton::Draw() const {
    CPicture* const picture = m_pictures[m_state].get();
    if (!m_visible || !picture) return;
    picture->SetLocation({float(m_area.left), float(m_area.top)});
    picture->Draw();
}
