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

// Files that a map uses besides its map file.

// A picture that was cut into pieces (".img"). Piece i of "tree.img" is the picture "tree_i".
struct PImg : PObject {
    void marshal(XOStream& to) const override;
    void unmarshal(const XIStream& from) override;
    void ResetImgObject() { *this = {}; }

    CPOINT origin;
    // The second and the last point are the ends of the line on which the picture stands.
    std::array<CPOINT, 4> basePoints;
    int32_t rows = 0;  // number of rows of pieces
    int32_t columns = 0;
    std::vector<CRECT> pieces;
    int32_t value = 0;  // the engine ignores this, and all fields after `height`
    int32_t width = 0;
    int32_t height = 0;
    std::vector<CPOINT> outline;
    int32_t textureFormat = 4;
    uint32_t fourCharacterCode = 'D' | 'X' << 8 | 'T' << 16 | '5' << 24;

private:
    template <class Archive> void transfer(Archive& a, int32_t version);
};

// How a piece of a plant moves back and forth between two limits. The sign of a speed is its
// direction.
struct Sway {
    enum Type : int32_t { ROTATE = 0, STRETCH = 1, SHIFT = 2 };
    enum Attachment : int32_t { TO_PLACE = 0, TO_MOVED_PLACE = 1, TO_PARENT = 2 };
    enum Flags : uint32_t { ONLY_AT_NIGHT = 1 };

    float swingMin = -1;  // limits in degrees, speed in degrees per second
    float swingMax = 1;
    float swingSpeed = 1;
    int32_t type = ROTATE;
    int32_t stretchAxis = 0;  // 0: moves sideways, otherwise up and down
    int32_t attachment = TO_PLACE;
    uint32_t flags = 0;
    int32_t stretchLimit = 5;  // limit in pixels, speed in pixels per second
    int32_t stretchSpeed = 5;
    FPOINT shiftMin{-2, 0};
    FPOINT shiftMax{2, 0};
    FPOINT shiftSpeed{2, 2};
};

struct PLANTPICINFO {
    std::wstring picture;  // path of a PImg
    uint8_t isMain = 0;    // 1 for the trunk, from which the other pieces hang
    int32_t width = 0;
    int32_t height = 0;
    CPOINT point;  // the engine ignores it
    // The point about which the piece moves: `position` is relative to the middle of the piece,
    // `pivot` to the middle of the trunk.
    CPOINT position;
    CPOINT pivot;
    Sway sway;
};

// A plant or lantern that sways in the wind.
struct PLinkedObject : PObject {
    void marshal(XOStream& to) const override;
    void unmarshal(const XIStream& from) override;

    // The point of the trunk's picture that lies at the top left corner of ObjInfo::rect.
    CPOINT anchor;
    std::array<CPOINT, 4> basePoints;
    CRECT bounds{-500, -500, 500, 500};  // the engine ignores this, `flag` and `values`
    uint8_t flag = 1;
    std::array<float, 2> values{1, 0};
    std::vector<PLANTPICINFO> pieces;
    size_t main = 0;  // index of the trunk: the last piece with isMain, or else 0

private:
    template <class Archive> void transfer(Archive& a, int32_t version);
};

// The direction in which waves move a picture, and whether they run along its width or its height.
enum VKDISTORTIONMESHTYPE : uint32_t {
    DOWN_ALONG_WIDTH = 0,
    BOTH_ALONG_WIDTH = 1,
    RIGHT_ALONG_HEIGHT = 2,
    BOTH_ALONG_HEIGHT = 3
};

// A picture that waves, such as a flag.
struct PDistortionObject : PObject {
    void marshal(XOStream& to) const override;
    void unmarshal(const XIStream& from) override;

    std::wstring picture;       // path of a PImg
    std::wstring nightPicture;  // a picture of the same size, which is loaded but never shown
    uint8_t hasNightPicture = 0;
    uint32_t meshType = DOWN_ALONG_WIDTH;
    float waveNumber = 0.2f;  // radians per 16 pixels
    // The height of the waves (y, in units of 16 pixels) along the picture (x, from 0 at its start
    // to 1 at its end).
    std::vector<FPOINT> curve{{0, 1}, {1, 1}};
    float period = 2;  // seconds

private:
    template <class Archive> void transfer(Archive& a, uint32_t version);
};

enum TILE_SIZE_TYPE : int { TILE_SMALL = 0, TILE_MIDDLE = 1, TILE_BIG = 2 };

// The sets of tiles, which all maps share.
class PPathMap {
public:
    bool Load();  // false when the table of the tiles cannot be read
    void Insert(TILE_SIZE_TYPE size, int key, const std::wstring& set);
    bool IsChanged() const { return isChanged_; }  // whether Insert() has added or changed a set

    // These return the path of a tile's picture, or an empty text when the tile's set is unknown.
    // `size` must be TILE_MIDDLE or TILE_BIG.
    std::wstring GetTileFileName(uint16_t smallTile) const;
    std::wstring GetTileFileName(uint16_t biggerTile, TILE_SIZE_TYPE size) const;

private:
    std::array<std::map<int, std::wstring>, 3> sets_;  // by the size of the tiles
    bool isChanged_ = false;
};

// Tells where sprites can walk. Each byte stands for 16 x 16 logic units, in the form that
// astar::AMap expects.
struct Maze {
    static constexpr int CellSize = 16;

    bool Load(const XBuffer& file);  // on failure, the maze stays as it was
    void reset(int newWidth, int newHeight);
    void SetPathFinderMaze(astar::AFinder& finder) const;  // call it again after Load() and reset()

    int width = 0;
    int height = 0;
    std::vector<uint8_t> cells;
};

// The sound of steps on the ground: a byte for each cell of 64 x 64 map pixels.
struct PStepSoundMap : PObject {
    static constexpr int CellSize = 64;

    void marshal(XOStream& to) const override;
    void unmarshal(const XIStream& from) override;
    bool Init(int newWidth, int newHeight);  // sets all cells to 0; false for an invalid size
    PStepSoundMap Clone() const { return *this; }
    uint8_t GetData(const CPOINT& place) const;  // 0 outside of the map

    int width = 0;
    int height = 0;
    std::vector<uint8_t> cells;
};

}  // namespace Vendrake
