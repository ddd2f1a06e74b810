/*
 * Decodes PNG files with libpng's row by row interface and encodes them with its simpler png_image
 * interface. For decoding, a Reader feeds the file's bytes to libpng through take(), and read()
 * has libpng convert whatever is stored to 8-bit RGB or RGBA. A Reader serves for one file and one
 * call of read(), since it moves through the bytes as it goes. savePng() writes what encodePng()
 * returns.
 */
#include <png.h>

#include <csetjmp>
#include <cstdio>
#include <cstring>

#include "platform/Picture.h"

namespace platform {

namespace {

// The highest ratio that the format's compression reaches.
constexpr uint64_t MostCompression = 1032;

// libpng reports an error through a function that must not return, so this function jumps back to
// Reader::read().
class Reader {
public:
    Reader(const void* data, size_t size) : next_(static_cast<const uint8_t*>(data)), left_(size) {}
    // Runs after a failure too: the jump lands in read(), while the Reader belongs to the caller.
    // libpng accepts null structs here.
    ~Reader() { png_destroy_read_struct(&file_, &info_, nullptr); }
    Reader(const Reader&) = delete;
    Reader& operator=(const Reader&) = delete;

    bool read(Picture& picture);

private:
    static void fail(png_structp file, png_const_charp) { png_longjmp(file, 1); }
    // Warnings are dropped and decoding goes on.
    static void ignore(png_structp, png_const_charp) {}
    static void take(png_structp file, png_bytep to, size_t count);

    const uint8_t* next_;
    size_t left_;
    // Must be declared before info_, which is created from it. If this is null, info_ becomes null
    // as well, so read() needs to test only info_.
    png_structp file_ = png_create_read_struct(PNG_LIBPNG_VER_STRING, nullptr, fail, ignore);
    png_infop info_ = png_create_info_struct(file_);
};

void Reader::take(png_structp file, png_bytep to, size_t count) {
    Reader& reader = *static_cast<Reader*>(png_get_io_ptr(file));
    // libpng expects exactly `count` bytes. png_error() does not return, so nothing is copied from
    // beyond the end.
    if (count > reader.left_) png_error(file, "cut off");
    std::memcpy(to, reader.next_, count);
    reader.next_ += count;
    reader.left_ -= count;
}

// No local variable may need a destructor, as the jump would skip it. The colours stay as they are
// stored, whatever the file says about its gamma.
bool Reader::read(Picture& picture) {
    if (!info_) return false;
    // Has to precede the calls below, because an error in one of them jumps here. The picture may
    // be half filled by then, and decodePng() discards it.
    if (setjmp(png_jmpbuf(file_))) return false;
    png_set_read_fn(file_, this, take);
    png_set_user_limits(file_, LongestSide, LongestSide);
    png_read_info(file_, info_);
    picture.width = int(png_get_image_width(file_, info_));
    picture.height = int(png_get_image_height(file_, info_));
    // Must come before the pixels are allocated. If 100 bytes are left after the header, they can
    // unpack to 103200 bytes at most.
    if (png_get_rowbytes(file_, info_) * picture.height > left_ * MostCompression) return false;

    // Together these three turn palettes, grey, low bit depths and 16-bit channels into 8-bit RGB,
    // with a fourth channel if the file has transparency.
    png_set_expand(file_);
    png_set_scale_16(file_);
    png_set_gray_to_rgb(file_);
    const int passes = png_set_interlace_handling(file_);
    // From here on, libpng reports the channels and row size of the converted pixels, not of the
    // stored ones.
    png_read_update_info(file_, info_);
    const bool alpha = png_get_channels(file_, info_) == 4;
    picture.format = alpha ? PixelFormat::Rgba8888 : PixelFormat::Rgb888;
    const size_t row = png_get_rowbytes(file_, info_);
    picture.pixels.resize(row * picture.height);
    // An interlaced file takes several passes, each of which adds pixels to the same rows, so the
    // rows must be kept between passes. Chunks after the pixels are not read.
    for (int pass = 0; pass < passes; ++pass)
        for (int y = 0; y < picture.height; ++y)
            png_read_row(file_, &picture.pixels[row * y], nullptr);
    return true;
}

}  // namespace

std::optional<Picture> decodePng(const void* data, size_t size) {
    Picture picture;
    if (!Reader(data, size).read(picture)) return std::nullopt;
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

    // An upper bound for the file's size. The call below takes it as the capacity of the buffer
    // and replaces it by the number of bytes written.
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
    // Closing writes out what is still buffered, so it can fail even if fwrite() did not. It
    // stands first so that the file is closed in either case.
    return std::fclose(file) == 0 && written;
}

}  // namespace platform
