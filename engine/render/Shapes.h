#pragma once

#include <memory>
#include <vector>

#include "engine/core/Types.h"

namespace Vendrake {

class Renderer;
enum VKFILLMODE : int;

enum VKSHAPE_TYPE { SHAPE_CIRCLE = 0, SHAPE_POLYGON = 1 };

// A circle or a polygon.
class VKIShape {
public:
    virtual ~VKIShape() = default;
    virtual VKSHAPE_TYPE GetType() const = 0;
    virtual bool IsVaild() const = 0;  // true: a radius of at least 1, or at least three points
    virtual bool IsPointIn(int x, int y) const = 0;
    // Distance to the border. Inside a circle it is negative, but not inside a polygon.
    virtual float DistanceTo(int x, int y) const = 0;
    // Returns the shape with its border moved outwards, or null for a polygon with fewer than three
    // corners. Equal points in succession count as one corner.
    virtual std::unique_ptr<VKIShape> Extension(int distance) const = 0;
    // Draws only the handle of a circle: a box around the circle's rightmost point, which reaches
    // `handle` pixels to each side. With `handle` 0, draws nothing.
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

// These limit coordinates, for example from a file, so that adding two of them cannot overflow.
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

    // Whether this object is behind the other one, so that it is drawn first. Two objects can each
    // be behind the other.
    bool IsBehind(const SortBaseRectType& other) const;

    // The ends of the object's line on the ground, converted by TransToDiamondRadix(), are two
    // opposite corners of this area.
    CRECT foot;
    CRECT bounds;  // area on the map; objects with separate areas are never behind each other
    int baseY = 0;
};

constexpr bool IsPower2(int number) {
    return number > 0 && (number & (number - 1)) == 0;
}

// Divides an area into pieces for textures, each at most 512 pixels wide and high. They are
// returned row by row, and their coordinates begin at (0, 0).
std::vector<CRECT> PartitionRectToPower2(const CRECT& area);

}  // namespace Vendrake
