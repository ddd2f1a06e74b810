#include <png.h>

#include <algorithm>
#include <cstdio>
#include <memory>

#include "platform/Picture.h"

namespace platform {

namespace {

// The bytes of all rows as they are before compression; 0 when the header makes no sense.
uint64_t unpackedSize(const uint8_t* file, uint64_t width, uint64_t height) {
    static constexpr int channels[] = {1, 0, 3, 1, 2, 0, 4};  // by colour type
    const int depth = file[24];
    const int type = file[25];
    return type > 6 ? 0 : height * (1 + (width * depth * channels[type] + 7) / 8);
}

}  // namespace

std::optional<Picture> decodePng(const void* data, size_t size) {
    constexpr size_t headerSize = 33;
    constexpr uint64_t mostCompression = 1032;  // what the format's compression can reach
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    if (size < headerSize || !png_image_begin_read_from_memory(&image, data, size)) {
        return std::nullopt;
    }
    const std::unique_ptr<png_image, void (*)(png_image*)> freed(&image, png_image_free);
    if (unpackedSize(static_cast<const uint8_t*>(data), image.width, image.height) >
        size * mostCompression) {
        return std::nullopt;
    }
    image.flags |= PNG_IMAGE_FLAG_16BIT_sRGB;
    const bool alpha = image.format & PNG_FORMAT_FLAG_ALPHA;
    image.format = alpha ? PNG_FORMAT_RGBA : PNG_FORMAT_RGB;
    Picture picture{alpha ? PixelFormat::Rgba8888 : PixelFormat::Rgb888,
                    int(image.width),
                    int(image.height),
                    {},
                    {}};
    picture.pixels.resize(PNG_IMAGE_SIZE(image));
    if (!png_image_finish_read(&image, nullptr, picture.pixels.data(), 0, nullptr)) {
        return std::nullopt;
    }
    return picture;
}

std::vector<uint8_t> encodePng(const Picture& picture) {
    const bool alpha = picture.format == PixelFormat::Rgba8888;
    if (!isComplete(picture) || (!alpha && picture.format != PixelFormat::Rgb888)) return {};
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = picture.width;
    image.height = picture.height;
    image.format = alpha ? PNG_FORMAT_RGBA : PNG_FORMAT_RGB;

    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
    std::vector<uint8_t> file(size);
    if (!png_image_write_to_memory(&image, file.data(), &size, 0, picture.pixels.data(), 0,
                                   nullptr)) {
        return {};
    }
    file.resize(size);
    return file;
}

bool savePng(const Picture& picture, const std::string& path) {
    const std::vector<uint8_t> bytes = encodePng(picture);
    if (bytes.empty()) return false;
    std::FILE* file = std::fopen(path.c_str(), "wb");
    if (!file) return false;
    const bool written = std::fwrite(bytes.data(), 1, bytes.size(), file) == bytes.size();
    return std::fclose(file) == 0 && written;
}

}  // namespace platform
