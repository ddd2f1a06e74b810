#include "GUI/include/TGAImageCodec.h"

#include "GUI/include/Logger.h"

namespace GUI {

using platform::Picture;
using platform::PixelFormat;

namespace {

constexpr uint32_t code(const char (&text)[5]) {
    return text[0] | text[1] << 8 | text[2] << 16 | text[3] << 24;
}

// A file whose end stops every reading.
struct File {
    const uint8_t* data;
    uint64_t size;

    uint32_t word(uint64_t at) const {  // 0 behind the end
        if (size < 4 || at > size - 4) return 0;
        return data[at] | data[at + 1] << 8 | data[at + 2] << 16 | uint32_t{data[at + 3]} << 24;
    }
    std::vector<uint8_t> bytes(uint64_t from, uint64_t to) const {
        if (from > to || to > size) return {};
        return {data + from, data + to};
    }
};

std::optional<Picture> failed(const char* why) {
    logLine(Errors, "TGAImageCodec::load - ", why);
    return std::nullopt;
}

// Blocks that follow a header, which says how wide and how high.
Picture blocks(const File& file, PixelFormat format, uint64_t header, uint32_t width,
               uint32_t height) {
    return {format,
            static_cast<int>(width),
            static_cast<int>(height),
            file.bytes(header, file.size),
            {}};
}

Picture pvr(const File& file) {
    constexpr uint64_t Header = 52;
    constexpr uint8_t Etc = 0x36;
    const bool etc = (file.word(16) & 0xFF) == Etc;
    const PixelFormat pvrtc = file.word(24) == 4 ? PixelFormat::Pvrtc4 : PixelFormat::Pvrtc2;
    Picture picture =
        blocks(file, etc ? PixelFormat::Etc1 : pvrtc, Header, file.word(8), file.word(4));
    // The alpha follows the colours.
    const uint32_t alpha = etc ? file.word(28) : 0;
    if (alpha > picture.pixels.size()) return {};
    picture.alpha = file.bytes(file.size - alpha, file.size);
    picture.pixels.resize(picture.pixels.size() - alpha);
    return picture;
}

std::optional<Picture> decoded(const File& file) {
    const bool dds = file.word(0) == code("DDS ");
    if (!dds && !platform::readTgaHeader(file.data, file.size))
        return failed("Invalid image header");
    std::optional<Picture> picture =
        dds ? platform::decodeDds(file.data, file.size) : platform::decodeTga(file.data, file.size);
    return picture ? picture : failed("Invalid image data");
}

std::optional<Picture> checked(Picture picture) {
    if (isComplete(picture)) return picture;
    return failed("Invalid image data");
}

}  // namespace

std::optional<Picture> TGAImageCodec::load(const PFS::CImageData& data) const {
    const File file{data.GetData(), data.GetSize()};
    if (file.word(44) == code("PVR!")) return checked(pvr(file));
    if (file.word(0) == 0x11111111)
        return checked(blocks(file, PixelFormat::Atc, 16, file.word(4), file.word(8)));

    constexpr uint32_t HasFourCC = 0x4;
    if (file.word(0) != code("DDS ") || !(file.word(80) & HasFourCC)) return decoded(file);
    const auto dxt = [&file](PixelFormat format) {
        return checked(blocks(file, format, 128, file.word(16), file.word(12)));
    };
    switch (file.word(84)) {
        case code("DXT2"):
        case code("DXT3"):
            return dxt(PixelFormat::Dxt3);
        case code("DXT4"):
        case code("DXT5"):
            return dxt(PixelFormat::Dxt5);
        default:
            return failed("Invalid dds format");
    }
}

}  // namespace GUI
