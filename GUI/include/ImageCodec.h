#pragma once

#include <optional>

#include "GUI/include/String.h"
#include "pfs/CImageData.h"
#include "platform/Picture.h"

namespace GUI {

// Decodes picture files for textures. load() may run on several threads at once, so it must not
// change the codec.
class ImageCodec {
public:
    virtual ~ImageCodec() = default;
    const String& getIdentifierString() const { return d_identifier; }
    const String& getSupportedFormat() const { return d_supportedFormat; }

    // Empty if the file cannot be decoded; the log then says why.
    virtual std::optional<platform::Picture> load(const PFS::CImageData& file) const = 0;

protected:
    ImageCodec(const String& identifier, const String& supportedFormat)
        : d_identifier(identifier), d_supportedFormat(supportedFormat) {}

private:
    const String d_identifier;
    const String d_supportedFormat;
};

}  // namespace GUI
