/*
 * Draws a bar as three layers, each cut from one texture into a left cap, repeated middle pieces
 * and a right cap. SetPath() has to come before Draw(), or there is nothing to show.
 */
#include "game/role/battle/CProgressBar.h"

#include <algorithm>

#include "util/WholeNumber.h"

void CProgressBar::SetParts(int leftCap, int rightCap) {
    m_leftCap = leftCap;
    m_rightCap = rightCap;
}

void CProgressBar::SetPath(const std::wstring& top, const std::wstring& middle,
                           const std::wstring& bottom, int textureWidth, int height) {
    m_top = CPictureRef(top);
    m_middle = CPictureRef(middle);
    m_bottom = CPictureRef(bottom);
    m_textureWidth = textureWidth;
    m_height = height;
}

void CProgressBar::SetAlpha(float alpha) {
    // The layers are null until SetPath() has been called.
    for (CPicture* layer : {m_top.get(), m_middle.get(), m_bottom.get()})
        if (layer) layer->SetAlpha(alpha);
}

void CProgressBar::Draw(int x, int y) const {
    constexpr SLocation Raised{0, -1.5f};
    const SLocation at{float(x), float(y)};
    DrawLayer(m_bottom, at, 1);
    DrawLayer(m_middle, at, middleFill);
    DrawLayer(m_top, at + Raised, topFill);
}

void CProgressBar::DrawLayer(const CPictureRef& layer, const SLocation& at, float fill) const {
    CPicture* const picture = layer.get();
    if (!picture || m_textureWidth <= 0) return;
    const auto texture = float(m_textureWidth);
    // One picture serves for all pieces of a layer: its source, place and size are set anew before
    // each draw.
    const auto piece = [&](float from, float to, float width) {
        picture->SetSrcRect(from / texture, 0, width / texture, 1);
        picture->SetLocation({at.x + to, at.y});
        picture->SetSize({width, float(m_height)});
        picture->Draw();
    };

    // A width of 200 at fill 0.5 gives 100. With caps of 10 and a texture of 64, the middle is 44
    // wide: pieces start at 10 and 54, the second cut to 36, and the right cap starts at 90.
    const auto filled = float(toWhole(float(m_width) * std::clamp(fill, 0.f, 1.f)));
    // A fill too short for both caps is split evenly between their outer ends, and no middle is
    // drawn.
    const bool hasMiddle = filled > float(m_leftCap + m_rightCap);
    const float left = hasMiddle ? float(m_leftCap) : filled / 2;
    const float right = hasMiddle ? float(m_rightCap) : filled / 2;
    const float middle = texture - left - right;
    piece(0, 0, left);
    // Without the test of `middle`, a texture no wider than its caps would make a step of zero or
    // less, and the loop would not end.
    for (float x = left; middle > 0 && x < filled - right; x += middle)
        piece(left, x, std::min(middle, filled - right - x));
    piece(texture - right, filled - right, right);
}
