/*
 * Turns strings into numbered texts that can be drawn by number. NewText() sets up a CTextBlock,
 * whose SetText() calls back into FillBitmap(); this reserves a line in the pool, puts the glyphs
 * together in memory and copies them into the pool's pictures. Font types of the same file share
 * one face, which is opened at first use. Text blocks refer to fonts and lines by number, and give
 * their line back to the pool when they are destroyed.
 */
#include "engine/render/CFontManager.h"

#include <algorithm>
#include <stdexcept>

#include "platform/Flaws.h"
#include "util/CFileUtil.h"

namespace Vendrake {
namespace {

constexpr wchar_t NeverUnderlined = L'@';

// An image of a line of text. All pixels are white, and differ only in their alpha.
class Line {
public:
    Line(int width, int height) : pixels(size_t(width) * height), width_(width) {}

    // The glyph must come from the font that gave the line its height, and must fit between `left`
    // and the right edge. In a glyph 10 pixels wide, index 23 is column 3 of row 2. An empty glyph
    // has no coverage, so there is no division by its zero width.
    void draw(const CBitmapCache::BitmapWrap& glyph, int left) {
        for (size_t i = 0; i < glyph.coverage.size(); ++i)
            pixels[i / glyph.width * width_ + left + i % glyph.width] = white(glyph.coverage[i]);
    }
    void underline(const CBitmapCache& font, int left, int width) {
        // Rows below the image are left out: with position 15, thickness 2 and height 16, only row
        // 15 is filled.
        const int bottom = std::min(font.GetUnderlinePosition() + font.GetUnderlineThickness(),
                                    font.GetFontHeight());
        for (int y = std::max(0, font.GetUnderlinePosition()); y < bottom; ++y)
            std::fill_n(pixels.begin() + y * width_ + left, width, white(255));
    }

    std::vector<uint32_t> pixels;

private:
    static uint32_t white(uint32_t alpha) { return alpha << 24 | 0xFFFFFF; }

    int width_;
};

}  // namespace

FT_Face CFontManager::openFace(const std::wstring& file) {
    const auto known = faces_.find(file);
    if (known != faces_.end()) return known->second.get();

    FT_Library library = nullptr;
    // Also starts the library again after Release().
    if (!library_ && FT_Init_FreeType(&library) == 0) library_.reset(library);
    const std::string path =
        CFileUtil::MakePath(CFileUtil::GetRootDir().c_str(), ws2s(file).c_str());
    FT_Face face = nullptr;
    if (FT_New_Face(library_.get(), path.c_str(), 0, &face) != 0) return nullptr;
    // Only a face that could be opened is stored, so a later call tries a failed file again.
    faces_[file].reset(face);
    return face;
}

bool CFontManager::AddFontType(int fontType, const std::wstring& file, int pixelSize) try {
    FT_Face face = openFace(file);
    // The new font is complete before it is assigned. If its constructor throws, an existing font
    // type of this number remains.
    if (face)
        fonts_[fontType] = std::make_unique<CBitmapCache>(face, pixelSize, file);
    else
        platform::reportFlaw("there is no font " + ws2s(file));
    return face;
} catch (const std::invalid_argument&) {
    return false;
}

CBitmapCache* CFontManager::findFont(int fontType) const {
    const auto found = fonts_.find(fontType);
    return found == fonts_.end() ? nullptr : found->second.get();
}

// Measuring renders a character that is not yet known, and counts as a use for gc().
int CFontManager::GetCharWidth(wchar_t character, int fontType) {
    CBitmapCache* font = findFont(fontType);
    return font ? font->GetBitmap(character).width : 0;
}

int CFontManager::GetStringWidth(const std::wstring& text, int fontType) {
    int width = 0;
    for (wchar_t character : text) width += GetCharWidth(character, fontType);
    return width;
}

int CFontManager::GetFontTypeHeight(int fontType) const {
    const CBitmapCache* font = findFont(fontType);
    return font ? font->GetFontHeight() : 0;
}

int CFontManager::GetFontTypeUnderlinePosition(int fontType) const {
    const CBitmapCache* font = findFont(fontType);
    return font ? font->GetUnderlinePosition() : 0;
}

int CFontManager::GetFontTypeUnderlineThickness(int fontType) const {
    const CBitmapCache* font = findFont(fontType);
    return font ? font->GetUnderlineThickness() : 0;
}

void CFontManager::gc() {
    for (const auto& [type, font] : fonts_) font->gc();
    pool_.gc();
}

// The order matters. Text blocks return their lines to the pool, fonts release size objects that
// belong to the faces, and the faces need the library.
void CFontManager::Release() {
    texts_.clear();
    fonts_.clear();
    faces_.clear();
    library_.reset();
    pool_.Release();
}

int CFontManager::FillBitmap(const std::wstring& text, int fontType, bool underline) {
    const int width = GetStringWidth(text, fontType);
    const int made = pool_.Request(GetFontTypeHeight(fontType), width);
    // This also covers an unknown font type: its height is 0, for which the pool reserves nothing.
    // So findFont() cannot return null below.
    if (made == 0) return 0;

    CBitmapCache& font = *findFont(fontType);
    Line line(width, font.GetFontHeight());
    int left = 0;
    for (wchar_t character : text) {
        const CBitmapCache::BitmapWrap& glyph = font.GetBitmap(character);
        line.draw(glyph, left);
        // A character without underline leaves a gap as wide as itself.
        if (underline && character != NeverUnderlined) line.underline(font, left, glyph.width);
        left += glyph.width;
    }
    pool_.GetFontTexture(made)->SetPictureData(renderer_, line.pixels);
    return made;
}

int CFontManager::NewText(const std::wstring& text, int fontType, VKCOLOR colour,
                          VKCOLOR gradualColour, VKCOLOR backgroundColour, bool underline) {
    // The underline is part of the rendered pixels, so it is set before SetText(). If that fails,
    // the block is destroyed here and gets no number.
    auto block = std::make_unique<CTextBlock>(*this, fontType);
    block->SetFontColor(colour, gradualColour);
    block->SetBkColor(backgroundColour);
    block->SetUnderline(underline);
    return block->SetText(text) ? add(std::move(block)) : 0;
}

int CFontManager::CreateTextBlock(int fontType, int width) {
    const int line = pool_.Request(GetFontTypeHeight(fontType), width);
    if (line == 0) return 0;
    auto block = std::make_unique<CTextBlock>(*this, fontType);
    // From here on the block owns the line, and its destructor releases it.
    block->InsertOneLineTexture(line);
    return add(std::move(block));
}

// Numbers begin at 1, because 0 means no text. They are not used again, even after Release(), so
// an old number cannot refer to a newer text.
int CFontManager::add(std::unique_ptr<CTextBlock> block) {
    texts_[++lastText_] = std::move(block);
    return lastText_;
}

CTextBlock* CFontManager::GetTextBlock(int text) {
    const auto found = texts_.find(text);
    return found == texts_.end() ? nullptr : found->second.get();
}

// The result tells whether the text exists, not whether any of it was visible.
bool CFontManager::DrawText(int text, float x, float y, const FRECT* clip) {
    const CTextBlock* block = GetTextBlock(text);
    if (block) block->Render(renderer_, x, y, clip);
    return block;
}

}  // namespace Vendrake
