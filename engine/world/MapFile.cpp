#include "engine/world/MapFile.h"

#include <algorithm>
#include <cwctype>

#include "engine/core/Shapes.h"

namespace Vendrake {
namespace {

using namespace SubMap;

constexpr char Magic[] = {'R', 'M', 'A', 'P'};
constexpr uint32_t Version = 50;

// What the records of a kind do without.
enum Lacks : unsigned { NO_POINT = 1, NO_SCALE = 2, NO_ROTATION = 4 };
constexpr unsigned LacksOfKind[] = {NO_POINT | NO_SCALE | NO_ROTATION, 0, NO_SCALE | NO_ROTATION,
                                    0};

int cellsIn(int length, int cell) {
    return (length + cell - 1) / cell;
}

// Cells stand in a file without their count.
template <class T> void cells(const XIStream& from, std::vector<T>& all, uint64_t count) {
    if (count > from.left() / sizeof(T)) throw XMarshal::Exception("more cells than bytes");
    all.resize(count);
    from.pop_byte(all.data(), count * sizeof(T));
}
template <class T> void cells(XOStream& to, const std::vector<T>& all, uint64_t count) {
    if (count != all.size()) throw XMarshal::Exception("a grid of another size");
    to.push_byte(all.data(), count * sizeof(T));
}

// Lists of records that depend on the version, or on what else they belong to.
template <class T, class Each>
void list(const XIStream& from, std::vector<T>& all, size_t smallest, Each each) {
    all.clear();
    all.resize(from.readCount(smallest));
    for (T& record : all) each(record);
}
template <class T, class Each> void list(XOStream& to, std::vector<T>& all, size_t, Each each) {
    to << uint32_t(all.size());
    for (T& record : all) each(record);
}

// --- The ground

// Old maps give one colour to a block of tiles. All bits set leave the corners as they are.
void readBlockColours(const XIStream& from, PGround& ground, const CPOINT& tiles,
                      const CPOINT& block) {
    const int columns = cellsIn(tiles.x, block.x), rows = cellsIn(tiles.y, block.y);
    std::vector<VKCOLOR> blocks;
    cells(from, blocks, uint64_t(columns) * rows);
    for (int i = 0; i < int(blocks.size()); ++i) {
        if (blocks[i] == 0xFFFFFFFF) continue;
        const int left = i % columns * block.x, top = i / columns * block.y;
        const int right = std::min(left + block.x, tiles.x);
        for (int row = top; row <= std::min(top + block.y, tiles.y); ++row)
            std::fill_n(ground.colours.begin() + row * (tiles.x + 1) + left, right - left + 1,
                        blocks[i]);
    }
}
void readBlockColours(XOStream&, PGround&, const CPOINT&, const CPOINT&) {}

// The block's size is 0 in maps that have a colour for each corner.
template <class Archive>
void transfer(Archive& a, PGround& ground, const CPOINT& tiles, const CPOINT& block) {
    for (std::wstring& name : ground.waterNames) a(name);
    cells(a, ground.water, ground.water.size());
    if (block.x > 0) {
        readBlockColours(a, ground, tiles, block);
    } else {
        cells(a, ground.colours, ground.colours.size());
    }
    a(ground.layerOrder);
    for (auto& layer : ground.small) cells(a, layer, layer.size());
    for (auto& layer : ground.middle) cells(a, layer, layer.size());
    cells(a, ground.big, ground.big.size());
}

// --- Objects

bool isLayerStored(int layer, uint32_t version) {
    switch (layer) {
        case 9:
            return version >= 50;
        case 6:
        case 7:
            return version >= 44;
        case 1:
        case 5:
            return version >= 43;
        default:
            return true;
    }
}

template <class Archive>
void transfer(Archive& a, ObjInfo& object, unsigned lacks, uint32_t version) {
    a(object.id, object.rect);
    if (!(lacks & NO_POINT)) a(object.point);
    if (lacks & NO_ROTATION || version >= 47) a(object.colour);
    if (!(lacks & NO_SCALE) && version >= 46) a(object.scale);
    if (!(lacks & NO_ROTATION) && version >= 47) a(object.rotation);
}

std::wstring lowerCased(std::wstring name) {
    std::transform(name.begin(), name.end(), name.begin(), std::towlower);
    return name;
}
bool beginsWith(const std::wstring& name, std::wstring_view beginning) {
    return name.compare(0, beginning.size(), beginning) == 0;
}

// Old maps name their files by other folders.
void readNames(const XIStream& from, std::map<uint32_t, std::wstring>& names, uint32_t version) {
    constexpr size_t oldFolder = 11;
    names.clear();
    bool hasOldFolder = false;
    const uint32_t count = from.readCount(2 * sizeof(uint32_t));
    for (uint32_t i = 0; i < count; ++i) {
        uint32_t id = 0;
        std::wstring name;
        from(id, name);
        if (version <= 40) {
            name = lowerCased(name);
            if (i == 0) hasOldFolder = beginsWith(name, L"/bin");
            if (hasOldFolder) name.erase(0, oldFolder);
        }
        if (version <= 48 && beginsWith(name, L"/ele")) name.insert(0, L"/map");
        names[id] = name;
    }
}
void readNames(XOStream& to, const std::map<uint32_t, std::wstring>& names, uint32_t) {
    to << uint32_t(names.size());
    for (const auto& [id, name] : names) to(id, lowerCased(name));
}

template <class Archive>
void transfer(Archive& a, MapObjs& objects, unsigned lacks, uint32_t version) {
    constexpr size_t smallest = sizeof(uint32_t) + sizeof(CRECT);
    readNames(a, objects.names, version);
    for (int layer = 0; layer < MapObjs::LayerCount; ++layer)
        if (isLayerStored(layer, version))
            list(a, objects.layers[layer], smallest,
                 [&](ObjInfo& object) { transfer(a, object, lacks, version); });
}

// --- Moving backgrounds

template <class Archive> void transfer(Archive& a, PBackGoundInfo& background) {
    a(background.name, background.anchor, background.factor, background.area, background.cell,
      background.size, background.repeatX, background.repeatY);
    cells(a, background.cells, uint64_t(uint32_t(background.size.x)) * uint32_t(background.size.y));
}

template <class Archive> void transferSections(Archive& a, PMap& map, uint32_t version) {
    a(map.waterAreas);
    for (size_t kind = 0; kind < map.objects.size(); ++kind)
        transfer(a, map.objects[kind], LacksOfKind[kind], version);
    a(map.transparentObjects, map.timeEffects);
    if (version > 43) a(map.masks);
    a(map.triggers);
    list(a, map.backgrounds, 54, [&](PBackGoundInfo& background) { transfer(a, background); });
}

void limitPlaces(PMap& map) {
    for (WaterAreaInfo& area : map.waterAreas)
        for (CRECT& place : area.places) LimitPlace(place);
    for (MapObjs& objects : map.objects) {
        for (auto& layer : objects.layers) {
            for (ObjInfo& object : layer) {
                LimitPlace(object.rect);
                LimitPlace(object.point);
            }
        }
    }
    for (PBackGoundInfo& background : map.backgrounds) {
        LimitPlace(background.anchor);
        LimitPlace(background.area);
    }
}

}  // namespace

bool SubMap::PGround::Init(int width, int height) {
    if (width <= 0 || height <= 0 || width % SmallTile.x != 0 || height % SmallTile.y != 0)
        return false;
    const auto count = [&](int cell) {
        return size_t(cellsIn(width, cell)) * cellsIn(height, cell);
    };
    const size_t columns = width / SmallTile.x, rows = height / SmallTile.y;
    water.assign(count(WaterCell), 0);
    colours.assign((columns + 1) * (rows + 1), 0xFFFFFFFF);
    for (auto& layer : small) layer.assign(columns * rows, 0);
    for (auto& layer : middle) layer.assign(count(MiddleTile), 0);
    big.assign(count(BigTile), 0);
    return true;
}

bool PMap::Init(int newWidth, int newHeight) {
    if (!ground.Init(newWidth, newHeight)) return false;
    width = newWidth;
    height = newHeight;
    return true;
}

void PMap::marshal(XOStream& to) const {
    PMap& map = const_cast<PMap&>(*this);  // as the streams do: writing changes nothing
    to.push_byte(Magic, sizeof Magic);
    to(Version, width, height, flags);
    transfer(to, map.ground, {}, {});
    transferSections(to, map, Version);
}

void PMap::unmarshal(const XIStream& from) {
    if (!std::equal(std::begin(Magic), std::end(Magic), from.skip(sizeof Magic)))
        throw Exception("no map");
    uint32_t version = 0;
    CPOINT size;
    from(version, size);
    flags = 0;
    if (version > 41) from(flags);

    // The small tiles alone take this much of the file.
    const CPOINT tiles{size.x / SmallTile.x, size.y / SmallTile.y};
    const bool isHeld = size.x > 0 && size.y > 0 &&
                        uint64_t(tiles.x) * tiles.y <= from.left() / (4 * sizeof(uint16_t));
    if (!isHeld || !Init(size.x, size.y)) throw Exception("a map of no such size");

    CPOINT block;
    if (version <= 44) {
        from(block);
        if (block.x <= 0 || block.y <= 0) throw Exception("colours of no such size");
        block = {std::min(block.x, tiles.x), std::min(block.y, tiles.y)};
    }
    transfer(from, ground, tiles, block);
    transferSections(from, *this, version);
    limitPlaces(*this);
}

}  // namespace Vendrake
