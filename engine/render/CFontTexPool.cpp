#include "engine/render/CFontTexPool.h"

#include <algorithm>

namespace Vendrake {
namespace {

constexpr int RENDER_TEX_SIZE[] = {32, 64, 128, 256};
constexpr int LargestSide = 256;
constexpr int BandHeight = 16;

constexpr int divideUp(int number, int by) {
    return (number + by - 1) / by;
}

// Returns the side of the smallest picture that is wider than the line and high enough. If there is
// none, returns the largest side; a longer line is then divided into several parts.
int CalcFontSize(int width, int height) {
    for (int side : RENDER_TEX_SIZE)
        if (width < side && height <= side) return side;
    return LargestSide;
}

constexpr uint32_t bandMask(int first, int count) {
    return ((1u << count) - 1) << first;
}

}  // namespace

int CFontTexture::GetTextureHeight() const {
    return divideUp(height_, BandHeight) * BandHeight;
}

int CFontTexture::GetTextureLevel() const {
    int level = 0;
    while (RENDER_TEX_SIZE[level] < CalcFontSize(width_, height_)) ++level;
    return level;
}

// Writes the text, and transparent pixels beside and below it. Without them, remains of an older
// text could be seen at the edges of the new one.
void CFontTexture::SetPictureData(Renderer& renderer, const std::vector<uint32_t>& pixels) {
    const int rows = GetTextureHeight();
    std::vector<uint32_t> part;
    int left = 0;
    for (const CFontTextureInfo& piece : pieces_) {
        const int width = std::min(piece.side, width_ - left);
        part.assign(size_t(piece.side) * rows, 0);
        for (int y = 0; y < height_; ++y)
            std::copy_n(pixels.begin() + y * width_ + left, width, part.begin() + y * piece.side);
        const CRECT area{0, piece.top, piece.side, piece.top + rows};
        renderer.SetPictureData(piece.picture, part.data(), int(part.size() * sizeof part[0]),
                                &area);
        left += piece.side;
    }
}

int CFontTexPool::Request(int height, int width) {
    if (height < 1 || height > LargestSide || width < 1) return 0;
    const int side = CalcFontSize(width, height);
    CFontTexture line;
    line.width_ = width;
    line.height_ = height;
    for (int left = 0; left < width; left += side) {
        if (addPiece(line, side, divideUp(height, BandHeight))) continue;
        giveBack(line);
        return 0;
    }
    lines_[++lastLine_] = std::move(line);
    return lastLine_;
}

// Reserves adjacent bands in the oldest picture of this size that has room for them, or else in a
// new picture.
bool CFontTexPool::addPiece(CFontTexture& line, int side, int bands) {
    const auto take = [&](TextureRes& picture) {
        for (int first = 0; first + bands <= side / BandHeight; ++first) {
            if (picture.used & bandMask(first, bands)) continue;
            picture.used |= bandMask(first, bands);
            line.pieces_.push_back({picture.picture, side, first * BandHeight});
            return true;
        }
        return false;
    };
    for (TextureRes& picture : pictures_)
        if (picture.side == side && take(picture)) return true;
    const int picture = renderer_.NewPicture(side, side);
    if (picture == 0) return false;
    pictures_.push_back({picture, side, 0});
    return take(pictures_.back());
}

CFontTexture* CFontTexPool::GetFontTexture(int line) {
    const auto found = lines_.find(line);
    return found == lines_.end() ? nullptr : &found->second;
}

void CFontTexPool::giveBack(const CFontTexture& line) {
    const int bands = divideUp(line.height_, BandHeight);
    for (const CFontTextureInfo& piece : line.pieces_)
        for (TextureRes& picture : pictures_)
            if (picture.picture == piece.picture)
                picture.used &= ~bandMask(piece.top / BandHeight, bands);
}

void CFontTexPool::Release(int line) {
    const auto found = lines_.find(line);
    if (found == lines_.end()) return;
    giveBack(found->second);
    lines_.erase(found);
}

void CFontTexPool::Release() {
    lines_.clear();
    for (TextureRes& picture : pictures_) picture.used = 0;
    gc();
}

void CFontTexPool::gc() {
    const auto isEmpty = [](const TextureRes& picture) { return picture.used == 0; };
    for (const TextureRes& picture : pictures_)
        if (isEmpty(picture)) renderer_.FreePicture(picture.picture);
    pictures_.erase(std::remove_if(pictures_.begin(), pictures_.end(), isEmpty), pictures_.end());
}

}  // namespace Vendrake
