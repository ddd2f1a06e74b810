// The files that belong to a particle description: the path of the particles, and the pieces into
// which a picture breaks. The game does not read the other two kinds of files, CPsParamObject and
// pslgroupobject.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "engine/core/PObject.h"
#include "engine/particles/PSParameter.h"

namespace Vendrake {

// A key point of a Bezier curve, with its two handles.
struct PATHPOINT {
    CPOINT position;
    CPOINT tags;  // stored, but not used, like thirdTag
    CPOINT incoming;
    CPOINT outgoing;
    int32_t thirdTag = 0;  // only newer files have it, after the other fields
    template <class Archive> void fields(Archive& a) { a(position, tags, incoming, outgoing); }
};

// A path, stored either as all its points, or only as its key points. y points up.
struct CPslPathObject : PObject {
    void marshal(XOStream& to) const override;
    void unmarshal(const XIStream& from) override;

    // Returns the points of the path. The points of a curve are about `distance` apart.
    std::vector<CPOINT> Sample(float distance) const;
    bool IsCurve() const { return !isFull && !isStraight; }

    bool isFull = false;
    bool isStraight = false;  // Sample() returns only the key points
    std::vector<CPOINT> points;
    std::vector<PATHPOINT> keyPoints;
};

// A piece of a picture. Its points are fractions of the picture's size, from 0 to 1.
struct SHAPE {
    FPOINT centre;
    std::vector<FPOINT> vertices;
};

struct PSVertexsObject : PObject {
    void marshal(XOStream& to) const override;
    void unmarshal(const XIStream& from) override;

    std::array<int32_t, 4> header{1, 0, 0, 0};  // stored, but not used
    std::vector<SHAPE> shapes;
};

// The size of an emitter, and the areas and lines around it. The fields have the same meaning as in
// PSModifyParam.
struct CPsParamObject : PObject {
    void marshal(XOStream& to) const override;
    void unmarshal(const XIStream& from) override;

    float value = 0;  // stored, but not used
    float lineLength = -1;
    float rectWidth = -1;
    float rectHeight = -1;
    std::vector<CRECT> blindAreas;
    std::vector<LINE> blockLines;
    std::vector<LINE> reflectLines;

private:
    template <class Archive> void transfer(Archive& a) {
        int32_t version = 1;  // all versions have the same fields
        a(version, value, lineLength, rectWidth, rectHeight, blindAreas, blockLines, reflectLines);
    }
};

// Groups of particle descriptions. The game does not read them.
struct pslgroupobject : PObject {
    struct PSLGROUP {
        std::wstring name;
        std::array<int32_t, 2> values{};
    };

    void marshal(XOStream& to) const override;
    void unmarshal(const XIStream& from) override;

    std::vector<PSLGROUP> groups;
};

}  // namespace Vendrake
