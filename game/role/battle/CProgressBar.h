#pragma once

#include "game/role/battle/CPictureManager.h"

// A bar of three layers: the bottom one is always full, the two above it are filled in part. Each
// layer is a picture with a cap at either end; its middle part repeats.
class CProgressBar {
public:
    void SetParts(int leftCap, int rightCap);
    void SetSize(int width) { m_width = width; }  // the width of the full bar
    void SetPath(const std::wstring& top, const std::wstring& middle, const std::wstring& bottom,
                 int textureWidth, int height);
    void SetAlpha(float alpha);

    void Draw(int x, int y) const;

    float middleFill = 1;  // from 0 to 1
    float topFill = 1;

private:
    void DrawLayer(const CPictureRef& layer, const SLocation& at, float fill) const;

    int m_leftCap = 0;
    int m_rightCap = 0;
    int m_width = 0;
    int m_textureWidth = 0;
    int m_height = 0;
    CPictureRef m_top, m_middle, m_bottom;
};
