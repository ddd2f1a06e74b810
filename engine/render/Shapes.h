#pragma once

#include <memory>
#include <vector>

#include "engine/core/Types.h"

namespace Vendrake {

class Renderer;
enum VKFILLMODE : int;

enum VKSHAPE_TYPE { SHAPE_CIRCLE = 0, SHAPE_POLYGON = 1 };

// An area on the map or in a picture.
class VKIShape {
public:
    virtual ~VKIShape() = default;
    virtual VKSHAPE_TYPE GetType() const = 0;
    virtual bool IsVaild() const = 0;  // whether it has any content
    virtual bool IsPointIn(int x, int y) const = 0;
    virtual float DistanceTo(int x, int y) const = 0;  // distance to the border
    // Returns the shape with its border moved outwards, or null for a polygon with fewer than three
    // corners. Equal points in succession count as one corner.
    virtual std::unique_ptr<VKIShape> Extension(int distance) const = 0;
    // For map editors. This renderer cannot draw circles or polygons. It only draws the handle of a
    // circle: a box around the rightmost point, with a distance of `handle` to each side.
    virtual void Render(Renderer&, const CRECT& /*view*/, VKCOLOR, VKFILLMODE,
                        int /*handle*/) const {}
};

struct VKCircle : VKIShape {
    VKCircle(CPOINT centre, int radius) : centre(centre), radius(radius) {}
    VKSHAPE_TYPE GetType() const override { return SHAPE_CIRCLE; }
    bool IsVaild() const override { return radius >= 1; }
    bool IsPointIn(int x, int y) const override { return DistanceTo(x, y) < 0; }
    float DistanceTo(int x, int y) const override;  // negative inside the circle
    std::unique_ptr<VKIShape> Extension(int distance) const override;
    void Render(Renderer& renderer, const CRECT& view, VKCOLOR colour, VKFILLMODE fill,
                int handle) const override;

    CPOINT centre;
    int radius;
};

// The last point is connected to the first.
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

// Limit coordinates that were read from a file, so that adding them cannot overflow.
void LimitPlace(CPOINT& point);
void LimitPlace(CRECT& area);

// Whether the areas overlap. Touching borders do not count.
inline bool IsRectCross(const CRECT& a, const CRECT& b) {
    return a.left < b.right && a.right > b.left && a.top < b.bottom && a.bottom > b.top;
}

// Converts a position on the map to the grid of the ground, whose lines are diagonal on the screen.
CPOINT TransToDiamondRadix(int x, int y);

// The place of an object on the ground. The world sorts objects by it for drawing.
struct SortBaseRectType {
    SortBaseRectType() = default;
    // `line` is the line on the ground where the object stands, relative to `location`.
    SortBaseRectType(const CPOINT& location, const VKBase& line, const CRECT& bounds);

    // Whether this object must be drawn before the other one.
    bool IsBehind(const SortBaseRectType& other) const;

    CRECT foot;    // the ends of the line, converted by TransToDiamondRadix()
    CRECT bounds;  // area on the map; the order matters only if these areas overlap
    int baseY = 0;
};

constexpr bool IsPower2(int number) {
    return number > 0 && (number & (number - 1)) == 0;
}

// Divides an area into pieces that are suitable as textures. They are returned row by row, and
// their coordinates begin at (0, 0).
std::vector<CRECT> PartitionRectToPower2(const CRECT& area);

}  // namespace Vendrake
