#pragma once

#include "GUI/include/ImageCodec.h"

namespace GUI {

// The one codec: TGA, DDS, and the containers of the phones' compressed textures, whose blocks it
// leaves as they are.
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
