#pragma once

#include <cstdint>
#include <map>
#include <vector>

#include "engine/render/Renderer.h"

namespace Vendrake {

// A piece of a line of text.
struct CFontTextureInfo {
    int picture;
    int side;  // of the picture, and the width of the piece
    int top;   // of the line in it
};

// One line of text in the pool: pieces side by side, each in another picture.
class CFontTexture {
public:
    int GetTextWidth() const { return width_; }
    int GetTextHeight() const { return height_; }
    int GetTextureHeight() const;  // of its bands
    int GetTextureLevel() const;   // the size of its pictures, 0 for the smallest
    const std::vector<CFontTextureInfo>& GetPieces() const { return pieces_; }

    // Pixels of the whole line, whose width and height they must have.
    void SetPictureData(Renderer& renderer, const std::vector<uint32_t>& pixels);

private:
    friend class CFontTexPool;

    int width_ = 0;
    int height_ = 0;
    std::vector<CFontTextureInfo> pieces_;
};

// Keeps lines of text in few pictures. These are square, of four sizes, and each is cut into bands
// of 16 pixels' height, of which a line takes as many as it needs.
class CFontTexPool {
public:
    explicit CFontTexPool(Renderer& renderer) : renderer_(renderer) {}
    ~CFontTexPool() { Release(); }

    // A place for a line, by number; 0 when it is higher than 256 pixels or there is no picture.
    int Request(int height, int width);
    CFontTexture* GetFontTexture(int line);  // null when there is none
    void Release(int line);
    void Release();  // every line, and the pictures
    void gc();       // frees the pictures that hold no line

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
