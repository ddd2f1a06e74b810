/*
 * Keeps a line of text as pixels in the font pool, and draws it from there. Changes to the string,
 * font type or underline render it again through CFontManager::FillBitmap(), while colours, shadow
 * and background are applied at each drawing and cost no rendering. Both Render() methods pass the
 * position to draw(), which goes through the parts of the line and draws what the clip leaves of
 * each.
 */
#include "engine/render/CTextBlock.h"

#include <algorithm>
#include <utility>

#include "engine/render/CFontManager.h"

namespace Vendrake {
namespace {

// The highest byte is the alpha: 0x00FFFFFF is invisible, 0x01FFFFFF is not.
constexpr bool isVisible(VKCOLOR colour) {
    return colour >> 24;
}

FPOINT cornerOf(const FRECT* clip) {
    return clip ? FPOINT{clip->left, clip->top} : FPOINT{};
}

}  // namespace

CTextBlock::CTextBlock(CFontManager& fonts, int fontType)
    : fonts_(fonts), fontType_(fontType), height_(fonts.GetFontTypeHeight(fontType)) {}

// The block owns its line. Passing the current line again must do nothing, or the block would go
// on using a line that it has released.
void CTextBlock::InsertOneLineTexture(int line) {
    if (line != line_) fonts_.GetFontTexturePool()->Release(std::exchange(line_, line));
}

void CTextBlock::Release() {
    // Set directly, because SetUnderline() would render the old text once more before it is
    // removed.
    underline_ = false;
    SetText({});
    SetFontColor(0xFFFFFFFF);
    SetBkColor(0);
    setEffect(FontEffect::NONE, 0);
}

void CTextBlock::setEffect(FontEffect effect, VKCOLOR colour) {
    effectColour_ = colour;
    effect_ = isVisible(colour) ? effect : FontEffect::NONE;
}

// The pixels still show the old font, so a different type renders the text again.
void CTextBlock::SetFontType(int fontType) {
    if (std::exchange(fontType_, fontType) != fontType) SetText(text_);
}

bool CTextBlock::SetText(const std::wstring& text) {
    // The text is kept even if it cannot be drawn, so a change of font type or underline can try
    // again. `text` may be text_ itself.
    text_ = text;
    width_ = fonts_.GetStringWidth(text, fontType_);
    height_ = fonts_.GetFontTypeHeight(fontType_);
    InsertOneLineTexture(0);  // releases the old line first, so that its room can be reused
    line_ = fonts_.FillBitmap(text_, fontType_, underline_);
    return line_ != 0;
}

bool CTextBlock::SetUnderline(bool underline) {
    if (std::exchange(underline_, underline) == underline || text_.empty()) return true;
    return SetText(text_);
}

void CTextBlock::Render(Renderer& renderer, float x, float y, const FRECT* clip) const {
    // Without a line, the background must not appear either.
    if (!fonts_.GetFontTexturePool()->GetFontTexture(line_)) return;
    const FRECT seen = seenPart(clip);
    if (seen.left >= seen.right || seen.top >= seen.bottom) return;
    if (isVisible(backgroundColour_)) {
        // If the clip reaches from 10 to 50 and the text is 40 wide, columns 10 to 40 are seen,
        // and the box ends at x + 30.
        const FPOINT end = FPOINT{x + seen.right, y + seen.bottom} - cornerOf(clip);
        renderer.DrawBox({x, y, end.x, end.y}, backgroundColour_, FILL_SOLID);
    }
    if (effect_ == FontEffect::SHADOW)
        draw(renderer, {x + 1, y + 1}, {1, 1}, clip, effectColour_, effectColour_);
    draw(renderer, {x, y}, {1, 1}, clip, colour_, gradualColour_);
}

void CTextBlock::Render(Renderer& renderer, const FPOINT& middle, const FPOINT& scale,
                        const FRECT* clip) const {
    // A text of 100 x 20 pixels at scale 2 around (200, 100) begins at (100, 80).
    const FPOINT at{middle.x - float(width_) * scale.x / 2,
                    middle.y - float(height_) * scale.y / 2};
    draw(renderer, at, scale, clip, colour_, gradualColour_);
}

// If the clip misses the text, the result has left >= right or top >= bottom. Callers must check
// this before drawing.
FRECT CTextBlock::seenPart(const FRECT* clip) const {
    const FRECT whole{0, 0, float(width_), float(height_)};
    if (!clip) return whole;
    return {std::max(clip->left, 0.f), std::max(clip->top, 0.f), std::min(clip->right, whole.right),
            std::min(clip->bottom, whole.bottom)};
}

void CTextBlock::draw(Renderer& renderer, const FPOINT& at, const FPOINT& scale, const FRECT* clip,
                      VKCOLOR top, VKCOLOR bottom) const {
    const CFontTexture* line = fonts_.GetFontTexturePool()->GetFontTexture(line_);
    const FRECT seen = seenPart(clip);
    if (!line || seen.top >= seen.bottom) return;
    const VKCOLOR colours[] = {top, top, bottom, bottom};
    const FPOINT corner = cornerOf(clip);

    float start = 0;  // where the current part begins in the line
    for (const CFontTextureInfo& piece : line->GetPieces()) {
        const auto side = float(piece.side);
        // In a line of 300 pixels with parts of 256, the second part begins at 256 and ends at
        // 300. The rest of its picture is padding and is not drawn.
        const float left = std::max(seen.left, start), right = std::min(seen.right, start + side);
        if (left < right) {
            const FRECT place{
                at.x + (left - corner.x) * scale.x, at.y + (seen.top - corner.y) * scale.y,
                at.x + (right - corner.x) * scale.x, at.y + (seen.bottom - corner.y) * scale.y};
            // The source is given as fractions of the picture: those 44 pixels reach from 0 to 44
            // / 256. The part's top is added because other lines can share the picture.
            const FRECT source{(left - start) / side, (float(piece.top) + seen.top) / side,
                               (right - start) / side, (float(piece.top) + seen.bottom) / side};
            DrawPictureParam param;
            param.picture = piece.picture;
            param.destination = &place;
            param.source = &source;
            param.colours = colours;
            param.colourCount = 4;
            renderer.DrawPicture(param);
        }
        start += side;
    }
}

}  // namespace Vendrake
