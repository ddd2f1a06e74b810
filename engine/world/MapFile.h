#pragma once

#include <array>
#include <map>
#include <stdexcept>
#include <string>
#include <vector>

#include "engine/core/PObject.h"
#include "engine/world/MapSections.h"

namespace Vendrake {

// The ground and the objects of a map file.
namespace SubMap {

// The sizes of the cells of the ground, in map pixels.
constexpr CPOINT SmallTile{128, 64};
constexpr int WaterCell = 128;
constexpr int MiddleTile = 256;
constexpr int BigTile = 512;

enum GroundLayers { GROUND_BIG, GROUND_MIDDLE_A, GROUND_MIDDLE_B, GROUND_SMALL };

// The ground. Its tiles are stored as numbers; PPathMap knows their pictures. All grids are stored
// row by row.
struct PGround {
    static constexpr uint16_t BIGGER_TILE_NULL = 0;

    bool Init(int width, int height);  // false for an invalid size
    // The layer that is drawn at this height, from 0 for the lowest to 3.
    GroundLayers LayerAt(int height) const {
        return GroundLayers(layerOrder >> (6 - 2 * height) & 3);
    }

    // GetSmlTileSize() returns the size of one layer in bytes, the others a number of entries.
    size_t GetSmlTileSize() const { return small[0].size() * sizeof(uint16_t); }
    size_t GetMidTileCount() const { return middle[0].size(); }
    size_t GetBigTileCount() const { return big.size(); }
    size_t GetColorCount() const { return colours.size(); }
    size_t GetWaterCount() const { return water.size(); }
    // The Get...Pos functions return the index of the cell in column x and row y of its grid, or -1
    // outside of the map.
    int GetSmlTilePos(int x, int y) const { return PosOf(x, y, SmallTile); }
    int GetMidTilePos(int x, int y) const { return PosOf(x, y, {MiddleTile, MiddleTile}); }
    int GetBigTilePos(int x, int y) const { return PosOf(x, y, {BigTile, BigTile}); }
    bool IsPointInMapForSmlTiles(int x, int y) const { return GetSmlTilePos(x, y) >= 0; }
    bool IsPointInMapForMidTiles(int x, int y) const { return GetMidTilePos(x, y) >= 0; }
    bool IsPointInMapForBigTiles(int x, int y) const { return GetBigTilePos(x, y) >= 0; }

    std::array<std::wstring, 3> waterNames;  // names of animations
    // The high four bits of a cell are the animation, from 1 on, or 0 for no water. The low four
    // bits are the shape of the shore.
    std::vector<uint8_t> water;
    std::vector<VKCOLOR> colours;  // of the light, for each corner of the small tiles
    uint8_t layerOrder = 0b11'10'01'00;
    std::array<std::vector<uint16_t>, 4> small;
    std::array<std::vector<uint16_t>, 2> middle;
    std::vector<uint16_t> big;

private:
    int PosOf(int x, int y, const CPOINT& cell) const;

    CPOINT size_;
};

struct ObjInfo {
    uint32_t id = 0;  // key of its file in MapObjs::names
    CRECT rect;       // its area on the map
    CPOINT point;     // location of an effect; the engine ignores it for other objects
    VKCOLOR colour = 0xFFFFFFFF;
    FPOINT scale{1, 1};
    float rotation = 0;
    // True: an editor has deleted the object, and can bring it back. marshal() leaves it out.
    bool isDeleted = false;
};

struct GetObjFileNameException : std::out_of_range {
    GetObjFileNameException() : out_of_range("no such object on the map") {}
};

// Objects of one kind, in the layers in which they are drawn.
struct MapObjs {
    static constexpr int LayerCount = 12;

    // Returns the index of the new object in its layer, or -1 for an invalid layer.
    int AddObj(int layer, uint32_t id, const CRECT& rect, const CPOINT& point, VKCOLOR colour);
    ObjInfo* GetObj(int layer, int index);  // null when there is none
    int GetLiveCount(int layer) const;      // number of objects that are not deleted
    // Returns the name of the file with this id. Throws GetObjFileNameException when there is none.
    const std::wstring& GetObjFileName(uint32_t id) const;
    // Returns the name of an object's file. Throws GetObjFileNameException for an unknown file, and
    // for an `index` that is not below GetLiveCount().
    const std::wstring& GetObjFileName(int layer, int index) const;

    std::map<uint32_t, std::wstring> names;  // file names by id
    std::array<std::vector<ObjInfo>, LayerCount> layers;
};

}  // namespace SubMap

// The contents of a map file ("map.rmp"). The engine builds a Map from it and then discards it.
class PMap : public PObject {
public:
    enum MAP_OBJ_TYPE : int { ELEMENTS, EFFECTS, LINKED_OBJECTS, DISTORTION_OBJECTS };

    // Sets the size and resets the cells of the ground. Returns false for an invalid size.
    bool Init(int width, int height);

    void marshal(XOStream& to) const override;
    void unmarshal(const XIStream& from) override;

    // For editors. For a place, layer or index that does not exist, the Get functions return 0 or
    // an empty text, and the others return false.
    std::wstring GetWaterName(int index) const;
    uint16_t GetSmlTileData(int layer, int x, int y) const;
    uint16_t GetMidTileData(int layer, int x, int y) const;
    uint16_t GetBigTileData(int x, int y) const;
    bool SetSmlTileData(int layer, int x, int y, uint16_t tile);
    bool SetMidTileData(int layer, int x, int y, uint16_t tile);
    bool SetBigTileData(int x, int y, uint16_t tile);
    bool DeleteObj(MAP_OBJ_TYPE kind, int layer, int index) {
        return Mark(kind, layer, index, true);
    }
    bool ReAddObj(MAP_OBJ_TYPE kind, int layer, int index) {
        return Mark(kind, layer, index, false);
    }
    bool DestoryLastObj(MAP_OBJ_TYPE kind, int layer);

    int width = 0;  // in pixels
    int height = 0;
    uint32_t flags = 0;
    SubMap::PGround ground;
    SubMap::PWaterArea waterAreas;
    std::array<SubMap::MapObjs, 4> objects;
    SubMap::PTransObjs transparentObjects;
    SubMap::PTimeEffect timeEffects;
    SubMap::PMask masks;
    SubMap::PTriggerObjs triggers;
    SubMap::PBackGround backgrounds;

private:
    bool Mark(MAP_OBJ_TYPE kind, int layer, int index, bool isDeleted);
};

}  // namespace Vendrake
