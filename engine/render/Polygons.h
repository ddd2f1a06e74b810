#pragma once

#include <vector>

#include "engine/core/Types.h"

// Geometry for those who cut up polygons and areas.
namespace Vendrake {

struct TRIANGLE {
    FPOINT corners[3];
};

struct TCVERTEX {
    float x, y, z, rhw;
    VKCOLOR colour;
};

bool isInTriangle(const FPOINT& point, const TRIANGLE& triangle);  // not on its border

// Cuts a polygon of 3 to 300 corners into triangles. False when that cannot be done, as when its
// sides cross.
bool DecomPolygon(std::vector<FPOINT> polygon, std::vector<TRIANGLE>& triangles);
// The same as vertices of one colour, three for each triangle.
bool DecomPolygon(std::vector<FPOINT> polygon, VKCOLOR colour, std::vector<TCVERTEX>& vertices);

// What of a polygon lies in an area.
std::vector<FPOINT> ClipPolygon(const FRECT& area, std::vector<FPOINT> polygon);

// The largest part with so many times its width as height, in the middle.
CRECT GetMaxRect(const CRECT& area, float ratio);

}  // namespace Vendrake
