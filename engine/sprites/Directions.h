#pragma once

#include <string_view>

#include "engine/core/Types.h"

// Directions as vectors on the screen, where y grows downwards, and by their names.
namespace Vendrake {

VKDIRECTION DirectionOf(const FPOINT& vector);  // the nearest direction; DIR_UP for a zero vector
FPOINT VectorOf(VKDIRECTION direction);
// Converts a name such as "btm left". Returns DIR_UP_LEFT for an unknown name.
VKDIRECTION GetDirFromString(std::wstring_view name);

}  // namespace Vendrake
