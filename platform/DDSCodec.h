// All pictures of a DDS file as plain pixels. Any thread.
#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

#include "platform/DdsFormats.h"

namespace platform::dds {

// The bytes that are still to be read.
struct MemStream {
    const uint8_t* take(uint64_t count);  // null when there are fewer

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
    // The format that an uncompressed file has. The pixels always are a byte each of red,
    // green, blue and, when the format has one, alpha.
    PixelFormat format = PF_UNKNOWN;
    std::vector<uint8_t> data;  // by face, then by level, then by slice; the top row first
};

class DDSCodec {
public:
    // Takes DXT1 to DXT5, PF_A4R4G4B4, PF_R8G8B8, PF_B8G8R8 and PF_A8R8G8B8. False for any other
    // file, and for one that is cut off.
    bool decode(MemStream& file, CDDSImage& image) const;
};

}  // namespace platform::dds
