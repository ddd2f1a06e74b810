#pragma once

#include "engine/core/Types.h"

// Facings as vectors on the screen, where y grows downwards.
namespace Vendrake {

VKDIRECTION DirectionOf(const FPOINT& vector);  // the nearest one; up when there is no vector
FPOINT VectorOf(VKDIRECTION direction);

}  // namespace Vendrake
