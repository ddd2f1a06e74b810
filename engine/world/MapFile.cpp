/*
 * Reads map files of many versions, writes the newest one, and gives checked access to tiles and
 * objects in memory. unmarshal() checks the mark and the size, lets Init() size the grids, and
 * then fills them section by section. Nothing here stores where a section begins, so each reader
 * must take exactly the bytes of its version, and marshal() must keep the same order. Lookups turn
 * a wrong index into a null pointer, from which the getters and setters make their result for
 * failure.
 */
#include "engine/world/MapFile.h"

#include <algorithm>

#include "engine/render/Shapes.h"
#include "util/BeginsWith.h"
#include "util/WideText.h"

namespace Vendrake {
namespace {

using namespace SubMap;

constexpr char Magic[] = {'R', 'M', 'A', 'P'};
// transferObject() gets this when writing, and writeObjects() writes every layer, so it must not
// be lower than any version that the checks below ask for.
constexpr uint32_t Version = 50;

// The fields that objects lack in the file, by their kind (PMap::MAP_OBJ_TYPE).
enum Lacks : unsigned { NO_POINT = 1, NO_SCALE = 2, NO_ROTATION = 4 };
// Needs one entry for each element of PMap::objects, in the same order.
constexpr unsigned LacksOfKind[] = {NO_POINT | NO_SCALE | NO_ROTATION, 0, NO_SCALE | NO_ROTATION,
                                    0};

// Rounds up, so that a partly covered cell counts: 100 in cells of 32 gives 4, and 96 gives 3.
// Adding cell - 1 before dividing could overflow for a huge length.
int cellsIn(int length, int cell) {
    return length / cell + (length % cell > 0);
}

// These return null when an index is out of range.
template <class List> auto* at(List& list, int index) {
    // The test for a negative index must come before the cast, which would turn it into a huge
    // number.
    return index >= 0 && size_t(index) < list.size() ? &list[index] : nullptr;
}
template <class Lists> auto* at(Lists& lists, int list, int index) {
    return at(lists, list) ? at(lists[list], index) : nullptr;
}

// A missing cell reads as BIGGER_TILE_NULL for small tiles too, so a caller cannot tell it from a
// cell that holds this value.
uint16_t tileIn(const uint16_t* cell) {
    return cell ? *cell : PGround::BIGGER_TILE_NULL;
}
// The pointer becomes the result: false means that there was no cell and nothing was written.
bool setTile(uint16_t* cell, uint16_t tile) {
    if (cell) *cell = tile;
    return cell;
}

// --- The ground

// Old maps store one colour for each block of tiles. If all bits of this colour are set, the
// corners of the tiles keep their colours.
void readBlockColours(const XIStream& from, PGround& ground, const CPOINT& tiles,
                      const CPOINT& block) {
    const int columns = cellsIn(tiles.x, block.x), rows = cellsIn(tiles.y, block.y);
    std::vector<VKCOLOR> blocks;
    TransferCells(from, blocks, uint64_t(columns) * rows);
    for (int i = 0; i < int(blocks.size()); ++i) {
        if (blocks[i] == 0xFFFFFFFF) continue;
        const int left = i % columns * block.x, top = i / columns * block.y;
        const int right = std::min(left + block.x, tiles.x);
        // Both ends are included because n tiles have n + 1 corners. With 10 tiles across and
        // blocks of 4, the third block starts at 8, is cut at 10 and fills corners 8 to 10.
        // Neighbours share the corners on their border, where the later block wins.
        for (int row = top; row <= std::min(top + block.y, tiles.y); ++row)
            std::fill_n(ground.colours.begin() + row * (tiles.x + 1) + left, right - left + 1,
                        blocks[i]);
    }
}
// Lets transfer() compile for writing. marshal() passes an empty block, so this is not reached.
void readBlockColours(XOStream&, PGround&, const CPOINT&, const CPOINT&) {}

// `block` is the size of a colour block of an old map, in tiles. It is 0 for maps with a colour for
// each corner of the tiles.
template <class Archive>
void transfer(Archive& a, PGround& ground, const CPOINT& tiles, const CPOINT& block) {
    for (std::wstring& name : ground.waterNames) a(name);
    // The number of cells is not in the file but comes from the size of the list, here and for the
    // tiles below. PGround::Init() must therefore have run before reading.
    TransferCells(a, ground.water, ground.water.size());
    if (block.x > 0) {
        readBlockColours(a, ground, tiles, block);
    } else {
        TransferCells(a, ground.colours, ground.colours.size());
    }
    a(ground.layerOrder);
    for (auto& layer : ground.small) TransferCells(a, layer, layer.size());
    for (auto& layer : ground.middle) TransferCells(a, layer, layer.size());
    TransferCells(a, ground.big, ground.big.size());
}

// --- Objects

bool isLayerStored(int layer, uint32_t version) {
    // A layer that a version lacks has not even a count in the file. Version 43, for example, has
    // layers 1 and 5 but not 6, 7 and 9.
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

template <class Archive, class Object>
void transferObject(Archive& a, Object& object, unsigned lacks, uint32_t version) {
    a(object.id, object.rect);
    if (!(lacks & NO_POINT)) a(object.point);
    // Kinds without a rotation have a colour in every version, the others only since 47. A field
    // that is not read keeps the default of ObjInfo.
    if (lacks & NO_ROTATION || version >= 47) a(object.colour);
    if (!(lacks & NO_SCALE) && version >= 46) a(object.scale);
    if (!(lacks & NO_ROTATION) && version >= 47) a(object.rotation);
}

std::wstring lowerCased(std::wstring name) {
    for (wchar_t& unit : name) unit = tolower_x(unit);
    return name;
}
// Reads the names of files. In old maps, they begin with other folders, which is corrected here.
void readNames(const XIStream& from, std::map<uint32_t, std::wstring>& names, uint32_t version) {
    constexpr size_t OldFolder = 11;
    names.clear();
    bool hasOldFolder = false;
    // The smallest entry is an id and the length of an empty name.
    const uint32_t count = from.readCount(2 * sizeof(uint32_t));
    for (uint32_t i = 0; i < count; ++i) {
        uint32_t id = 0;
        std::wstring name;
        from(id, name);
        if (version <= 40) {
            name = lowerCased(name);
            // The first name decides for the whole list, and lower case is applied before the
            // test. If it begins with "/bin", every name loses its first 11 characters, whatever
            // they are.
            if (i == 0) hasOldFolder = StringCover::beginsWith(name, L"/bin");
            if (hasOldFolder) name.erase(0, OldFolder);
        }
        // Must follow the cut above, which can expose this folder: "/bin/abcdef/ele/a" becomes
        // "/ele/a" and then "/map/ele/a". If an id occurs twice, its last name stays.
        if (version <= 48 && StringCover::beginsWith(name, L"/ele")) name.insert(0, L"/map");
        names[id] = name;
    }
}

void readObjects(const XIStream& from, MapObjs& objects, unsigned lacks, uint32_t version) {
    constexpr size_t Smallest = sizeof(uint32_t) + sizeof(CRECT);
    readNames(from, objects.names, version);
    for (int layer = 0; layer < MapObjs::LayerCount; ++layer) {
        // A layer that is not stored is emptied, so nothing remains from a map that was loaded
        // before.
        objects.layers[layer].assign(isLayerStored(layer, version) ? from.readCount(Smallest) : 0,
                                     {});
        for (ObjInfo& object : objects.layers[layer]) {
            transferObject(from, object, lacks, version);
            LimitPlace(object.rect);
            LimitPlace(object.point);
        }
    }
}

void writeObjects(XOStream& to, const MapObjs& objects, unsigned lacks) {
    to << uint32_t(objects.names.size());
    for (const auto& [id, name] : objects.names) to(id, lowerCased(name));
    for (int layer = 0; layer < MapObjs::LayerCount; ++layer) {
        // This count must equal the number of objects that the loop writes, so both leave out the
        // deleted ones. Objects behind a deleted one thus have lower indices after the map is
        // loaded again.
        to << objects.GetLiveCount(layer);
        for (const ObjInfo& object : objects.layers[layer])
            if (!object.isDeleted) transferObject(to, object, lacks, Version);
    }
}

}  // namespace

// --- PGround

bool SubMap::PGround::Init(int width, int height) {
    // Refuses a size before anything changes. Only the small tiles must fit exactly; the grids
    // with bigger cells round up.
    if (width <= 0 || height <= 0 || width % SmallTile.x != 0 || height % SmallTile.y != 0)
        return false;
    const auto count = [&](int cell) {
        return size_t(cellsIn(width, cell)) * cellsIn(height, cell);
    };
    const size_t columns = width / SmallTile.x, rows = height / SmallTile.y;
    water.assign(count(WaterCell), 0);
    // Colours belong to corners, so there is one more in each direction than there are tiles: 10 x
    // 5 tiles have 11 x 6 colours.
    colours.assign((columns + 1) * (rows + 1), 0xFFFFFFFF);
    for (auto& layer : small) layer.assign(columns * rows, 0);
    for (auto& layer : middle) layer.assign(count(MiddleTile), 0);
    big.assign(count(BigTile), 0);
    size_ = {width, height};
    return true;
}

int SubMap::PGround::PosOf(int x, int y, const CPOINT& cell) const {
    // The grid starts at 0, so grid.right is also the number of columns. For a width of 100 and
    // cells of 32 there are 4, and cell (1, 2) has position 9. The result -1 makes at() return
    // null.
    const CRECT grid{0, 0, cellsIn(size_.x, cell.x), cellsIn(size_.y, cell.y)};
    return grid.Contains({x, y}) ? x + y * grid.right : -1;
}

// --- MapObjs

int SubMap::MapObjs::AddObj(int layer, uint32_t id, const CRECT& rect, const CPOINT& point,
                            VKCOLOR colour) {
    if (!at(layers, layer)) return -1;
    // Adding may move the layer's objects in memory, so pointers from GetObj() must not be kept
    // across this call. Indices stay valid.
    layers[layer].push_back({id, rect, point, colour, {1, 1}, 0, false});
    return int(layers[layer].size()) - 1;
}

ObjInfo* SubMap::MapObjs::GetObj(int layer, int index) {
    return at(layers, layer, index);
}

int SubMap::MapObjs::GetLiveCount(int layer) const {
    // A layer that does not exist counts as empty.
    if (!at(layers, layer)) return 0;
    return int(std::count_if(layers[layer].begin(), layers[layer].end(),
                             [](const ObjInfo& object) { return !object.isDeleted; }));
}

const std::wstring& SubMap::MapObjs::GetObjFileName(uint32_t id) const {
    const auto name = names.find(id);
    if (name == names.end()) throw GetObjFileNameException();
    return name->second;
}

const std::wstring& SubMap::MapObjs::GetObjFileName(int layer, int index) const {
    if (index < 0 || index >= GetLiveCount(layer)) throw GetObjFileNameException();
    return GetObjFileName(layers[layer][index].id);
}

// --- PMap

bool PMap::Init(int newWidth, int newHeight) {
    // The ground checks the size, so on failure the map keeps its old one. Objects and the other
    // sections are not cleared here.
    if (!ground.Init(newWidth, newHeight)) return false;
    width = newWidth;
    height = newHeight;
    return true;
}

void PMap::marshal(XOStream& to) const {
    to.push_byte(Magic, sizeof Magic);
    to(Version, width, height, flags);
    // The empty block selects the form with a colour for each corner, and the number of tiles is
    // then not used.
    transfer(to, const_cast<PGround&>(ground), {}, {});  // writing does not change the ground
    waterAreas.marshal(to);
    for (size_t kind = 0; kind < objects.size(); ++kind)
        writeObjects(to, objects[kind], LacksOfKind[kind]);
    transparentObjects.marshal(to);
    timeEffects.marshal(to);
    masks.marshal(to);
    triggers.marshal(to);
    backgrounds.marshal(to);
}

void PMap::unmarshal(const XIStream& from) {
    if (!std::equal(std::begin(Magic), std::end(Magic), from.skip(sizeof Magic)))
        throw Exception("no map");
    uint32_t version = 0;
    CPOINT size;
    from(version, size);
    // Files up to version 41 have no flags, and a map that is loaded again must not keep its old
    // ones.
    flags = 0;
    if (version > 41) from(flags);

    // The four layers of small tiles must fit into the rest of the file, or the size is wrong.
    const CPOINT tiles{size.x / SmallTile.x, size.y / SmallTile.y};
    // A tile takes 2 bytes in each of four layers, so 800 bytes can hold at most 100 tiles. This
    // comes before Init(), which would otherwise allocate memory for any size that the file
    // claims.
    const bool isHeld = size.x > 0 && size.y > 0 &&
                        uint64_t(tiles.x) * tiles.y <= from.left() / (4 * sizeof(uint16_t));
    if (!isHeld || !Init(size.x, size.y)) throw Exception("a map of no such size");

    CPOINT block;
    if (version <= 44) {
        from(block);
        // Zero would lead to a division by zero in cellsIn().
        if (block.x <= 0 || block.y <= 0) throw Exception("colours of no such size");
        // A block larger than the map covers just the map. The limit also keeps the sums in
        // readBlockColours() from overflowing.
        block = {std::min(block.x, tiles.x), std::min(block.y, tiles.y)};
    }
    transfer(from, ground, tiles, block);
    waterAreas.unmarshal(from, version);
    for (size_t kind = 0; kind < objects.size(); ++kind)
        readObjects(from, objects[kind], LacksOfKind[kind], version);
    transparentObjects.unmarshal(from, version);
    timeEffects.unmarshal(from, version);
    masks.unmarshal(from, version);
    triggers.unmarshal(from, version);
    backgrounds.unmarshal(from, version);
}

std::wstring PMap::GetWaterName(int index) const {
    const std::wstring* name = at(ground.waterNames, index);
    return name ? *name : std::wstring();
}

uint16_t PMap::GetSmlTileData(int layer, int x, int y) const {
    return tileIn(at(ground.small, layer, ground.GetSmlTilePos(x, y)));
}
uint16_t PMap::GetMidTileData(int layer, int x, int y) const {
    return tileIn(at(ground.middle, layer, ground.GetMidTilePos(x, y)));
}
uint16_t PMap::GetBigTileData(int x, int y) const {
    return tileIn(at(ground.big, ground.GetBigTilePos(x, y)));
}

bool PMap::SetSmlTileData(int layer, int x, int y, uint16_t tile) {
    return setTile(at(ground.small, layer, ground.GetSmlTilePos(x, y)), tile);
}
bool PMap::SetMidTileData(int layer, int x, int y, uint16_t tile) {
    return setTile(at(ground.middle, layer, ground.GetMidTilePos(x, y)), tile);
}
bool PMap::SetBigTileData(int x, int y, uint16_t tile) {
    return setTile(at(ground.big, ground.GetBigTilePos(x, y)), tile);
}

bool PMap::Mark(MAP_OBJ_TYPE kind, int layer, int index, bool isDeleted) {
    ObjInfo* object = at(objects, kind) ? objects[kind].GetObj(layer, index) : nullptr;
    // The object stays in its layer, so other indices do not shift and a call with false brings it
    // back. It is left out when the map is written.
    if (object) object->isDeleted = isDeleted;
    return object;
}

bool PMap::DestoryLastObj(MAP_OBJ_TYPE kind, int layer) {
    // Asking for object 0 tests at once that the layer exists and that it is not empty.
    if (!at(objects, kind) || !objects[kind].GetObj(layer, 0)) return false;
    // Unlike Mark(), this really removes the object, even one marked as deleted. Being the last,
    // it leaves the indices of the others unchanged.
    objects[kind].layers[layer].pop_back();
    return true;
}

}  // namespace Vendrake
