// Decodes pictures and compressed textures from any bytes.
#include "platform/Picture.h"

#include "platform/BlockDecoders.h"
#include "platform/DDSCodec.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    const auto picture = platform::decodePicture(data, size);
    // The trap ends the process, so the fuzzer keeps the input that gave an incomplete picture.
    if (picture && !platform::isComplete(*picture)) __builtin_trap();
    auto blocks = platform::readBlocks(data, size);
    // A texture of 4096 x 4096 pixels, which is 1 << 24, already reaches the limit and is not
    // decoded.
    if (blocks && blocks->width * blocks->height < 1 << 24) platform::decodeForDriver(*blocks, 0);
    platform::dds::MemStream file{data, size};
    platform::dds::CDDSImage image;
    platform::dds::DDSCodec().decode(file, image);
    return 0;
}
