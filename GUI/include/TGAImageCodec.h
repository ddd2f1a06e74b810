#pragma once

#include "GUI/include/ImageCodec.h"

namespace GUI {

// The built-in codec. It decodes TGA and DDS pictures. The compressed texture formats of phones are
// read too, but stay compressed.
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
