#include <algorithm>

#include "platform/BlockDecoders.h"
#include "platform/Picture.h"

namespace platform {

namespace {

// The bytes of a file. Reading beyond its end is safe and gives 0 or nothing.
struct File {
    const uint8_t* data;
    uint64_t size;

    uint32_t word(uint64_t at) const {  // 0 beyond the end
        return size < 4 || at > size - 4 ? 0 : littleWord(data + at);
    }
    std::vector<uint8_t> bytes(uint64_t from, uint64_t to) const {
        if (from > to || to > size) return {};
        return {data + from, data + to};
    }
};

// The offsets in a file at which the width, the height and the first block of the picture lie.
struct Layout {
    uint64_t width;
    uint64_t height;
    uint64_t blocks;
};
constexpr Layout PvrLayout{8, 4, 52};
constexpr Layout AtcLayout{4, 8, 16};
constexpr Layout DdsLayout{16, 12, 128};

Picture blocks(const File& file, const Layout& layout, PixelFormat format, uint32_t alphaSize = 0) {
    const uint64_t end = file.size - std::min<uint64_t>(alphaSize, file.size);
    return {format, int(file.word(layout.width)), int(file.word(layout.height)),
            file.bytes(layout.blocks, end), file.bytes(end, file.size)};
}

Picture readContainer(const File& file) {
    constexpr uint8_t Etc = 0x36;
    if (file.word(44) == fourLetters("PVR!")) {
        // The alpha of an ETC1 picture follows its colours.
        if ((file.word(16) & 0xFF) == Etc)
            return blocks(file, PvrLayout, PixelFormat::Etc1, file.word(28));
        const bool fourBits = file.word(24) == 4;
        return blocks(file, PvrLayout, fourBits ? PixelFormat::Pvrtc4 : PixelFormat::Pvrtc2);
    }
    if (file.word(0) == 0x11111111) return blocks(file, AtcLayout, PixelFormat::Atc);

    constexpr uint32_t HasFourCC = 0x4;
    if (file.word(0) != fourLetters("DDS ") || !(file.word(80) & HasFourCC)) return {};
    const std::optional<PixelFormat> format = ddsFormat(file.word(84));
    if (!format || format == PixelFormat::Dxt1) return {};
    return blocks(file, DdsLayout, *format);
}

}  // namespace

std::optional<Picture> readBlocks(const void* data, size_t size) {
    Picture picture = readContainer({static_cast<const uint8_t*>(data), size});
    if (!isComplete(picture)) return std::nullopt;
    return picture;
}

}  // namespace platform
