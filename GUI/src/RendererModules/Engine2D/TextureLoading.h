#pragma once

#include <atomic>
#include <memory>
#include <optional>

#include "GUI/include/ResourceProvider.h"
#include "platform/Picture.h"

namespace GUI {

class ImageCodec;

// A picture that is being loaded from a file. The request belongs to the texture that needs the
// picture. When the texture drops the request, the loader thread skips the steps that it has not
// begun.
struct PictureRequest {
    PictureRequest(const String& file, const String& group, FileVersion present)
        : fileName(file), resourceGroup(group), version(std::move(present)) {}

    const String fileName;
    const String resourceGroup;
    const FileVersion version;
    std::optional<platform::Picture> picture;  // empty if loading has failed
    std::atomic<bool> done{false};  // only the loader thread may use `picture` until this is true
};

// Reads and decodes the file on the loader thread. Requests with a lower priority number come
// first. `driverForms` has a bit for each compressed platform::PixelFormat that the driver
// supports; a picture in another compressed format is decompressed.
std::shared_ptr<PictureRequest> requestPicture(const String& fileName, const String& resourceGroup,
                                               FileVersion version, float priority,
                                               unsigned driverForms);

// Reads and decodes the file at once, on the calling thread. Empty if the file cannot be decoded.
std::optional<platform::Picture> readPicture(const String& fileName, const String& resourceGroup);

// The error message for a file that is missing or cannot be decoded.
String noPicture(const ImageCodec& codec, const String& fileName);

}  // namespace GUI
