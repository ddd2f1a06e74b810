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

// How large the cells of the ground are, in map pixels.
constexpr CPOINT SmallTile{128, 64};
constexpr int WaterCell = 128;
constexpr int MiddleTile = 256;
constexpr int BigTile = 512;

enum GroundLayers { GROUND_BIG, GROUND_MIDDLE_A, GROUND_MIDDLE_B, GROUND_SMALL };

// The ground: tiles by number, of which PPathMap knows the pictures. All grids go row by row.
struct PGround {
    static constexpr uint16_t BIGGER_TILE_NULL = 0;

    bool Init(int width, int height);  // false when there is no such size
    // The one that is drawn so many layers above the lowest.
    GroundLayers LayerAt(int height) const {
        return GroundLayers(layerOrder >> (6 - 2 * height) & 3);
    }

    size_t GetSmlTileSize() const { return small[0].size() * sizeof(uint16_t); }  // of one layer
    size_t GetMidTileCount() const { return middle[0].size(); }
    size_t GetBigTileCount() const { return big.size(); }
    size_t GetColorCount() const { return colours.size(); }
    size_t GetWaterCount() const { return water.size(); }
    // Where the cell of a column and a row lies in its grid; -1 outside.
    int GetSmlTilePos(int x, int y) const { return PosOf(x, y, SmallTile); }
    int GetMidTilePos(int x, int y) const { return PosOf(x, y, {MiddleTile, MiddleTile}); }
    int GetBigTilePos(int x, int y) const { return PosOf(x, y, {BigTile, BigTile}); }
    bool IsPointInMapForSmlTiles(int x, int y) const { return GetSmlTilePos(x, y) >= 0; }
    bool IsPointInMapForMidTiles(int x, int y) const { return GetMidTilePos(x, y) >= 0; }
    bool IsPointInMapForBigTiles(int x, int y) const { return GetBigTilePos(x, y) >= 0; }

    std::array<std::wstring, 3> waterNames;  // animations
    std::vector<uint8_t> water;  // the animation, from 1 on, in the high four bits; its shore below
    std::vector<VKCOLOR> colours;  // of the light on each corner of the small tiles
    uint8_t layerOrder = 0b11'10'01'00;
    std::array<std::vector<uint16_t>, 4> small;
    std::array<std::vector<uint16_t>, 2> middle;
    std::vector<uint16_t> big;

private:
    int PosOf(int x, int y, const CPOINT& cell) const;

    CPOINT size_;
};

struct ObjInfo {
    uint32_t id = 0;  // of its name
    CRECT rect;       // which it fills
    CPOINT point;     // where it stands
    VKCOLOR colour = 0xFFFFFFFF;
    FPOINT scale{1, 1};
    float rotation = 0;
    bool isDeleted = false;  // by an editor, which may take that back; it is not written
};

struct GetObjFileNameException : std::out_of_range {
    GetObjFileNameException() : out_of_range("no such object on the map") {}
};

// Objects of one kind, in the layers in which they are drawn.
struct MapObjs {
    static constexpr int LayerCount = 12;

    // Where it lies in its layer; -1 when there is no such layer.
    int AddObj(int layer, uint32_t id, const CRECT& rect, const CPOINT& point, VKCOLOR colour);
    ObjInfo* GetObj(int layer, int index);  // null when there is none
    int GetLiveCount(int layer) const;      // of those that are not deleted
    // These throw GetObjFileNameException when there is none.
    const std::wstring& GetObjFileName(uint32_t id) const;
    const std::wstring& GetObjFileName(int layer, int index) const;  // below the live count

    std::map<uint32_t, std::wstring> names;  // their files, by id
    std::array<std::vector<ObjInfo>, LayerCount> layers;
};

}  // namespace SubMap

// A map as it is stored ("map.rmp"). The engine makes a Map of it and throws it away.
class PMap : public PObject {
public:
    enum MAP_OBJ_TYPE : int { ELEMENTS, EFFECTS, LINKED_OBJECTS, DISTORTION_OBJECTS };

    // Empties the ground. False when there is no such size.
    bool Init(int width, int height);

    void marshal(XOStream& to) const override;
    void unmarshal(const XIStream& from) override;

    // For editors. What lies outside of the map is empty, and cannot be changed: that answers
    // false.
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
