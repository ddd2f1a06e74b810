#pragma once

#include <map>
#include <memory>
#include <string>

#include "engine/render/CBitmapCache.h"
#include "engine/render/CFontTexPool.h"
#include "engine/render/CTextBlock.h"

namespace Vendrake {

// Manages the texts of battles, such as the names of the fighters. Texts in windows are not drawn
// here. A font type is a font file in one size; the game chooses its number. Main thread only.
class CFontManager {
public:
    explicit CFontManager(Renderer& renderer) : renderer_(renderer), pool_(renderer) {}

    // `file` is relative to CFileUtil::GetRootDir(). Replaces an existing font type of the same
    // number.
    bool AddFontType(int fontType, const std::wstring& file, int pixelSize);

    // Creates a line of text, and returns its number, or 0 if it is empty or cannot be drawn. Its
    // colour changes gradually from `colour` at the top to `gradualColour` at the bottom.
    int NewText(const std::wstring& text, int fontType, VKCOLOR colour, VKCOLOR gradualColour,
                VKCOLOR backgroundColour, bool underline);
    int CreateTextBlock(int fontType, const std::wstring& text) {
        return NewText(text, fontType, 0xFFFFFFFF, 0xFFFFFFFF, 0, false);
    }
    int CreateTextBlock(int fontType, int width);  // without a text, but with room for one
    CTextBlock* GetTextBlock(int text);            // null: no such text
    void ReleaseTextBlock(int text) { texts_.erase(text); }
    bool DrawText(int text, float x, float y, const FRECT* clip = nullptr);

    // These return 0 for an unknown font type.
    int GetCharWidth(wchar_t character, int fontType);
    int GetStringWidth(const std::wstring& text, int fontType);
    int GetFontTypeHeight(int fontType) const;
    int GetFontTypeUnderlinePosition(int fontType) const;  // distance from the top
    int GetFontTypeUnderlineThickness(int fontType) const;

    void gc();       // deletes rarely used characters, and pictures that contain no text
    void Release();  // deletes all texts and font types

    // After GetFontTexturePool()->Release(), a text is invisible until its next SetText().
    CFontTexPool* GetFontTexturePool() { return &pool_; }

    // For CTextBlock: draws a text in white into a line of the pool. Returns the number of the
    // line, or 0 if the text is empty or cannot be drawn.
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
