// Decodes all pictures of a DDS file: its faces, mipmap levels and slices. Any thread.
#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

#include "platform/DdsFormats.h"

namespace platform::dds {

// The bytes of a file that are still to be read.
struct MemStream {
    const uint8_t* take(uint64_t count);  // null when fewer are left

    const uint8_t* next;
    size_t left;
};

struct CDDSImage {
    enum Flag : uint32_t { CubeMap = 2, Volume = 4 };

    uint32_t width = 0;
    uint32_t height = 0;
    uint32_t depth = 1;
    uint16_t mipmaps = 0;  // levels beyond the first
    uint32_t flags = 0;
    // For an uncompressed file, its pixel format. For a compressed one, PF_B8G8R8 if `data` has no
    // alpha, otherwise PF_A8B8G8R8. Each pixel in `data` has one byte each for red, green and blue,
    // and one for alpha if the format has alpha.
    PixelFormat format = PF_UNKNOWN;
    std::vector<uint8_t> data;  // ordered by face, level and slice; the top row first
};

class DDSCodec {
public:
    // Supports DXT1 to DXT5, PF_A4R4G4B4, PF_R8G8B8, PF_B8G8R8 and PF_A8R8G8B8. Returns false for
    // any other format, and for a file that is cut off.
    bool decode(MemStream& file, CDDSImage& image) const;
};

}  // namespace platform::dds
