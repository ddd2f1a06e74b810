#pragma once

#include <map>
#include <memory>
#include <string>

#include "engine/render/CBitmapCache.h"
#include "engine/render/CFontTexPool.h"
#include "engine/render/CTextBlock.h"

namespace Vendrake {

// The texts of the world, such as names and counters; those of the windows are not among them. A
// font type is a font file at one size, under a number that the game chooses. Main thread only.
class CFontManager {
public:
    explicit CFontManager(Renderer& renderer) : renderer_(renderer), pool_(renderer) {}

    // The file lies below the resource root. Replaces the font type if there is one.
    bool AddFontType(int fontType, const std::wstring& file, int pixelSize);

    // A line of text, by number; 0 when the font type shows nothing of it. The colour runs from the
    // first one at the top to the gradual one.
    int NewText(const std::wstring& text, int fontType, VKCOLOR colour, VKCOLOR gradualColour,
                VKCOLOR backgroundColour, bool underline);
    int CreateTextBlock(int fontType, const std::wstring& text) {
        return NewText(text, fontType, 0xFFFFFFFF, 0xFFFFFFFF, 0, false);
    }
    int CreateTextBlock(int fontType, int width);  // without a text, but with room for one
    CTextBlock* GetTextBlock(int text);            // null when there is none
    void ReleaseTextBlock(int text) { texts_.erase(text); }
    bool DrawText(int text, float x, float y, const FRECT* clip = nullptr);

    // 0 for a font type that there is not.
    int GetCharWidth(wchar_t character, int fontType);
    int GetStringWidth(const std::wstring& text, int fontType);
    int GetFontTypeHeight(int fontType) const;
    int GetFontTypeUnderlinePosition(int fontType) const;  // from the top
    int GetFontTypeUnderlineThickness(int fontType) const;

    void gc();       // frees the glyphs that are seldom used, and the pictures that hold no line
    void Release();  // every text and font type

    // After its Release() no text is seen until it is set again.
    CFontTexPool* GetFontTexturePool() { return &pool_; }

    // Draws a text into the pool, in white, for CTextBlock. 0 when there is nothing to draw.
    int FillBitmap(const std::wstring& text, int fontType, bool underline);

private:
    struct CloseLibrary {
        void operator()(FT_Library library) const { FT_Done_FreeType(library); }
    };
    struct CloseFace {
        void operator()(FT_Face face) const { FT_Done_Face(face); }
    };

    int add(std::unique_ptr<CTextBlock> block);
    FT_Face openFace(const std::wstring& file);
    CBitmapCache* findFont(int fontType) const;

    Renderer& renderer_;
    CFontTexPool pool_;
    std::unique_ptr<FT_LibraryRec_, CloseLibrary> library_;
    std::map<std::wstring, std::unique_ptr<FT_FaceRec_, CloseFace>> faces_;  // by file
    std::map<int, std::unique_ptr<CBitmapCache>> fonts_;                     // by font type
    std::map<int, std::unique_ptr<CTextBlock>> texts_;
    int lastText_ = 0;
};

}  // namespace Vendrake
