#pragma once

#include <cstddef>
#include <memory>

#include "engine/render/Renderer.h"

namespace platform {
class Texture;
}

namespace Vendrake {

// What the renderer takes from the bytes of a picture file: PVR, ATC, DDS, PNG, JPEG or TGA.

// Null when the file is none of these, is broken, or GL cannot take it.
std::shared_ptr<platform::Texture> LoadTexture(const void* file, size_t size);

// The format that the file suggests; nothing when it has no opinion.
VKTEXTURE_FORMAT TextureFormatOfFile(const void* file, size_t size);

// How long a row of pixels is in a format; 0 when that is not known.
int RowBytes(VKTEXTURE_FORMAT format, int width);

}  // namespace Vendrake
