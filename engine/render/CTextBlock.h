#pragma once

#include <string>

#include "engine/render/Renderer.h"

namespace Vendrake {

class CFontManager;

// One line of text, drawn once and then shown as pictures. CFontManager makes and keeps it.
class CTextBlock {
public:
    CTextBlock(CFontManager& fonts, int fontType) : fonts_(fonts), fontType_(fontType) {}
    ~CTextBlock();
    CTextBlock(const CTextBlock&) = delete;
    CTextBlock& operator=(const CTextBlock&) = delete;

    // False when nothing of the text is to be seen.
    bool SetText(const std::wstring& text);
    const std::wstring& GetText() const { return text_; }
    int GetFontType() const { return fontType_; }
    int GetTextWidth() const { return width_; }
    int GetTextHeight() const { return height_; }

    void SetFontColor(VKCOLOR colour) { SetFontColor(colour, colour); }
    void SetFontColor(VKCOLOR top, VKCOLOR bottom) {
        colour_ = top;
        gradualColour_ = bottom;
    }
    VKCOLOR GetFontColor() const { return colour_; }
    VKCOLOR GetGradualColor() const { return gradualColour_; }
    void SetBkColor(VKCOLOR colour) { backgroundColour_ = colour; }
    VKCOLOR GetBkColor() const { return backgroundColour_; }
    void SetShadowColor(VKCOLOR colour) { shadowColour_ = colour; }  // without alpha there is none
    VKCOLOR GetShadowColor() const { return shadowColour_; }
    bool SetUnderline(bool underline);
    bool IsUnderline() const { return underline_; }

    // The part of the line inside the clip, in pixels of the text, with its top left at (x, y).
    void Render(Renderer& renderer, float x, float y, const FRECT* clip = nullptr) const;
    // Scaled, without shadow and background. The middle is that of the whole text.
    void Render(Renderer& renderer, const FPOINT& middle, const FPOINT& scale,
                const FRECT* clip = nullptr) const;

private:
    FRECT seenPart(const FRECT* clip) const;
    void draw(Renderer& renderer, const FPOINT& at, const FPOINT& scale, const FRECT* clip,
              VKCOLOR top, VKCOLOR bottom) const;

    CFontManager& fonts_;
    const int fontType_;
    std::wstring text_;
    int width_ = 0;
    int height_ = 0;
    VKCOLOR colour_ = 0xFFFFFFFF;
    VKCOLOR gradualColour_ = 0xFFFFFFFF;
    VKCOLOR backgroundColour_ = 0;
    VKCOLOR shadowColour_ = 0;
    bool underline_ = false;
    int line_ = 0;  // in the pool
};

}  // namespace Vendrake
