#pragma once

#include <string>

#include "engine/render/Renderer.h"

namespace Vendrake {

class CFontManager;

// One line of text. SetText() renders it into pictures, and Render() draws these. CFontManager
// creates and owns the text blocks.
class CTextBlock {
public:
    CTextBlock(CFontManager& fonts, int fontType);
    ~CTextBlock() { InsertOneLineTexture(0); }
    CTextBlock(const CTextBlock&) = delete;
    CTextBlock& operator=(const CTextBlock&) = delete;

    // Returns false when the text is empty or cannot be drawn.
    bool SetText(const std::wstring& text);
    const std::wstring& GetText() const { return text_; }
    void SetFontType(int fontType);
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
    // A text has at most one effect, with one colour. A colour whose alpha is 0 removes the effect.
    // Strokes are not drawn.
    void SetShadowColor(VKCOLOR colour) { setEffect(FontEffect::SHADOW, colour); }
    void SetStrokeColor(VKCOLOR colour) { setEffect(FontEffect::STROKE, colour); }
    VKCOLOR GetShadowColor() const { return effectColour_; }
    VKCOLOR GetStrokeColor() const { return effectColour_; }
    void CancelFontEffect() { effect_ = FontEffect::NONE; }
    bool SetUnderline(bool underline);
    bool IsUnderline() const { return underline_; }

    // Releases the text's line in the CFontTexPool, and uses `line` of that pool instead; 0: none.
    void InsertOneLineTexture(int line);
    void Release();  // restores the initial state, except for the font type

    // Draws the part of the text that is inside `clip`. The clip is relative to the text, and its
    // top left corner is drawn at (x, y).
    void Render(Renderer& renderer, float x, float y, const FRECT* clip = nullptr) const;
    // Draws the text scaled and centred on `middle`, without shadow and background. With a clip,
    // draws only the part inside it, beginning at the same top left corner as the whole text.
    void Render(Renderer& renderer, const FPOINT& middle, const FPOINT& scale,
                const FRECT* clip = nullptr) const;

private:
    enum class FontEffect { NONE, SHADOW, STROKE };

    void setEffect(FontEffect effect, VKCOLOR colour);
    FRECT seenPart(const FRECT* clip) const;
    void draw(Renderer& renderer, const FPOINT& at, const FPOINT& scale, const FRECT* clip,
              VKCOLOR top, VKCOLOR bottom) const;

    CFontManager& fonts_;
    int fontType_;
    std::wstring text_;
    int width_ = 0;
    int height_ = 0;
    VKCOLOR colour_ = 0xFFFFFFFF;
    VKCOLOR gradualColour_ = 0xFFFFFFFF;
    VKCOLOR backgroundColour_ = 0;
    VKCOLOR effectColour_ = 0;
    FontEffect effect_ = FontEffect::NONE;
    bool underline_ = false;
    int line_ = 0;  // number of its line in the CFontTexPool; 0: none
};

}  // namespace Vendrake
