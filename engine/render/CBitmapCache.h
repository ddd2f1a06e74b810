#pragma once

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_SIZES_H

#include <cstdint>
#include <string>
#include <unordered_map>
#include <vector>

namespace Vendrake {

// A font at one size, whose characters are drawn once, when they are first asked for. The face
// must outlive it.
class CBitmapCache {
public:
    // What a character covers of its cell, row by row. The cell is as high as the font.
    struct BitmapWrap {
        int width = 0;
        std::vector<uint8_t> coverage;
        uint64_t uses = 0;  // one more each time that it is asked for
    };

    CBitmapCache(FT_Face face, int pixelSize, std::wstring file);
    ~CBitmapCache() { FT_Done_Size(size_); }
    CBitmapCache(const CBitmapCache&) = delete;
    CBitmapCache& operator=(const CBitmapCache&) = delete;

    const BitmapWrap& GetBitmap(wchar_t character);  // empty when the font has none
    int GetFontHeight() const { return height_; }
    int GetUnderlinePosition() const { return underlinePosition_; }  // from the top
    int GetUnderlineThickness() const { return underlineThickness_; }
    int GetBaseLine() const;  // how far ordinary characters reach above it

    // Takes one use off each glyph, and forgets those that had none left.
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
