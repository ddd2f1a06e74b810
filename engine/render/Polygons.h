#pragma once

#include <vector>

#include "engine/core/Types.h"

// Functions for polygons, triangles and rectangles.
namespace Vendrake {

struct TRIANGLE {
    FPOINT corners[3];
};

struct TCVERTEX {
    float x, y, z, rhw;
    VKCOLOR colour;
};

bool isInTriangle(const FPOINT& point, const TRIANGLE& triangle);  // false on the border

// Divides a polygon of 3 to 300 corners into triangles, and adds them to `triangles`. Returns false
// when it finds no way to divide the polygon; some triangles may then have been added already.
bool DecomPolygon(std::vector<FPOINT> polygon, std::vector<TRIANGLE>& triangles);
// Divides the polygon, and adds three vertices of the given colour for each triangle. Returns
// false, and adds none, when the polygon cannot be divided.
bool DecomPolygon(std::vector<FPOINT> polygon, VKCOLOR colour, std::vector<TCVERTEX>& vertices);

// Returns the part of the polygon that is inside the area.
std::vector<FPOINT> ClipPolygon(const FRECT& area, std::vector<FPOINT> polygon);

// Returns the largest rectangle that fits into the middle of `area`. Its height is `ratio` times
// its width.
CRECT GetMaxRect(const CRECT& area, float ratio);

}  // namespace Vendrake
