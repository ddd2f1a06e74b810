#pragma once

#include <array>
#include <map>
#include <string>
#include <vector>

#include "engine/core/PObject.h"
#include "engine/core/Types.h"

namespace astar {
class AFinder;
}

namespace Vendrake {

// The files that a map names.

// A picture that was cut into pieces (".img"). Piece i of "tree.img" is the picture "tree_i".
struct PImg : PObject {
    void marshal(XOStream& to) const override;
    void unmarshal(const XIStream& from) override;
    void ResetImgObject() { *this = {}; }

    CPOINT origin;
    std::array<CPOINT, 4> basePoints;  // the second and the last are the ends of its foot
    int32_t rows = 0;                  // of the pieces
    int32_t columns = 0;
    std::vector<CRECT> pieces;
    int32_t value = 0;  // of no use to the engine, as what follows the size
    int32_t width = 0;
    int32_t height = 0;
    std::vector<CPOINT> outline;
    int32_t textureFormat = 4;
    uint32_t fourCharacterCode = 'D' | 'X' << 8 | 'T' << 16 | '5' << 24;

private:
    template <class Archive> void transfer(Archive& a, int32_t version);
};

// How a piece of a plant moves: between limits, and back. The sign of a speed is its direction.
struct Sway {
    enum Type : int32_t { ROTATE = 0, STRETCH = 1, SHIFT = 2 };
    enum Attachment : int32_t { TO_PLACE = 0, TO_MOVED_PLACE = 1, TO_PARENT = 2 };
    enum Flags : uint32_t { ONLY_AT_NIGHT = 1 };

    float swingMin = -1;  // degrees, and degrees in a second
    float swingMax = 1;
    float swingSpeed = 1;
    int32_t type = ROTATE;
    int32_t stretchAxis = 0;  // not 0: up and down
    int32_t attachment = TO_PLACE;
    uint32_t flags = 0;
    int32_t stretchLimit = 5;  // pixels, and pixels in a second
    int32_t stretchSpeed = 5;
    FPOINT shiftMin{-2, 0};
    FPOINT shiftMax{2, 0};
    FPOINT shiftSpeed{2, 2};
};

struct PLANTPICINFO {
    std::wstring picture;  // a PImg
    uint8_t isMain = 0;    // the trunk, from which the others hang
    int32_t width = 0;
    int32_t height = 0;
    CPOINT point;  // of no use to the engine
    CPOINT position;
    CPOINT pivot;  // of a piece that hangs, from the position of the trunk
    Sway sway;
};

// A plant or lantern that sways in the wind.
struct PLinkedObject : PObject {
    void marshal(XOStream& to) const override;
    void unmarshal(const XIStream& from) override;

    CPOINT anchor;  // stands where the map says
    std::array<CPOINT, 4> basePoints;
    CRECT bounds{-500, -500, 500, 500};  // of no use to the engine, as what follows
    uint8_t flag = 1;
    std::array<float, 2> values{1, 0};
    std::vector<PLANTPICINFO> pieces;
    size_t main = 0;  // the last one that is marked so

private:
    template <class Archive> void transfer(Archive& a, int32_t version);
};

// Which way waves move a picture, and whether they run along its width or its height.
enum VKDISTORTIONMESHTYPE : uint32_t {
    DOWN_ALONG_WIDTH = 0,
    BOTH_ALONG_WIDTH = 1,
    RIGHT_ALONG_HEIGHT = 2,
    BOTH_ALONG_HEIGHT = 3
};

// A picture through which waves go, such as a flag.
struct PDistortionObject : PObject {
    void marshal(XOStream& to) const override;
    void unmarshal(const XIStream& from) override;

    std::wstring picture;       // a PImg
    std::wstring nightPicture;  // another of its size, which is loaded but never shown
    uint8_t hasNightPicture = 0;
    uint32_t meshType = DOWN_ALONG_WIDTH;
    float waveNumber = 0.2f;  // radians for 16 pixels
    // How high the waves are, in 16 pixels, from the start of the picture to its end at 1.
    std::vector<FPOINT> curve{{0, 1}, {1, 1}};
    float period = 2;  // seconds

private:
    template <class Archive> void transfer(Archive& a, uint32_t version);
};

enum TILE_SIZE_TYPE : int { TILE_SMALL = 0, TILE_MIDDLE = 1, TILE_BIG = 2 };

// Which tiles there are, for all maps.
class PPathMap {
public:
    bool Load();  // false when there is no table
    void Insert(TILE_SIZE_TYPE size, int key, const std::wstring& set);
    bool IsChanged() const { return isChanged_; }  // by that

    // The picture of a tile; empty when its set is not known.
    std::wstring GetTileFileName(uint16_t smallTile) const;
    std::wstring GetTileFileName(uint16_t biggerTile, TILE_SIZE_TYPE size) const;

private:
    std::array<std::map<int, std::wstring>, 3> sets_;  // by size
    bool isChanged_ = false;
};

// Where one can walk: a byte for each 16 x 16 units of the game's logic, as astar::AMap takes it.
struct Maze {
    static constexpr int CellSize = 16;

    bool Load(const XBuffer& file);  // when it fails, it stays as it was
    void reset(int newWidth, int newHeight);
    void SetPathFinderMaze(astar::AFinder& finder) const;  // anew after each of those two

    int width = 0;
    int height = 0;
    std::vector<uint8_t> cells;
};

// How steps sound: a byte for each 64 x 64 map pixels.
struct PStepSoundMap : PObject {
    static constexpr int CellSize = 64;

    void marshal(XOStream& to) const override;
    void unmarshal(const XIStream& from) override;
    bool Init(int newWidth, int newHeight);  // all cells are 0; false when there is no such size
    PStepSoundMap Clone() const { return *this; }
    uint8_t GetData(const CPOINT& place) const;  // 0 outside

    int width = 0;
    int height = 0;
    std::vector<uint8_t> cells;
};

}  // namespace Vendrake
