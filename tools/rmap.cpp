// Makes maps, and the objects that stand on them, out of pictures:
//
//     rmap FOLDER
//
// FOLDER/maps.xml lists them. Its names are paths below FOLDER, which the game sees as "/map". But
// `water` names an animation of the game, and <effect> one of its effects:
//
//     <maps>
//         <image name="ele/oak" width="200" height="260" foot="240"/>
//         <plant name="ele/lantern" foot="118">
//             <piece image="ele/post" main="1" x="20" y="30" width="16" height="90"/>
//             <piece image="ele/light" x="0" y="0" width="60" height="60" night="1" swing="4"/>
//         </plant>
//         <image name="ele/cloth" width="128" height="64"/>
//         <flag name="ele/banner" image="ele/cloth"/>
//         <map name="meadow" width="2560" height="1536" tiles="1" water="ani/water">
//             <water x="0" y="0" width="256" height="128"/>
//             <wall x="0" y="0" width="256" height="128"/>
//             <mask hour="20" picture="ele/night" opacity="110"/>
//             <element name="ele/oak" layer="8" x="100" y="100" width="200" height="260"/>
//             <plant .../> <flag .../> <effect name="particle/psl/snow" .../>
//         </map>
//     </maps>
//
// The picture of the image "ele/oak" is the file "ele/oak_0". A flag needs an <image> for its
// picture, and waves only if the picture's sides are powers of 2. The pieces of a plant need no
// <image>. `foot` is the distance from the top of the image or plant to the line on which it
// stands. The ground shows the big tiles of the set `tiles`, in their order. A map is written to
// the folder of its name, as "map.rmp" and "maze". Masks cover the whole map. `hour` is a time of
// day from 0 to 24. Between the hours of two masks, the opacity changes gradually.
#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <iterator>

#include "engine/core/ConfigManager.h"
#include "engine/world/MapElements.h"
#include "engine/world/MapFile.h"
#include "pfs/xml/CFileReader.h"
#include "util/StringCover.h"

namespace {

using namespace Vendrake;
namespace fs = std::filesystem;
using XMLIO::CINode;

constexpr SubMap::GroundLayers BigTilesLowest[] = {SubMap::GROUND_SMALL, SubMap::GROUND_MIDDLE_B,
                                                   SubMap::GROUND_MIDDLE_A, SubMap::GROUND_BIG};

bool write(const fs::path& path, const XBuffer& bytes) {
    fs::create_directories(path.parent_path());
    std::ofstream file(path, std::ios::binary);
    file.write(reinterpret_cast<const char*>(bytes.constbegin()), std::streamsize(bytes.size()));
    if (!file.flush()) std::fprintf(stderr, "%s cannot be written\n", path.c_str());
    return bool(file);
}
bool save(const fs::path& path, const PObject& object) {
    XBuffer bytes;
    return object.SaveToMem(bytes) && write(path, bytes);
}

CRECT placeOf(const CINode& node) {
    const int x = node.GetIntAttribute(L"x"), y = node.GetIntAttribute(L"y");
    return {x, y, x + node.GetIntAttribute(L"width"), y + node.GetIntAttribute(L"height")};
}

// Makes an image of one piece. `place` is the area that the piece covers in its image or plant.
PImg makeImage(const CINode& node, const CRECT& place) {
    PImg image;
    image.rows = image.columns = 1;
    image.width = place.Width();
    image.height = place.Height();
    image.pieces = {place};
    const int foot = node.GetIntAttribute(L"foot", image.height);
    image.basePoints[1] = {0, foot};
    image.basePoints[3] = {image.width, foot};
    return image;
}

bool makePlant(const fs::path& folder, const CINode& node) {
    PLinkedObject plant;
    bool isDone = true;
    CRECT trunk;
    for (const CINode& piece : node.GetElements()) {
        const std::wstring name = piece.GetAttribute(L"image");
        const CRECT place = placeOf(piece);
        isDone &= save(folder / ws2s(name + L".img"), makeImage(piece, place));
        PLANTPICINFO info;
        info.picture = L"/map/" + name + L".img";
        info.isMain = uint8_t(piece.GetIntAttribute(L"main"));
        info.width = place.Width();
        info.height = place.Height();
        info.position = {place.left, place.top};
        if (piece.GetIntAttribute(L"night")) info.sway.flags = Sway::ONLY_AT_NIGHT;
        info.sway.swingMax = float(piece.GetFloatAttribute(L"swing"));
        info.sway.swingMin = -info.sway.swingMax;
        info.sway.swingSpeed = info.sway.swingMax;
        if (info.isMain) trunk = place;
        plant.pieces.push_back(info);
    }
    // The pivot of a piece is its middle, moved left and up by half the size of the trunk, which is
    // the main piece.
    for (PLANTPICINFO& piece : plant.pieces)
        piece.pivot = piece.position + CPOINT{piece.width / 2, piece.height / 2} -
                      CPOINT{trunk.Width() / 2, trunk.Height() / 2};
    const int foot = node.GetIntAttribute(L"foot", trunk.bottom);
    plant.basePoints[1] = {trunk.left, foot};
    plant.basePoints[3] = {trunk.right, foot};
    return save(folder / ws2s(node.GetAttribute(L"name") + L".lko"), plant) && isDone;
}

bool makeFlag(const fs::path& folder, const CINode& node) {
    PDistortionObject flag;
    flag.picture = L"/map/" + node.GetAttribute(L"image") + L".img";
    flag.curve = {{0, 0}, {1, 0.4f}};  // the left side is held still
    flag.waveNumber = 0.8f;
    return save(folder / ws2s(node.GetAttribute(L"name") + L".dst"), flag);
}

struct Kind {
    std::wstring_view element;
    PMap::MAP_OBJ_TYPE type;
    const wchar_t* folder;
    const wchar_t* extension;
};
constexpr Kind Kinds[] = {{L"element", PMap::ELEMENTS, L"/map/", L""},
                          {L"effect", PMap::EFFECTS, L"", L""},
                          {L"plant", PMap::LINKED_OBJECTS, L"/map/", L".lko"},
                          {L"flag", PMap::DISTORTION_OBJECTS, L"/map/", L".dst"}};

void addObject(SubMap::MapObjs& objects, const std::wstring& file, const CINode& node) {
    const auto known = std::find_if(objects.names.begin(), objects.names.end(),
                                    [&](const auto& name) { return name.second == file; });
    SubMap::ObjInfo object;
    object.id = known == objects.names.end() ? uint32_t(objects.names.size()) + 1 : known->first;
    object.rect = placeOf(node);
    object.point = {(object.rect.left + object.rect.right) / 2, object.rect.bottom};
    objects.names[object.id] = file;
    objects.layers.at(node.GetIntAttribute(L"layer")).push_back(object);
}

void addWater(PMap& map, const CRECT& place) {
    constexpr int Cell = SubMap::WaterCell;
    const int columns = (map.width + Cell - 1) / Cell;
    for (int y = place.top / Cell; y < place.bottom / Cell; ++y)
        for (int x = place.left / Cell; x < place.right / Cell; ++x)
            map.ground.water.at(y * columns + x) = 0x10;
}

void addMask(PMap& map, const CINode& node) {
    constexpr int Hour = 300'000;
    VKMaskParam mask;
    mask.picture = L"/map/" + node.GetAttribute(L"picture");
    mask.opacityIn = mask.opacityOut = uint8_t(node.GetIntAttribute(L"opacity"));
    map.masks.AddAMask(node.GetIntAttribute(L"hour") * Hour, mask);
}

// The maze of a map: 1 for each cell that is blocked. Cells are square in the game's logic
// coordinates, not in the picture.
struct Walls {
    Walls(int width, int height)
        : width(int(float(width) / WorldLogicCoord::N) / Maze::CellSize),
          height(height / Maze::CellSize),
          cells(size_t(this->width) * this->height) {}
    void add(const CRECT& place) {
        const float cellWidth = Maze::CellSize * WorldLogicCoord::N;
        for (int y = 0; y < height; ++y)
            for (int x = 0; x < width; ++x)
                if (place.Contains({int((float(x) + 0.5f) * cellWidth),
                                    y * Maze::CellSize + Maze::CellSize / 2}))
                    cells[size_t(y) * width + x] = 1;
    }
    XBuffer file() const {
        XOStream to;
        to(12u, width, height);
        to.push_byte(cells.data(), cells.size());
        return to.buffer();
    }
    int width;
    int height;
    std::vector<uint8_t> cells;
};

bool makeMap(const fs::path& folder, const CINode& node) {
    PMap map;
    const std::string name = ws2s(node.GetAttribute(L"name"));
    if (!map.Init(node.GetIntAttribute(L"width"), node.GetIntAttribute(L"height"))) {
        std::fprintf(stderr, "%s cannot have that size\n", name.c_str());
        return false;
    }
    map.ground.layerOrder = 0;
    for (int i = 0; i < 4; ++i) map.ground.layerOrder |= BigTilesLowest[i] << 2 * i;
    map.ground.waterNames[0] = node.GetAttribute(L"water");
    const int set = node.GetIntAttribute(L"tiles") << 5;
    for (size_t i = 0; i < map.ground.big.size(); ++i) map.ground.big[i] = uint16_t(set + i);

    Walls walls(map.width, map.height);
    for (const CINode& part : node.GetElements()) {
        if (part.Name() == L"water") addWater(map, placeOf(part));
        if (part.Name() == L"wall") walls.add(placeOf(part));
        if (part.Name() == L"mask") addMask(map, part);
        for (const Kind& kind : Kinds)
            if (part.Name() == kind.element)
                addObject(map.objects[kind.type],
                          kind.folder + part.GetAttribute(L"name") + kind.extension, part);
    }
    return save(folder / name / "map.rmp", map) && write(folder / name / "maze", walls.file());
}

}  // namespace

int main(int count, char** values) {
    if (count != 2) {
        std::fputs("rmap FOLDER\n", stderr);
        return 2;
    }
    const fs::path folder = values[1];
    std::ifstream list(folder / "maps.xml", std::ios::binary);
    const std::string text{std::istreambuf_iterator<char>(list), {}};
    XMLIO::CFileReader reader;
    if (reader.OpenData(text.data(), text.size()) != 0) {
        std::fprintf(stderr, "%s has no maps.xml\n", folder.c_str());
        return 1;
    }
    bool isDone = true;
    for (const CINode& node : reader.GetRootNode().GetElements()) {
        const fs::path image = folder / ws2s(node.GetAttribute(L"name") + L".img");
        if (node.Name() == L"image") isDone &= save(image, makeImage(node, placeOf(node)));
        if (node.Name() == L"plant") isDone &= makePlant(folder, node);
        if (node.Name() == L"flag") isDone &= makeFlag(folder, node);
        if (node.Name() == L"map") isDone &= makeMap(folder, node);
    }
    return isDone ? 0 : 1;
}
