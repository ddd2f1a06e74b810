#pragma once

#include <memory>
#include <vector>

#include "engine/core/Types.h"

namespace Vendrake {

class Renderer;
enum VKFILLMODE : int;

enum VKSHAPE_TYPE { SHAPE_CIRCLE = 0, SHAPE_POLYGON = 1 };

// An area of the map or of a picture.
class VKIShape {
public:
    virtual ~VKIShape() = default;
    virtual VKSHAPE_TYPE GetType() const = 0;
    virtual bool IsVaild() const = 0;  // it covers something
    virtual bool IsPointIn(int x, int y) const = 0;
    virtual float DistanceTo(int x, int y) const = 0;  // to its border
    // The shape with its border moved outwards; null when it covers nothing.
    virtual std::unique_ptr<VKIShape> Extension(int distance) const = 0;
    // For those who build maps. The renderer draws neither circles nor polygons: all that is seen
    // is the handle of a circle, a box around its rightmost point that reaches so far to each side.
    virtual void Render(Renderer&, const CRECT& /*view*/, VKCOLOR, VKFILLMODE,
                        int /*handle*/) const {}
};

struct VKCircle : VKIShape {
    VKCircle(CPOINT centre, int radius) : centre(centre), radius(radius) {}
    VKSHAPE_TYPE GetType() const override { return SHAPE_CIRCLE; }
    bool IsVaild() const override { return radius >= 1; }
    bool IsPointIn(int x, int y) const override { return DistanceTo(x, y) < 0; }
    float DistanceTo(int x, int y) const override;  // negative inside
    std::unique_ptr<VKIShape> Extension(int distance) const override;
    void Render(Renderer& renderer, const CRECT& view, VKCOLOR colour, VKFILLMODE fill,
                int handle) const override;

    CPOINT centre;
    int radius;
};

// The last point is joined with the first.
struct VKPolygon : VKIShape {
    VKPolygon() = default;
    explicit VKPolygon(std::vector<CPOINT> points) : points(std::move(points)) {}
    VKSHAPE_TYPE GetType() const override { return SHAPE_POLYGON; }
    bool IsVaild() const override { return points.size() >= 3; }
    bool IsPointIn(int x, int y) const override;
    float DistanceTo(int x, int y) const override;
    std::unique_ptr<VKIShape> Extension(int distance) const override;

    std::vector<CPOINT> points;
};

// Files may hold any number. These are kept so small that sums of them always fit.
void LimitPlace(CPOINT& point);
void LimitPlace(CRECT& area);

// Whether they share more than a border.
inline bool IsRectCross(const CRECT& a, const CRECT& b) {
    return a.left < b.right && a.right > b.left && a.top < b.bottom && a.bottom > b.top;
}

// A place on the map in the grid of the ground, whose lines run diagonally on the screen.
CPOINT TransToDiamondRadix(int x, int y);

// Where an object stands, as far as it matters for the order of drawing.
struct SortBaseRectType {
    SortBaseRectType() = default;
    // It stands on a line on the ground, which is relative to its location.
    SortBaseRectType(const CPOINT& location, const VKBase& line, const CRECT& bounds);

    // To be drawn before the other, as far as the two of them go.
    bool IsBehind(const SortBaseRectType& other) const;

    CRECT foot;    // the line's ends in the grid of the ground: see TransToDiamondRadix
    CRECT bounds;  // on the map; objects apart from one another have no order
    int baseY = 0;
};

constexpr bool IsPower2(int number) {
    return number > 0 && (number & (number - 1)) == 0;
}

// Cuts an area into pieces of which textures can be made, row by row and from (0, 0) on.
std::vector<CRECT> PartitionRectToPower2(const CRECT& area);

}  // namespace Vendrake
