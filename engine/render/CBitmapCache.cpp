/*
 * Renders characters in one font size with FreeType, and keeps their images by character.
 * GetBitmap() renders a missing image and counts each request, while gc() counts down and drops
 * images that are no longer requested. Several objects can share a face, so each has its own size
 * object and activates it before loading characters.
 */
#include "engine/render/CBitmapCache.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>
#include <string_view>
#include <utility>

#include "engine/core/FileIOManager.h"

namespace Vendrake {

CBitmapCache::CBitmapCache(FT_Face face, int pixelSize, std::wstring file)
    : face_(face), file_(std::move(file)) {
    // FT_Set_Pixel_Sizes() changes the active size of the face, so the new size must be activated
    // before it.
    if (!FT_IS_SCALABLE(face) || FT_New_Size(face, &size_) != 0 || FT_Activate_Size(size_) != 0 ||
        FT_Set_Pixel_Sizes(face, 0, pixelSize) != 0)
        throw std::invalid_argument("the font does not come in this size");

    // Converts font units to whole pixels: at 16 pixels and 1000 units per em, 1170 units are
    // 18.72 pixels, which gives 19.
    const auto pixels = [this](int units) {
        const float exact =
            float(size_->metrics.y_ppem) * float(units) / float(face_->units_per_EM);
        return int(std::trunc(exact + 0.5f));
    };
    height_ = pixels(face->height);
    ascender_ = pixels(face->ascender);
    underlinePosition_ = ascender_ - pixels(face->underline_position);
    underlineThickness_ = std::max(1, pixels(face->underline_thickness));
}

// The reference stays valid while other characters are added, until gc() deletes this one. A
// character that failed is kept as an empty image, so it is not tried again at each request.
const CBitmapCache::BitmapWrap& CBitmapCache::GetBitmap(wchar_t character) {
    auto known = glyphs_.find(character);
    if (known == glyphs_.end())
        known = glyphs_.emplace(character, CreateCharBitmap(character)).first;
    ++known->second.uses;
    return known->second;
}

int CBitmapCache::GetBaseLine() const {
    constexpr std::wstring_view Samples =
        L"abcdefghijklmnopqrstuvwxyz1234567890_这是一个测试获取基准线的字符串";
    FT_Activate_Size(size_);
    int highest = 0;
    for (wchar_t character : Samples)
        if (FT_Load_Char(face_, character, FT_LOAD_RENDER) == 0)
            highest = std::max(highest, face_->glyph->bitmap_top);
    return highest;
}

void CBitmapCache::gc() {
    // Compares the count before decreasing it: a character with 2 uses survives two calls, and the
    // third deletes it.
    for (auto glyph = glyphs_.begin(); glyph != glyphs_.end();)
        glyph = glyph->second.uses-- == 0 ? glyphs_.erase(glyph) : std::next(glyph);
}

CBitmapCache::BitmapWrap CBitmapCache::CreateCharBitmap(wchar_t character) const {
    FT_Activate_Size(size_);
    if (FT_Load_Char(face_, character, FT_LOAD_RENDER) != 0) {
        FileIOManager::ReportDamaged(file_);
        return {};
    }
    const FT_GlyphSlotRec& slot = *face_->glyph;
    const FT_Bitmap& bitmap = slot.bitmap;
    const bool isMono = bitmap.pixel_mode == FT_PIXEL_MODE_MONO;

    BitmapWrap glyph;
    // The advance is in 1/64 pixels, so 640 gives a width of 10. Pixels to the right of it are cut
    // off.
    glyph.width = std::max(0, int(slot.advance.x >> 6));
    glyph.coverage.resize(size_t(glyph.width) * height_);
    const int left = std::max(0, slot.bitmap_left);
    const int top = std::max(0, ascender_ - slot.bitmap_top);
    const int right = std::min(glyph.width, left + int(bitmap.width));
    const int bottom = std::min(height_, top + int(bitmap.rows));
    for (int y = top; y < bottom; ++y) {
        const uint8_t* row = bitmap.buffer + (y - top) * bitmap.pitch;
        for (int x = left; x < right; ++x) {
            const int column = x - left;
            // A monochrome row has 8 pixels in each byte, the leftmost in the highest bit: column
            // 10 is bit 5 of byte 1.
            const bool bit = row[column / 8] << column % 8 & 0x80;
            glyph.coverage[y * glyph.width + x] = !isMono ? row[column] : bit ? 255 : 0;
        }
    }
    return glyph;
}

}  // namespace Vendrake
