#pragma once

#include <atomic>
#include <memory>
#include <optional>

#include "GUI/include/ResourceProvider.h"
#include "platform/Picture.h"

namespace GUI {

class ImageCodec;

// A picture on its way from its file. The texture that wants it holds it; once nobody does, the
// loader thread drops the work.
struct PictureRequest {
    PictureRequest(const String& file, const String& group, FileVersion present)
        : fileName(file), resourceGroup(group), version(std::move(present)) {}

    const String fileName;
    const String resourceGroup;
    const FileVersion version;
    std::optional<platform::Picture> picture;  // none when the file holds none
    std::atomic<bool> done{false};             // until then the picture is the loader thread's
};

// Reads the file and decodes it on the loader thread, lower priorities first. The picture comes in
// one of the compressed forms that the driver takes, or in none.
std::shared_ptr<PictureRequest> requestPicture(const String& fileName, const String& resourceGroup,
                                               FileVersion version, float priority,
                                               unsigned driverForms);

// The same at once, on the calling thread: none when the file holds no picture.
std::optional<platform::Picture> readPicture(const String& fileName, const String& resourceGroup);

// What the log says of a file that is missing or holds no picture.
String noPicture(const ImageCodec& codec, const String& fileName);

}  // namespace GUI
