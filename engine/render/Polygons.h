#pragma once

#include <vector>

#include "engine/core/Types.h"

// Functions that divide polygons and areas.
namespace Vendrake {

struct TRIANGLE {
    FPOINT corners[3];
};

struct TCVERTEX {
    float x, y, z, rhw;
    VKCOLOR colour;
};

bool isInTriangle(const FPOINT& point, const TRIANGLE& triangle);  // false on the border

// Divides a polygon of 3 to 300 corners into triangles. Returns false when that is impossible, for
// example because its sides cross; `triangles` may then already have got some of them.
bool DecomPolygon(std::vector<FPOINT> polygon, std::vector<TRIANGLE>& triangles);
// Does the same, but returns three vertices of one colour for each triangle.
bool DecomPolygon(std::vector<FPOINT> polygon, VKCOLOR colour, std::vector<TCVERTEX>& vertices);

// Returns the part of the polygon that is inside the area.
std::vector<FPOINT> ClipPolygon(const FRECT& area, std::vector<FPOINT> polygon);

// Returns the largest rectangle in the middle of the area whose height is `ratio` times its width.
CRECT GetMaxRect(const CRECT& area, float ratio);

}  // namespace Vendrake
