// Pixel formats for the DDS decoder, and the size in bytes of a picture in each format. Picture.h
// has the formats that textures can have. Any thread.
#pragma once

#include <array>
#include <cstdint>

namespace platform::dds {

// The name of a packed format, such as PF_R5G6B5, lists its channels from the highest bits to the
// lowest.
enum PixelFormat : int {
    PF_UNKNOWN,
    PF_L8,
    PF_L16,
    PF_A8,
    PF_A4L4,
    PF_BYTE_LA,
    PF_R5G6B5,
    PF_B5G6R5,
    PF_A4R4G4B4,
    PF_A1R5G5B5,
    PF_R8G8B8,
    PF_B8G8R8,
    PF_A8R8G8B8,
    PF_A8B8G8R8,
    PF_B8G8R8A8,
    PF_A2R10G10B10,
    PF_A2B10G10R10,
    PF_DXT1,
    PF_DXT2,
    PF_DXT3,
    PF_DXT4,
    PF_DXT5,
    PF_FLOAT16_RGB,
    PF_FLOAT16_RGBA,
    PF_FLOAT32_RGB,
    PF_FLOAT32_RGBA,
    PF_X8R8G8B8,
    PF_X8B8G8R8,
    PF_R8G8B8A8,
    PF_DEPTH,
    PF_SHORT_RGBA,
    PF_R3G3B2,
    PF_FLOAT16_R,
    PF_FLOAT32_R,
    PF_SHORT_GR,
    PF_FLOAT16_GR,
    PF_FLOAT32_GR,
    PF_SHORT_RGB,
    PF_PVRTC_RGB2,
    PF_PVRTC_RGBA2,
    PF_PVRTC_RGB4,
    PF_PVRTC_RGBA4,
    PF_R8,
    PF_RG8,
    PF_COUNT
};

// Both return PF_UNKNOWN when no format matches. `masks` are those of red, green, blue and alpha.
PixelFormat convertFourCCFormat(uint32_t fourCC);
PixelFormat convertPixelFormat(uint32_t bits, const std::array<uint32_t, 4>& masks);

// A number outside the enumeration counts as PF_UNKNOWN.
bool hasAlpha(PixelFormat format);
bool isCompressed(PixelFormat format);
uint32_t getNumElemBytes(PixelFormat format);  // per pixel; 0 for a compressed format
uint32_t getNumElemBits(PixelFormat format);
std::array<uint32_t, 4> getBitMasks(PixelFormat format);
std::array<int, 4> getBitDepths(PixelFormat format);

// getMemorySize() returns the bytes of one mipmap level, and calculateSize() those of all faces. A
// face has a first level, followed by `mipmaps` levels with half the sides of the one before.
uint64_t getMemorySize(uint32_t width, uint32_t height, uint32_t depth, PixelFormat format);
uint64_t calculateSize(uint32_t mipmaps, uint32_t faces, uint32_t width, uint32_t height,
                       uint32_t depth, PixelFormat format);

}  // namespace platform::dds
