/*
 * Reads and writes the binary files for paths, shapes, emitter parameters and groups, and turns a
 * stored path into points. Writing uses the current version, while the readers of paths and shapes
 * also accept older layouts. The fields have no names in the files, so marshal() and unmarshal()
 * must keep the same order.
 */
#include "engine/particles/ParticleFiles.h"

#include <algorithm>

#include "engine/particles/ParticleMath.h"

namespace Vendrake {
namespace {

constexpr int32_t PathVersion = 3;
constexpr int32_t ShapeVersion = 4;
constexpr int32_t GroupVersion = 1;
// Shape files before this version store two positions for each point. The first is skipped.
constexpr int32_t VersionWithoutSecondPlaces = 3;
// When a sampled curve has this many points, only key points are still added.
constexpr int MaxPoints = 1 << 16;

}  // namespace

// Writes only the list that isFull selects. Key points beside a full path are not saved.
void CPslPathObject::marshal(XOStream& to) const {
    to(PathVersion, int32_t{isFull}, int32_t{isStraight});
    if (isFull) {
        to << points;
        return;
    }
    to << uint32_t(keyPoints.size());
    for (const PATHPOINT& point : keyPoints) to(point, point.thirdTag);
}

void CPslPathObject::unmarshal(const XIStream& from) {
    int32_t version = 0, full = 0, straight = 0;
    from(version, full);
    // Version 1 lacks this field, so its paths count as not straight.
    if (version > 1) from >> straight;
    *this = {};
    isFull = full != 0;
    isStraight = straight != 0;
    if (isFull) {
        from >> points;
        return;
    }
    const bool hasThirdTag = version >= 3;
    keyPoints.resize(
        from.readCount(smallestSize<PATHPOINT>() + (hasThirdTag ? sizeof(int32_t) : 0)));
    for (PATHPOINT& point : keyPoints) {
        from >> point;
        if (hasThirdTag) from >> point.thirdTag;
    }
}

// `distance` must be above 0 for a curve, because it is a divisor. Other paths ignore it.
std::vector<CPOINT> CPslPathObject::Sample(float distance) const {
    if (isFull) return points;
    std::vector<CPOINT> path;
    if (isStraight || keyPoints.size() == 1) {
        for (const PATHPOINT& point : keyPoints) path.push_back(point.position);
        return path;
    }
    for (size_t i = 1; i < keyPoints.size(); ++i) {
        const PATHPOINT &from = keyPoints[i - 1], &to = keyPoints[i];
        // Measured straight, so a strongly bent curve gets points farther apart. With length 10
        // and distance 3, step is 0.3 and count is 3: points at 0, 0.3 and 0.6.
        const float length = ComputerDistance(from.position, to.position);
        const float step = distance / length;
        const int count = std::min(toWhole(length / distance), MaxPoints - int(path.size()));
        for (int j = 0; j < count; ++j)
            path.push_back(Computer3BezierCurvePoint(
                float(j) * step, {from.position, from.outgoing, to.incoming, to.position}));
        // Here 3 * 0.3 = 0.9, so the end is added. For two key points in one place, 0 times
        // infinity is not a number, the test fails and nothing is added.
        if (float(count) * step < 1) path.push_back(to.position);
    }
    return path;
}

void PSVertexsObject::marshal(XOStream& to) const {
    to(ShapeVersion, header[0], header[1], header[2], header[3]);
    to << uint32_t(shapes.size());
    for (const SHAPE& shape : shapes) {
        to(uint32_t(shape.vertices.size()), shape.centre);
        for (const FPOINT& vertex : shape.vertices) to << vertex;
    }
}

void PSVertexsObject::unmarshal(const XIStream& from) {
    int32_t version = 0;
    from >> version;
    *this = {};
    if (version > 1) from(header[0], header[1], header[2]);
    if (version > 3) from(header[3]);
    const size_t skipped = version < VersionWithoutSecondPlaces ? sizeof(FPOINT) : 0;
    const size_t placeSize = sizeof(FPOINT) + skipped;
    const auto readPlace = [&](FPOINT& place) {
        from.skip(skipped);
        from >> place;
    };
    shapes.resize(from.readCount(sizeof(uint32_t) + placeSize));
    for (SHAPE& shape : shapes) {
        uint32_t count = 0;
        from >> count;
        readPlace(shape.centre);
        // Checked before memory is taken. With 100 bytes left and 16 per place, 6 vertices pass
        // and 7 throw.
        if (count > from.left() / placeSize) throw Exception("more vertices than bytes");
        shape.vertices.resize(count);
        for (FPOINT& vertex : shape.vertices) readPlace(vertex);
    }
}

// One list of fields serves both directions. Reading changes them, so transfer() cannot be const.
void CPsParamObject::marshal(XOStream& to) const {
    const_cast<CPsParamObject*>(this)->transfer(to);
}

void CPsParamObject::unmarshal(const XIStream& from) {
    transfer(from);
}

// A group's name is stored with 32 bits per character, after its length in bytes.
void pslgroupobject::marshal(XOStream& to) const {
    to(GroupVersion, uint32_t(groups.size()));
    for (const PSLGROUP& group : groups) {
        to << uint32_t(group.name.size() * sizeof(uint32_t));
        for (const wchar_t character : group.name) to << uint32_t(character);
        to(group.values[0], group.values[1]);
    }
}

void pslgroupobject::unmarshal(const XIStream& from) {
    from.skip(sizeof GroupVersion);
    // Even a group with an empty name takes three numbers: the length and two values.
    groups.assign(from.readCount(3 * sizeof(int32_t)), {});
    for (PSLGROUP& group : groups) {
        const uint32_t bytes = from.readCount(1);
        // 14 bytes give three characters. The other two bytes are skipped below, so that the
        // values start at the right place.
        group.name.resize(bytes / sizeof(uint32_t));
        for (wchar_t& character : group.name) character = wchar_t(from.pop_byte_32());
        from.skip(bytes % sizeof(uint32_t));
        from(group.values[0], group.values[1]);
    }
}

}  // namespace Vendrake
