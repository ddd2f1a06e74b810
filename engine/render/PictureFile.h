#pragma once

#include <cstddef>
#include <memory>

#include "engine/render/Renderer.h"

namespace platform {
class Texture;
enum class PixelFormat;
}  // namespace platform

namespace Vendrake {

// What the renderer takes from the bytes of a picture file: PVR, ATC, DDS, PNG, JPEG or TGA.

// Null when the file is none of these, is broken, or GL cannot take it.
std::shared_ptr<platform::Texture> LoadTexture(const void* file, size_t size);

enum VKIMAGE_FILEFORMAT { IMAGE_BMP, IMAGE_JPEG, IMAGE_TGA, IMAGE_PNG, IMAGE_DDS };

struct VKIMAGE_INFO {
    VKIMAGE_FILEFORMAT type = IMAGE_TGA;
    VKTEXTURE_FORMAT format = TEXTURE_FORMAT_ARGB8888;  // that the file suggests
};

// The kind of a file by its first bytes. False, with the info as it was, when they say nothing or
// are too few for that kind.
bool GetCreateTextureFormatFromFileInMemory(const void* file, size_t size, VKIMAGE_INFO& info);

// Numbers that the engine has no name for count as those of the platform.
platform::PixelFormat GetPlatformPixelFormat(VKTEXTURE_FORMAT format);
platform::PixelFormat GetPlatformPixelFormat(VKPIXEL_FORMAT format);

// How long a row of pixels is in a format; 0 when that is not known.
int RowBytes(VKTEXTURE_FORMAT format, int width);

}  // namespace Vendrake
