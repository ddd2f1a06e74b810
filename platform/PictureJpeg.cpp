#include <csetjmp>
#include <cstdio>

#include <jerror.h>
#include <jpeglib.h>

#include "platform/Log.h"
#include "platform/Picture.h"

namespace platform {

namespace {

// libjpeg reports an error through a function that must not return, so this function jumps back
// into read().
struct Reader {
    jpeg_error_mgr errors{};
    jpeg_decompress_struct file{};
    std::jmp_buf failed{};
    bool cutOff = false;

    Reader() {
        file.err = jpeg_std_error(&errors);
        file.client_data = this;
        errors.error_exit = [](j_common_ptr info) {
            std::longjmp(static_cast<Reader*>(info->client_data)->failed, 1);
        };
        errors.emit_message = [](j_common_ptr info, int) {
            const int message = info->err->msg_code;
            if (message == JWRN_JPEG_EOF || message == JWRN_HIT_MARKER) {
                static_cast<Reader*>(info->client_data)->cutOff = true;
            }
        };
    }
    ~Reader() { jpeg_destroy_decompress(&file); }
    Reader(const Reader&) = delete;
    Reader& operator=(const Reader&) = delete;

    bool read(const void* data, size_t size, Picture& picture);
};

// No local variable may need a destructor, as the jump would skip it.
bool Reader::read(const void* data, size_t size, Picture& picture) {
    if (setjmp(failed)) return false;
    jpeg_create_decompress(&file);
    jpeg_mem_src(&file, static_cast<const unsigned char*>(data), size);
    jpeg_read_header(&file, TRUE);
    file.out_color_space = JCS_RGB;

    const int width = int(file.image_width), height = int(file.image_height);
    if (pictureSize(PixelFormat::Rgb888, width, height) == 0) return false;
    // Refuses a header that claims far more pixels than a file of this size usually has.
    constexpr uint64_t PixelsPerByte = 1024;
    if (uint64_t(width) * height > size * PixelsPerByte) return false;
    jpeg_start_decompress(&file);
    picture = {PixelFormat::Rgb888, int(file.output_width), int(file.output_height), {}, {}};
    const size_t row = size_t(file.output_width) * 3;
    picture.pixels.resize(row * file.output_height);
    while (file.output_scanline < file.output_height) {
        JSAMPROW to = &picture.pixels[row * file.output_scanline];
        jpeg_read_scanlines(&file, &to, 1);
    }
    jpeg_finish_decompress(&file);
    return !cutOff;
}

}  // namespace

std::optional<Picture> decodeJpeg(const void* data, size_t size) {
    Picture picture;
    Reader reader;
    if (!reader.read(data, size, picture)) return std::nullopt;
    return picture;
}

}  // namespace platform
