#pragma once

#include <string_view>

#include "engine/core/Types.h"

// Facings as vectors on the screen, where y grows downwards.
namespace Vendrake {

VKDIRECTION DirectionOf(const FPOINT& vector);  // the nearest one; up when there is no vector
FPOINT VectorOf(VKDIRECTION direction);
// The direction that a tool's name means, such as "btm left"; up and to the left for any other.
VKDIRECTION GetDirFromString(std::wstring_view name);

}  // namespace Vendrake
