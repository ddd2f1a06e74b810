#pragma once

#include <array>
#include <map>
#include <string>
#include <vector>

#include "engine/core/PObject.h"
#include "engine/core/Types.h"

namespace Vendrake {

// The sections of a map file.
namespace SubMap {

// How large the cells of the ground are, in map pixels.
constexpr CPOINT SmallTile{128, 64};
constexpr int WaterCell = 128;
constexpr int MiddleTile = 256;
constexpr int BigTile = 512;

enum GroundLayers { GROUND_BIG, GROUND_MIDDLE_A, GROUND_MIDDLE_B, GROUND_SMALL };

// The ground: tiles by number, of which PPathMap knows the pictures. All grids go row by row.
struct PGround {
    bool Init(int width, int height);  // false when there is no such size
    // The one that is drawn so many layers above the lowest.
    GroundLayers LayerAt(int height) const {
        return GroundLayers(layerOrder >> (6 - 2 * height) & 3);
    }

    std::array<std::wstring, 3> waterNames;  // animations
    std::vector<uint8_t> water;  // the animation, from 1 on, in the high four bits; its shore below
    std::vector<VKCOLOR> colours;  // of the light on each corner of the small tiles
    uint8_t layerOrder = 0b11'10'01'00;
    std::array<std::vector<uint16_t>, 4> small;
    std::array<std::vector<uint16_t>, 2> middle;
    std::vector<uint16_t> big;
};

// Water in which one can stand. At the borders it is less deep.
struct WaterAreaInfo {
    uint32_t id = 0;
    uint32_t depth = 0;
    uint32_t edgeWidth = 0;
    std::vector<CRECT> places;
    template <class Archive> void fields(Archive& a) { a(id, depth, edgeWidth, places); }
};

struct ObjInfo {
    uint32_t id = 0;  // of its name
    CRECT rect;       // which it fills
    CPOINT point;     // where it stands
    VKCOLOR colour = 0xFFFFFFFF;
    FPOINT scale{1, 1};
    float rotation = 0;
};

// Objects of one kind, in the layers in which they are drawn.
struct MapObjs {
    static constexpr int LayerCount = 12;

    std::map<uint32_t, std::wstring> names;  // their files, by id
    std::array<std::vector<ObjInfo>, LayerCount> layers;
};

// What tools keep here; the engine has no use for it.
struct TransObjInfo {
    uint32_t id = 0;
    CRECT rect;
    CPOINT point;
    std::array<int32_t, 3> values{};
    template <class Archive> void fields(Archive& a) {
        a(id, rect, point, values[0], values[1], values[2]);
    }
};

// The colours of the light at a time of day, in milliseconds.
struct TimeEffect {
    int32_t time = 0;
    std::array<float, 6> balance{};
    template <class Archive> void fields(Archive& a) {
        a(time, balance[0], balance[1], balance[2], balance[4], balance[5], balance[3]);
    }
};

// A picture that lies over the whole map, from a time of day on.
struct Mask {
    int32_t time = 0;
    std::wstring picture;  // none: that of the mask before
    uint32_t blend = 0;
    uint8_t opacityIn = 0;  // to which it has changed by then
    uint8_t opacityOut = 0;
    template <class Archive> void fields(Archive& a) {
        a(time, picture, blend, opacityIn, opacityOut);
    }
};

struct TriggerInfo {
    uint32_t effect = 0;
    std::array<uint16_t, 2> words{};
    std::array<int32_t, 8> values{};
    template <class Archive> void fields(Archive& a) {
        a(effect, words[0], words[1]);
        for (int32_t& value : values) a(value);
    }
};

struct TriggerObjInfo {
    std::wstring name;
    std::vector<TriggerInfo> infos;
    std::vector<CRECT> areas;
    template <class Archive> void fields(Archive& a) { a(name, infos, areas); }
};

// A picture behind the map, which moves by another measure than the map does.
struct PBackGoundInfo {
    std::wstring name;
    CPOINT anchor;  // it lies there when the middle of the view is there
    FPOINT factor;  // how far it moves for each pixel that the view moves
    CRECT area;     // in which it can be seen
    CPOINT cell;    // the size of one; the pictures tell it better
    CPOINT size;    // columns and rows
    uint8_t repeatX = 0;
    uint8_t repeatY = 0;
    std::vector<uint32_t> cells;  // ids of elements, 0 for none
};

}  // namespace SubMap

// A map as it is stored ("map.rmp"). The engine makes a Map of it and throws it away.
class PMap : public PObject {
public:
    enum MAP_OBJ_TYPE { ELEMENTS, EFFECTS, LINKED_OBJECTS, DISTORTION_OBJECTS };

    // Empties the ground. False when there is no such size.
    bool Init(int width, int height);

    void marshal(XOStream& to) const override;
    void unmarshal(const XIStream& from) override;

    int width = 0;  // in pixels
    int height = 0;
    uint32_t flags = 0;
    SubMap::PGround ground;
    std::vector<SubMap::WaterAreaInfo> waterAreas;
    std::array<SubMap::MapObjs, 4> objects;
    std::vector<SubMap::TransObjInfo> transparentObjects;
    std::vector<SubMap::TimeEffect> timeEffects;
    std::vector<SubMap::Mask> masks;
    std::vector<SubMap::TriggerObjInfo> triggers;
    std::vector<SubMap::PBackGoundInfo> backgrounds;
};

}  // namespace Vendrake
