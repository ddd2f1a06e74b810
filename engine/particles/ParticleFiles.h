// The files beside a particle description: the path that particles take, and the shapes into which
// a picture breaks.
#pragma once

#include <vector>

#include "engine/core/PObject.h"
#include "engine/core/Types.h"

namespace Vendrake {

// A point on a curve, with the handles that draw the curve towards them.
struct PATHPOINT {
    CPOINT position;
    CPOINT tags;
    CPOINT incoming;
    CPOINT outgoing;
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

    std::vector<SHAPE> shapes;
};

}  // namespace Vendrake
