#pragma once

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_SIZES_H

#include <cstdint>
#include <string>
#include <unordered_map>
#include <vector>

namespace Vendrake {

// A font in one size. Each character is rendered when it is first needed, and kept until gc()
// deletes it. The face must exist longer than this object.
class CBitmapCache {
public:
    // The image of a character: the coverage of each pixel, row by row. The image is as high as the
    // font.
    struct BitmapWrap {
        int width = 0;
        std::vector<uint8_t> coverage;
        uint64_t uses = 0;  // increased by each GetBitmap(), and decreased by gc()
    };

    CBitmapCache(FT_Face face, int pixelSize, std::wstring file);
    ~CBitmapCache() { FT_Done_Size(size_); }
    CBitmapCache(const CBitmapCache&) = delete;
    CBitmapCache& operator=(const CBitmapCache&) = delete;

    const BitmapWrap& GetBitmap(wchar_t character);  // empty if it cannot be rendered
    int GetFontHeight() const { return height_; }
    int GetUnderlinePosition() const { return underlinePosition_; }  // distance from the top
    int GetUnderlineThickness() const { return underlineThickness_; }
    int GetBaseLine() const;  // how high common characters reach above the baseline

    // Decreases the uses of each character by one. Deletes characters that had none left.
    void gc();
    size_t GetGlyphCount() const { return glyphs_.size(); }

private:
    BitmapWrap CreateCharBitmap(wchar_t character) const;

    FT_Face face_;
    const std::wstring file_;
    FT_Size size_ = nullptr;
    int height_ = 0;
    int ascender_ = 0;
    int underlinePosition_ = 0;
    int underlineThickness_ = 0;
    std::unordered_map<wchar_t, BitmapWrap> glyphs_;
};

}  // namespace Vendrake
