#include "engine/render/PictureFile.h"

#include <cstdint>
#include <cstring>
#include <string_view>

#include "platform/Texture.h"

namespace Vendrake {
namespace {

constexpr bool isDxt(VKTEXTURE_FORMAT format) {  // "DXT1" to "DXT5"
    return format >= 0x31545844 && format <= 0x35545844 && (format & 0xFFFFFF) == 0x545844;
}

VKTEXTURE_FORMAT formatOfDds(std::string_view file) {
    enum : uint32_t { HasFourCC = 0x4, HasColours = 0x40 };
    constexpr size_t headerSize = 128;
    if (file.size() < headerSize) return TEXTURE_FORMAT_NONE;
    const auto word = [file](size_t at) {
        uint32_t value;
        std::memcpy(&value, &file[at], sizeof value);
        return value;
    };
    const uint32_t flags = word(80);
    if (flags & HasFourCC) return static_cast<VKTEXTURE_FORMAT>(word(84));
    if (!(flags & HasColours) || word(88) != 16) return TEXTURE_FORMAT_ARGB8888;
    return word(104) ? TEXTURE_FORMAT_ARGB4444 : TEXTURE_FORMAT_RGB565;
}

}  // namespace

std::shared_ptr<platform::Texture> LoadTexture(const void* file, size_t size) {
    if (auto blocks = platform::readBlocks(file, size))
        return platform::Texture::create(std::move(*blocks));
    const auto* bytes = static_cast<const uint8_t*>(file);
    return platform::Texture::decode({bytes, bytes + size});
}

VKTEXTURE_FORMAT TextureFormatOfFile(const void* file, size_t size) {
    constexpr size_t pngBitDepth = 24;
    const std::string_view bytes(static_cast<const char*>(file), size);
    if (bytes.substr(0, 4) == "DDS ") return formatOfDds(bytes);
    if (bytes.substr(0, 4) == "\x89PNG" && size > pngBitDepth && bytes[pngBitDepth] <= 4)
        return TEXTURE_FORMAT_ARGB4444;
    return TEXTURE_FORMAT_ARGB8888;
}

int RowBytes(VKTEXTURE_FORMAT format, int width) {
    const int blocks = (width + 3) / 4;
    if (format == TEXTURE_FORMAT_ARGB8888) return width * 4;
    if (format == TEXTURE_FORMAT_ARGB4444) return (width * 2 + 3) / 4 * 4;
    if (!isDxt(format)) return 0;
    return blocks * (format == 0x31545844 ? 8 : 16);
}

}  // namespace Vendrake
