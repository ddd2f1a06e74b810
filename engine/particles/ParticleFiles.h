// The files beside a particle description: the path that particles take, and the shapes into which
// a picture breaks; and two that only editors keep.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "engine/core/PObject.h"
#include "engine/particles/PSParameter.h"

namespace Vendrake {

// A point on a curve, with the handles that draw the curve towards them.
struct PATHPOINT {
    CPOINT position;
    CPOINT tags;  // only kept, as the third
    CPOINT incoming;
    CPOINT outgoing;
    int32_t thirdTag = 0;  // follows the fields in newer files
    template <class Archive> void fields(Archive& a) { a(position, tags, incoming, outgoing); }
};

// A path, where y points up: either all its points, or those that a curve goes through.
struct CPslPathObject : PObject {
    void marshal(XOStream& to) const override;
    void unmarshal(const XIStream& from) override;

    // A point for every so many units of the curve.
    std::vector<CPOINT> Sample(float distance) const;
    bool IsCurve() const { return !isFull && !isStraight; }

    bool isFull = false;
    bool isStraight = false;  // between the key points
    std::vector<CPOINT> points;
    std::vector<PATHPOINT> keyPoints;
};

// A piece of a picture, in parts of the picture from 0 to 1.
struct SHAPE {
    FPOINT centre;
    std::vector<FPOINT> vertices;
};

struct PSVertexsObject : PObject {
    void marshal(XOStream& to) const override;
    void unmarshal(const XIStream& from) override;

    std::array<int32_t, 4> header{1, 0, 0, 0};  // only kept
    std::vector<SHAPE> shapes;
};

// How large an emitter is and what lies around it, as PSModifyParam has them.
struct CPsParamObject : PObject {
    void marshal(XOStream& to) const override;
    void unmarshal(const XIStream& from) override;

    float value = 0;  // only kept
    float lineLength = -1;
    float rectWidth = -1;
    float rectHeight = -1;
    std::vector<CRECT> blindAreas;
    std::vector<LINE> blockLines;
    std::vector<LINE> reflectLines;

private:
    template <class Archive> void transfer(Archive& a) {
        int32_t version = 1;  // all are read alike
        a(version, value, lineLength, rectWidth, rectHeight, blindAreas, blockLines, reflectLines);
    }
};

// Descriptions that belong together.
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
