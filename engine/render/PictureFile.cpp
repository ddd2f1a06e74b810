/*
 * Decodes the bytes of a picture file, first as compressed blocks and otherwise with the general
 * decoder. The bytes stay beside the result, so that a texture can be decoded again from them
 * later. Separately from this, header fields alone serve to detect a file's type and suggest a
 * texture format, and small helpers convert format numbers and calculate row sizes.
 */
#include "engine/render/PictureFile.h"

#include <cstdint>
#include <cstring>

#include "platform/BlockDecoders.h"
#include "platform/Log.h"
#include "platform/Texture.h"

namespace Vendrake {
namespace {

constexpr bool isDxt(VKTEXTURE_FORMAT format) {  // "DXT1" to "DXT5"
    // The digit is the top byte, because the code is stored little-endian: 0x31 in DXT1, 0x35 in
    // DXT5. The mask checks the three letters below it.
    return format >= 0x31545844 && format <= 0x35545844 && (format & 0xFFFFFF) == 0x545844;
}

// Reads the header of a picture file. number() reads a little-endian number, or returns 0 beyond
// the end of the file.
struct Header {
    uint32_t number(size_t at, size_t length) const {
        uint32_t value = 0;
        // Missing fields count as 0, so callers may read a short file without checking its size.
        // `length` must not exceed 4.
        if (at + length <= size) std::memcpy(&value, bytes + at, length);
        return value;
    }

    const uint8_t* bytes;
    size_t size;
};

VKTEXTURE_FORMAT formatOfDds(const Header& file) {
    enum : uint32_t { HAS_FOURCC = 0x4, HAS_COLOURS = 0x40 };
    const uint32_t flags = file.number(80, 4);
    // The four-letter code is returned as it stands, even if VKTEXTURE_FORMAT has no name for it.
    // Without a code, only 16-bit colours get a 16-bit format, chosen by whether the alpha mask is
    // zero.
    if (flags & HAS_FOURCC) return static_cast<VKTEXTURE_FORMAT>(file.number(84, 4));
    if (!(flags & HAS_COLOURS) || file.number(88, 4) != 16) return TEXTURE_FORMAT_ARGB8888;
    return file.number(104, 4) ? TEXTURE_FORMAT_ARGB4444 : TEXTURE_FORMAT_RGB565;
}

VKTEXTURE_FORMAT suggestedFormat(VKIMAGE_FILEFORMAT type, const Header& file) {
    constexpr size_t BmpPixelBits = 28, PngChannelBits = 24;
    if (type == IMAGE_DDS) return formatOfDds(file);
    // The BMP field counts the bits of a pixel, but the PNG field those of one channel, hence the
    // different limits.
    const bool isCoarse = (type == IMAGE_BMP && file.number(BmpPixelBits, 2) <= 16) ||
                          (type == IMAGE_PNG && file.number(PngChannelBits, 1) <= 4);
    return isCoarse ? TEXTURE_FORMAT_ARGB4444 : TEXTURE_FORMAT_ARGB8888;
}

// Whether a PVR file contains plain pixels. Such files have the same mark as compressed ones.
bool isPlainPvr(const Header& file) {
    constexpr uint32_t Mark = 0x21525650;  // "PVR!"
    const uint32_t pixelBits = file.number(24, 4);
    return file.size >= 52 && file.number(44, 4) == Mark && pixelBits != 2 && pixelBits != 4;
}

std::optional<platform::Picture> decode(const XBuffer& file, unsigned driverForms) {
    if (file.empty()) return std::nullopt;
    const uint8_t* const bytes = file.constbegin();
    auto blocks =
        isPlainPvr({bytes, file.size()}) ? std::nullopt : platform::readBlocks(bytes, file.size());
    if (!blocks) return platform::decodePicture(bytes, file.size());
    if (blocks->format == platform::PixelFormat::Etc1)
        platform::log(platform::LogPriority::Debug, "main", "---------------------%d, %d, %d",
                      int(blocks->alpha.size()), blocks->width, blocks->height);
    platform::decodeForDriver(*blocks, driverForms);
    return blocks;
}

}  // namespace

// `bytes` is declared before `picture`, so it is initialised first. decode() must read this
// member, because `file` has been moved from.
PictureFile::PictureFile(XBuffer file, unsigned driverForms)
    : bytes(std::move(file)), picture(decode(bytes, driverForms)) {}

void PictureReadTask::Execute() {
    AsyncReadTask::Execute();
    file_ = {std::move(buffer_), driverForms_};
}

// The texture keeps the file, not the pixels. If the GL context is lost, the file is decoded again.
std::shared_ptr<platform::Texture> MakeTexture(const PictureFile& file) {
    if (!file.picture) return nullptr;
    // The function holds its own XBuffer, so it does not depend on `file`. It asks for the
    // driver's forms anew each time it is called.
    return platform::Texture::create(*file.picture, [bytes = file.bytes] {
        return decode(bytes, platform::Texture::compressedForms());
    });
}

bool GetCreateTextureFormatFromFileInMemory(const void* file, size_t size, VKIMAGE_INFO& info) {
    struct Kind {
        uint16_t start;
        size_t fewestBytes;
        VKIMAGE_FILEFORMAT type;
    };
    // `start` is the first two bytes as a little-endian number, so 0x4D42 stands for "BM". An
    // empty file also reads as 0x0000; only the minimum of 2 bytes keeps it from passing as a TGA.
    constexpr Kind Kinds[] = {{0x0000, 2, IMAGE_TGA},
                              {0x4444, 98, IMAGE_DDS},
                              {0x4D42, 15, IMAGE_BMP},
                              {0x5089, 32, IMAGE_PNG},
                              {0xD8FF, 2, IMAGE_JPEG}};
    const Header header{static_cast<const uint8_t*>(file), size};
    for (const Kind& kind : Kinds) {
        if (size < kind.fewestBytes || header.number(0, 2) != kind.start) continue;
        info = {kind.type, suggestedFormat(kind.type, header)};
        return true;
    }
    return false;
}

platform::PixelFormat GetPlatformPixelFormat(VKTEXTURE_FORMAT format) {
    if (format == TEXTURE_FORMAT_ARGB8888) return platform::PixelFormat::Rgba8888;
    if (format == TEXTURE_FORMAT_RGB565) return platform::PixelFormat::Rgb565;
    if (format == TEXTURE_FORMAT_ARGB4444) return platform::PixelFormat::Rgba4444;
    return static_cast<platform::PixelFormat>(format);
}

platform::PixelFormat GetPlatformPixelFormat(VKPIXEL_FORMAT format) {
    if (format == PIXEL_RGBA8888) return platform::PixelFormat::Rgba8888;
    if (format == PIXEL_RGB565) return platform::PixelFormat::Rgb565;
    if (format == PIXEL_RGBA4444) return platform::PixelFormat::Rgba4444;
    return static_cast<platform::PixelFormat>(format);
}

int RowBytes(VKTEXTURE_FORMAT format, int width) {
    // A width of 5 needs 10 bytes in ARGB4444, padded to 12. In DXT formats it takes 2 blocks of 4
    // pixels: 16 bytes for DXT1, 32 for the others.
    const int blocks = (width + 3) / 4;
    if (format == TEXTURE_FORMAT_ARGB8888) return width * 4;
    if (format == TEXTURE_FORMAT_ARGB4444) return (width * 2 + 3) / 4 * 4;
    if (!isDxt(format)) return 0;
    return blocks * (format == 0x31545844 ? 8 : 16);
}

}  // namespace Vendrake
