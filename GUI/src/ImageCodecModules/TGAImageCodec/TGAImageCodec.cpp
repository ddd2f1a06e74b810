/*
 * Decodes image file data by trying formats in turn: block data first, then DDS if the signature
 * matches, and TGA for the rest. A failure is logged and gives an empty result instead of an
 * exception.
 */
#include "GUI/include/TGAImageCodec.h"

#include <cstring>

#include "GUI/include/Logger.h"

namespace GUI {

using platform::Picture;

namespace {

std::optional<Picture> failed(const char* why) {
    logLine(Errors, "TGAImageCodec::load - ", why);
    return std::nullopt;
}

}  // namespace

std::optional<Picture> TGAImageCodec::load(const PFS::CImageData& file) const {
    const uint8_t* const data = file.GetData();
    const size_t size = file.GetSize();
    if (std::optional<Picture> blocks = platform::readBlocks(data, size)) return blocks;

    constexpr size_t DdsFlags = 80;
    constexpr uint8_t HasFourCC = 0x4;
    // The size check comes first, since it guarantees that both the signature and the flags byte
    // can be read.
    const bool dds = size > DdsFlags && std::memcmp(data, "DDS ", 4) == 0;
    // A DDS file with a four-character code gets this far only if readBlocks() did not accept it,
    // so it is refused here.
    if (dds && data[DdsFlags] & HasFourCC) return failed("Invalid dds format");
    if (!dds && !platform::readTgaHeader(data, size)) return failed("Invalid image header");
    std::optional<Picture> picture =
        dds ? platform::decodeDds(data, size) : platform::decodeTga(data, size);
    return picture ? picture : failed("Invalid image data");
}

}  // namespace GUI
