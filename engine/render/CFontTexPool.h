#pragma once

#include <cstdint>
#include <map>
#include <vector>

#include "engine/render/Renderer.h"

namespace Vendrake {

// A part of a line of text.
struct CFontTextureInfo {
    int picture;
    int side;  // width and height of the picture; the part uses the whole width
    int top;   // vertical position of the part in the picture
};

// A line of text in the CFontTexPool. It consists of parts side by side, which may be in different
// pictures.
class CFontTexture {
public:
    int GetTextWidth() const { return width_; }
    int GetTextHeight() const { return height_; }
    int GetTextureHeight() const;  // the text's height, rounded up to a multiple of 16
    int GetTextureLevel() const;   // size of its pictures, from 0 (32 pixels) to 3 (256 pixels)
    const std::vector<CFontTextureInfo>& GetPieces() const { return pieces_; }

    // Sets all pixels of the line: GetTextHeight() rows of GetTextWidth() pixels.
    void SetPictureData(Renderer& renderer, const std::vector<uint32_t>& pixels);

private:
    friend class CFontTexPool;

    int width_ = 0;
    int height_ = 0;
    std::vector<CFontTextureInfo> pieces_;
};

// Stores lines of text in a few shared pictures. The pictures are square and have one of four
// sizes. Each is divided into bands that are 16 pixels high; a line uses as many bands as it needs.
class CFontTexPool {
public:
    explicit CFontTexPool(Renderer& renderer) : renderer_(renderer) {}
    ~CFontTexPool() { Release(); }

    // Reserves room for a line, and returns the number of the line. Returns 0 when the line is
    // empty or higher than 256 pixels, or when no picture can be created.
    int Request(int height, int width);
    CFontTexture* GetFontTexture(int line);  // null: no such line
    void Release(int line);
    void Release();  // deletes all lines and pictures
    void gc();       // deletes the pictures that contain no line

private:
    struct TextureRes {
        int picture;
        int side;
        uint32_t used;  // a bit for each band
    };

    bool addPiece(CFontTexture& line, int side, int bands);
    void giveBack(const CFontTexture& line);

    Renderer& renderer_;
    std::vector<TextureRes> pictures_;
    std::map<int, CFontTexture> lines_;
    int lastLine_ = 0;
};

}  // namespace Vendrake
