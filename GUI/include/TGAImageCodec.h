#pragma once

#include "GUI/include/ImageCodec.h"

namespace GUI {

// The built-in codec. It decodes TGA pictures and uncompressed DDS pictures. Compressed textures
// (PVRTC, ETC1, ATC, and DDS with DXT2 to DXT5) are read too, but stay compressed.
class TGAImageCodec : public ImageCodec {
public:
    TGAImageCodec() : ImageCodec("TGAImageCodec - TGA based image codec", "tga jpg png") {}

    std::optional<platform::Picture> load(const PFS::CImageData& file) const override;
};

inline ImageCodec* createImageCodec() {
    return new TGAImageCodec;
}
inline void destroyImageCodec(ImageCodec* codec) {
    delete codec;
}

}  // namespace GUI
