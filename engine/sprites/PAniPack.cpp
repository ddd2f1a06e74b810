#include "engine/sprites/PAniPack.h"

#include <algorithm>

#include "engine/render/Shapes.h"

namespace Vendrake {
namespace {

constexpr int32_t Version = 14;
constexpr int32_t VersionWithOutlines = 14;

// For each layout and each of the eight directions, the stored direction that is shown; -1: none.
constexpr int8_t Directions[][8] = {
    {-1, -1, -1, -1, -1, -1, -1, -1},  // 0: an unknown layout
    {0, 0, 0, 0, 0, 0, 0, 0},          // 1: looks the same from all sides
    {0, 1, 2, 3, 4, 5, 6, 7},          // 2: all directions
    {-1, 0, -1, 1, -1, 2, -1, 3},      // 3: only the diagonal directions
    {-1, -1, -1, 0, 1, 2, -1, -1},     // 4: only the three directions that look down
    {0, 1, 2, 3, 4, 3, 2, 1},          // 5: the directions to the left are mirrored
    {0, 0, 0, 0, 0, 0, 0, 0},          // 6: looks to the right; effects rotate it
    {-1, -1, -1, 0, -1, -1, -1, 1},    // 7: only down right and up left
    {-1, -1, -1, 0, -1, 0, -1, -1},    // 8: down right, and down left as its mirror image
};

const int8_t (&directionsOf(int layout))[8] {
    return Directions[layout >= 1 && layout <= 8 ? layout : 0];
}

template <class Archive, class Info> void numbers(Archive& a, Info& info) {
    a(info.first, info.textureFormat, info.drawMode, info.playTime, info.parts, info.frames,
      info.layout, info.eighth, info.systemLevel, info.effectBindType);
}

std::vector<CPOINT> cornersOf(const CRECT& place) {
    const int right = place.Width() - 1;
    const int bottom = place.Height() - 1;
    return {{0, 0}, {right, 0}, {right, bottom}, {0, bottom}};
}

}  // namespace

int AniInfo::StoredDirections() const {
    const auto& directions = directionsOf(layout);
    return *std::max_element(std::begin(directions), std::end(directions)) + 1;
}

int AniInfo::StoredDirection(int direction) const {
    return direction >= DIR_UP && direction <= DIR_UP_LEFT ? directionsOf(layout)[direction] : -1;
}

bool AniInfo::IsMirrored(int direction) const {
    return (layout == 5 && direction > DIR_DOWN) || (layout == 8 && direction == DIR_DOWN_LEFT);
}

int AniInfo::GetDirMask() const {
    int mask = 0;
    for (int direction = DIR_UP; direction <= DIR_UP_LEFT; ++direction)
        if (StoredDirection(direction) >= 0) mask |= 1 << direction;
    return mask;
}

void PAniPack::marshal(XOStream& to) const {
    to << Version;
    numbers(to, *this);
    to(baseLeft, baseRight, origin, box);
    for (const FileSec& section : sections) to << section;
}

void PAniPack::unmarshal(const XIStream& from) {
    int32_t version = 0;
    from >> version;
    if (version < 10) throw Exception("an animation of a forgotten kind");
    static_cast<AniInfo&>(*this) = {};
    numbers(from, *this);
    CPOINT skipped;
    if (version == 10) {
        from(origin, baseLeft, skipped, baseRight, skipped);
    } else {
        from(baseLeft, baseRight);
        if (version >= 12) from >> origin;
    }
    from >> box;
    for (CPOINT* point : {&baseLeft, &baseRight, &origin}) LimitPlace(*point);
    LimitPlace(box);

    sections.assign(countSections(from, version), {});
    if (sections.empty()) {
        parts = 0;
        frames = std::max(frames, 1);
    }
    const CPOINT shift = version == 10 ? origin : CPOINT{};
    for (FileSec& section : sections) {
        CRECT& place = section.place;
        from(place, section.picture, section.area);
        LimitPlace(place);
        place = {place.left - shift.x, place.top - shift.y, place.right - shift.x,
                 place.bottom - shift.y};
        if (version >= VersionWithOutlines) {
            from >> section.outline;
        } else {
            section.outline = cornersOf(place);
        }
        for (CPOINT& point : section.outline) LimitPlace(point);
    }
}

// Returns the number of sections. Throws when the remaining bytes cannot hold that many.
size_t PAniPack::countSections(const XIStream& from, int version) const {
    if (parts < 0 || frames < 0) throw Exception("less than no pictures");
    const size_t smallest =
        smallestSize<FileSec>() - (version < VersionWithOutlines ? sizeof(uint32_t) : 0);
    const uint64_t pictures = uint64_t(parts) * uint64_t(frames);
    const uint64_t directions = StoredDirections();
    if (directions > 0 && pictures > from.left() / smallest / directions)
        throw Exception("more pictures than bytes");
    return pictures * directions;
}

}  // namespace Vendrake
