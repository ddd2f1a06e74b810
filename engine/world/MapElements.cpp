/*
 * Reads and writes the binary files that a map uses besides its own, and answers lookups in tile
 * sets, walkable cells and step sounds. For pictures, swaying plants and waving pictures, one
 * transfer template serves both directions, so its order of calls is the file format. Their
 * marshal() writes a fixed version, while unmarshal() resets the object before it reads, so that
 * fields an old version lacks keep their defaults. The maze and the step sounds instead check a
 * size from the file against the bytes that are left before they change anything.
 */
#include "engine/world/MapElements.h"

#include <algorithm>

#include "engine/render/Shapes.h"
#include "engine/sprites/PathFinder.h"
#include "pfs/xml/CFileReader.h"

namespace Vendrake {
namespace {

// marshal() passes these through the same version checks as reading, so each must select the
// complete newest layout. With 6, an image gets its outline but not the list of rectangles that
// versions 4 and 5 carry.
constexpr int32_t ImageVersion = 6;
constexpr int32_t LinkedVersion = 9;
constexpr uint32_t DistortionVersion = 4;
constexpr char SoundMagic[] = {'S', 'S', 'M', 'P'};

// Reads a name from an old file, which stores its length in bytes and not in characters.
void oldName(const XIStream& from, std::wstring& name) {
    const uint32_t bytes = from.readCount(1);
    // The name gets a stream of its own over just its bytes, so `from` already stands behind it.
    // An odd last byte is dropped: 7 bytes give 3 units.
    XIStream text(XBuffer(from.skip(bytes), bytes));
    name.clear();
    for (uint32_t i = 0; i < bytes / sizeof(uint16_t); ++i) {
        uint16_t unit = 0;
        text >> unit;
        name += wchar_t(unit);
    }
}
// The version is checked at run time, so transfer() needs this overload to compile for writing.
void oldName(XOStream&, std::wstring&) {}  // new files never contain such names

// An empty name means no picture and must stay empty, or it would become the path "/map".
void addFolder(std::wstring& name) {
    if (!name.empty()) name.insert(0, L"/map");
}

// Converts the position of a piece that stretches, which old files store differently.
void moveStretched(PLANTPICINFO& piece) {
    if (piece.sway.type != Sway::STRETCH) return;
    const CPOINT place{0, (piece.sway.stretchAxis == 0 ? 1 : -1) * (piece.height / 2)};
    // Keeps pivot - position, the offset between the middles of trunk and piece. With height 100,
    // axis 0, pivot (10, 20) and position (3, 4), the pivot becomes (7, 66) and the position (0,
    // 50); the offset is (7, 16) before and after. The pivot must come first, as it needs the old
    // position.
    piece.pivot = piece.pivot + place - piece.position;
    piece.position = place;
    piece.sway.stretchAxis = 0;
}

template <class Archive> void transfer(Archive& a, PLANTPICINFO& piece, int32_t version) {
    Sway& sway = piece.sway;
    if (version <= 8) {
        oldName(a, piece.picture);
        addFolder(piece.picture);
    } else {
        a(piece.picture);
    }
    a(piece.isMain);
    // Versions 2 to 4 hold a mere yes or no here, and later ones store the attachment itself
    // further down. Version 1 has neither and keeps TO_PLACE.
    if (version >= 2 && version <= 4) {
        uint8_t isAttached = 0;
        a(isAttached);
        sway.attachment = isAttached ? Sway::TO_MOVED_PLACE : Sway::TO_PLACE;
    }
    a(piece.width, piece.height);
    if (version > 5) a(sway.flags);
    a(piece.point, piece.position, piece.pivot, sway.swingMin, sway.swingMax, sway.swingSpeed,
      sway.type, sway.stretchAxis);
    if (version > 4) a(sway.attachment);
    a(sway.stretchLimit, sway.stretchSpeed);
    if (version > 7)
        a(sway.shiftMin.x, sway.shiftMax.x, sway.shiftMin.y, sway.shiftMax.y, sway.shiftSpeed);
}

}  // namespace

// --- PImg

template <class Archive> void PImg::transfer(Archive& a, int32_t version) {
    a(origin);
    for (CPOINT& point : basePoints) a(point);
    a(rows, columns, pieces, value, width, height);
    // Versions 4 and 5 hold rectangles that are read only to bring the stream to the next field.
    std::vector<CRECT> skipped;
    if (version == 4 || version == 5) a(skipped);
    if (version > 5) a(outline);
    if (version > 4) a(textureFormat, fourCharacterCode);
}

void PImg::marshal(XOStream& to) const {
    to << ImageVersion;
    const_cast<PImg*>(this)->transfer(to, ImageVersion);
}

void PImg::unmarshal(const XIStream& from) {
    ResetImgObject();
    int32_t version = 0;
    from >> version;
    transfer(from, version);
    for (CPOINT& point : basePoints) LimitPlace(point);
    for (CRECT& piece : pieces) LimitPlace(piece);
}

// --- PLinkedObject

template <class Archive> void PLinkedObject::transfer(Archive& a, int32_t version) {
    a(anchor);
    for (CPOINT& point : basePoints) a(point);
    if (version > 2) a(bounds);
    if (version > 6) a(flag, values[0], values[1]);
}

void PLinkedObject::marshal(XOStream& to) const {
    // Works on a copy because transfer() takes its fields by non-const reference. `main` is not
    // written, since reading finds it again from isMain.
    PLinkedObject object = *this;
    to << LinkedVersion;
    object.transfer(to, LinkedVersion);
    to << uint32_t(pieces.size());
    for (PLANTPICINFO& piece : object.pieces) Vendrake::transfer(to, piece, LinkedVersion);
}

void PLinkedObject::unmarshal(const XIStream& from) {
    // The bytes of a version 1 piece with an empty name: 4 for the length, 1 for isMain, 8 for the
    // size, 24 for three points, 20 for swing, type and axis, and 8 for stretching.
    constexpr size_t SmallestPiece = 65;
    *this = {};
    int32_t version = 0;
    from >> version;
    transfer(from, version);
    LimitPlace(anchor);
    for (CPOINT& point : basePoints) LimitPlace(point);
    pieces.resize(from.readCount(SmallestPiece));
    for (PLANTPICINFO& piece : pieces) {
        Vendrake::transfer(from, piece, version);
        CPOINT size{piece.width, piece.height};
        for (CPOINT* point : {&size, &piece.position, &piece.pivot}) LimitPlace(*point);
        piece.width = size.x;
        piece.height = size.y;
        if (version <= 3) moveStretched(piece);
        // A later main piece replaces an earlier one. Without pieces this stays 0, which is then
        // no valid index.
        if (piece.isMain) main = &piece - pieces.data();
    }
}

// --- PDistortionObject

template <class Archive> void PDistortionObject::transfer(Archive& a, uint32_t version) {
    if (version <= 2) {
        oldName(a, picture);
    } else {
        a(picture, nightPicture, hasNightPicture);
    }
    // Version 3 already stores names in the new way but still without the folder, hence a test of
    // its own. Writing uses version 4, so a name does not get the folder twice.
    if (version <= 3) {
        addFolder(picture);
        addFolder(nightPicture);
    }
    a(meshType, waveNumber);
    if (version > 1) {
        a(curve);
    } else {
        // Version 1 has one height for the whole picture. Both ends get it, which relies on the
        // two default points of the curve.
        a(curve[0].y);
        curve[1].y = curve[0].y;
    }
    a(period);
}

void PDistortionObject::marshal(XOStream& to) const {
    to << DistortionVersion;
    const_cast<PDistortionObject*>(this)->transfer(to, DistortionVersion);
}

void PDistortionObject::unmarshal(const XIStream& from) {
    *this = {};
    uint32_t version = 0;
    from >> version;
    transfer(from, version);
}

// --- PPathMap

bool PPathMap::Load() {
    // The order must match TILE_SIZE_TYPE, because the position found here is the index into
    // sets_.
    constexpr std::wstring_view Groups[] = {L"small", L"middle", L"big"};
    XMLIO::CFileReader file;
    file.OpenFile(L"/map/tiles/pro.xml");
    const XMLIO::CINode root = file.GetRootNode();
    if (!root) return false;
    for (const XMLIO::CINode& node : root.GetElements()) {
        const auto group = std::find(std::begin(Groups), std::end(Groups), node.Name());
        if (group == std::end(Groups)) continue;
        for (const XMLIO::CINode& item : node.GetElements()) {
            const std::wstring name = item.GetAttribute(L"name");
            if (item.Name() == L"item" && !name.empty())
                sets_[group - Groups][item.GetIntAttribute(L"key")] = name;
        }
    }
    return true;
}

void PPathMap::Insert(TILE_SIZE_TYPE size, int key, const std::wstring& set) {
    if (size < TILE_SMALL || size > TILE_BIG) return;
    const auto known = sets_[size].find(key);
    if (known != sets_[size].end() && known->second == set) return;
    sets_[size][key] = set;
    isChanged_ = true;
}

std::wstring PPathMap::GetTileFileName(uint16_t tile) const {
    // The high byte is the key of the set, and the two low digits name the picture: 0x0123 is
    // "2-3.png" in set 1.
    const auto set = sets_[TILE_SMALL].find(tile >> 8);
    if (set == sets_[TILE_SMALL].end()) return {};
    return L"/map/tiles/smalltile/" + set->second + L"/" + std::to_wstring(tile >> 4 & 0xF) + L"-" +
           std::to_wstring(tile & 0xF) + L".png";
}

std::wstring PPathMap::GetTileFileName(uint16_t tile, TILE_SIZE_TYPE size) const {
    if (size != TILE_MIDDLE && size != TILE_BIG) return {};
    // Bigger tiles keep 5 bits for the picture: 71 is "7.png" in set 2.
    const auto set = sets_[size].find(tile >> 5);
    if (set == sets_[size].end()) return {};
    return (size == TILE_BIG ? L"/map/tiles/bigtile/" : L"/map/tiles/midtile/") + set->second +
           L"/" + std::to_wstring(tile & 0x1F) + L".png";
}

// --- Maze

bool Maze::Load(const XBuffer& file) try {
    XIStream from(file);
    uint32_t header = 0, columns = 0, rows = 0;
    from(header, columns, rows);
    // `header` counts from the start of the file and includes the numbers just read. A smaller
    // value would make the subtraction below wrap around.
    if (header < from.position()) return false;
    from.skip(header - from.position());
    if (uint64_t{columns} * rows != from.left()) return false;
    width = from.left() > 0 ? int(columns) : 0;
    height = from.left() > 0 ? int(rows) : 0;
    cells.assign(file.constbegin() + header, file.constend());
    return true;
} catch (const XMarshal::Exception&) {
    return false;
}

void Maze::reset(int newWidth, int newHeight) {
    width = newWidth;
    height = newHeight;
    cells.assign(size_t(width) * height, 0);
}

void Maze::SetPathFinderMaze(astar::AFinder& finder) const {
    finder.map = astar::AMap(width, height, cells.data());
}

// --- PStepSoundMap

bool PStepSoundMap::Init(int newWidth, int newHeight) {
    if (newWidth <= 0 || newHeight <= 0 || int64_t{newWidth} * newHeight > INT32_MAX) return false;
    cells.assign(size_t(newWidth) * newHeight, 0);
    width = newWidth;
    height = newHeight;
    return true;
}

void PStepSoundMap::marshal(XOStream& to) const {
    to.push_byte(SoundMagic, sizeof SoundMagic);
    to(uint32_t{0}, width, height);
    to.push_byte(cells.data(), cells.size());
}

void PStepSoundMap::unmarshal(const XIStream& from) {
    if (!std::equal(std::begin(SoundMagic), std::end(SoundMagic), from.skip(sizeof SoundMagic)))
        throw Exception("no sounds of steps");
    uint32_t version = 0;
    int newWidth = 0, newHeight = 0;
    from(version, newWidth, newHeight);
    if (newWidth <= 0 || newHeight <= 0 || uint64_t(newWidth) * newHeight > from.left())
        throw Exception("sounds of no such size");
    const uint8_t* first = from.skip(size_t(newWidth) * newHeight);
    cells.assign(first, first + size_t(newWidth) * newHeight);
    width = newWidth;
    height = newHeight;
}

uint8_t PStepSoundMap::GetData(const CPOINT& place) const {
    // Must precede the division, which rounds towards zero and would put x = -5 into column 0.
    if (place.x < 0 || place.y < 0) return 0;
    const int column = place.x / CellSize, row = place.y / CellSize;
    return column < width && row < height ? cells[size_t(row) * width + column] : 0;
}

}  // namespace Vendrake
