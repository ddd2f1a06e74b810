/*
 * Gives a user interface texture its image, from a file, from memory or from a finished loading
 * request. All these ways end in setEngine2DTexture(), which also sets the size. d_file is set
 * only while the image is the unchanged content of a file, and then there is always an image. That
 * lets release() hand the image on for later use instead of dropping it. While d_request is set,
 * the texture counts as loading.
 */
#include "GUI/src/RendererModules/Engine2D/Engine2DTexture.h"

#include <algorithm>

#include "GUI/include/Exceptions.h"
#include "GUI/include/ImageCodec.h"
#include "GUI/include/Logger.h"
#include "GUI/include/SafeNumbers.h"
#include "GUI/include/System.h"
#include "GUI/src/RendererModules/Engine2D/ReleasedPictures.h"
#include "GUI/src/RendererModules/Engine2D/TextureLoading.h"

namespace GUI {

namespace {

using Bytes = std::vector<uint8_t>;

bool isPlain(Texture::PixelFormat format) {
    return format == Texture::Rgb || format == Texture::Rgba;
}

// Copies the bytes, so the caller's data need not outlive the call. Rows follow each other without
// padding: 10 x 4 pixels take 120 bytes as Rgb and 160 as Rgba.
platform::Picture plainPicture(const uint8_t* data, size_t byteCount, const Size& size,
                               Texture::PixelFormat format) {
    return {
        format == Texture::Rgb ? platform::PixelFormat::Rgb888 : platform::PixelFormat::Rgba8888,
        toWhole<int>(size.d_width),
        toWhole<int>(size.d_height),
        Bytes(data, data + byteCount),
        {}};
}

}  // namespace

// Reads and decodes during the call, unlike a request. If there is no picture, it throws before
// the present image is replaced.
void Engine2DTexture::loadFromFile(const String& name, const String& resourceGroup) {
    std::optional<platform::Picture> picture = readPicture(name, resourceGroup);
    if (!picture) throw RendererException(noPicture(System::getSingleton().getImageCodec(), name));
    setEngine2DTexture(platform::Texture::create(std::move(*picture)));
}

void Engine2DTexture::loadFromBuffer(const void* data, size_t byteCount, const Size& size,
                                     PixelFormat format) {
    // The old image goes first, so after an exception the texture has none.
    cleanupEngine2DTexture();
    if (format == NoFormat || format < Rgb || format > Etc)
        throw RendererException(
            "Engine2DTexture::loadFromMemory failed: Invalid PixelFormat value specified.");
    std::optional<platform::Picture> picture;
    // Plain pixels need the given size. For the other formats the codec finds the size in the
    // data, and `size` is not used.
    if (isPlain(format))
        picture = plainPicture(static_cast<const uint8_t*>(data), byteCount, size, format);
    else
        picture = System::getSingleton().getImageCodec().load(
            PFS::CImageData(PFS::CDataBlock(data, byteCount)));
    if (picture) setEngine2DTexture(platform::Texture::create(std::move(*picture)));
    // Catches both failures: data that the codec cannot read, and a texture that could not be
    // created.
    if (!d_engineTexture)
        throw RendererException("Engine2DTexture::loadFromMemory failed: The data is no picture.");
}

// `data` holds a whole image of dataSize, and `area` selects the part of it that is copied to the
// same place in the texture. Without an image yet, all of the data is loaded.
void Engine2DTexture::updataFromMemory(const void* data, const Size& dataSize, const Rect& area,
                                       PixelFormat format) {
    if (!isPlain(format))
        throw RendererException(
            "Engine2DTexture::updateFromMemory failed: Invalid PixelFormat value specified.");
    const auto width = toWhole<uint32_t>(dataSize.d_width);
    const auto height = toWhole<uint32_t>(dataSize.d_height);
    const size_t pixelBytes = format == Rgb ? 3 : 4;
    if (!d_engineTexture)
        return loadFromBuffer(data, size_t{width} * height * pixelBytes, dataSize, format);

    const uint32_t left = std::min(toWhole<uint32_t>(area.d_left), width);
    const uint32_t top = std::min(toWhole<uint32_t>(area.d_top), height);
    // The lower bound keeps the unsigned width from wrapping around. With a width of 100, an area
    // from 90 to 120 gives 90 to 100, and one from 130 to 150 gives 100 to 100, which is empty.
    const uint32_t right = std::clamp(toWhole<uint32_t>(area.d_right), left, width);
    const uint32_t bottom = std::clamp(toWhole<uint32_t>(area.d_bottom), top, height);
    const auto* const pixels = static_cast<const uint8_t*>(data);
    Bytes part;
    // Packs the selected part of each row without gaps, because the rows in `data` are as wide as
    // the whole image.
    for (uint32_t y = top; y < bottom; ++y) {
        const uint8_t* const row = pixels + size_t{y} * width * pixelBytes;
        part.insert(part.end(), row + left * pixelBytes, row + right * pixelBytes);
    }
    // The image now differs from its file, so release() must not offer it as the content of that
    // file.
    d_file.reset();
    d_engineTexture->update(left, top, right - left, bottom - top, part.data(), part.size());
}

// Null removes the image but leaves the size as it was. A new image also resets the original data
// size, so setOriginalDataSize() has to come afterwards.
void Engine2DTexture::setEngine2DTexture(std::shared_ptr<platform::Texture> texture) {
    d_file.reset();
    d_engineTexture = std::move(texture);
    if (d_engineTexture)
        setSize(Size(static_cast<float>(d_engineTexture->pixelsWide()),
                     static_cast<float>(d_engineTexture->pixelsHigh())));
}

void Engine2DTexture::setPictureOf(const FileVersion& file,
                                   std::shared_ptr<platform::Texture> texture) {
    setEngine2DTexture(std::move(texture));
    // This has to follow setEngine2DTexture(), which clears d_file.
    if (d_engineTexture) d_file = file;
}

void Engine2DTexture::setSize(const Size& size) {
    d_size = d_dataSize = size;
    // A width of 256 gives 1/256. An empty side gives 0 instead of a division by zero.
    d_texelScaling = {size.d_width > 0 ? 1 / size.d_width : 0,
                      size.d_height > 0 ? 1 / size.d_height : 0};
}

void Engine2DTexture::cleanupEngine2DTexture() {
    d_engineTexture.reset();
    d_file.reset();
    d_request.reset();
}

void Engine2DTexture::release(ReleasedPictures& released) {
    if (d_file) released.put(*d_file, d_engineTexture);
    cleanupEngine2DTexture();
}

// Call it only while isLoading() is true, because it reads d_request unchecked.
bool Engine2DTexture::finishLoading() {
    if (!d_request->done) return false;
    // Moving empties d_request, so isLoading() is false from here on, whether the image can be
    // used or not. The local pointer keeps the picture alive until the end.
    const std::shared_ptr<PictureRequest> request = std::move(d_request);
    if (const std::optional<platform::Picture>& picture = request->picture) {
        // The pixels are not kept. If the GL context is lost, the file is read again.
        setPictureOf(request->version,
                     platform::Texture::create(
                         *picture, [name = request->fileName, group = request->resourceGroup] {
                             return readPicture(name, group);
                         }));
        if (!d_engineTexture)
            logLine(Errors, "Engine2DTexture::loadFromMemory failed: no texture of ",
                    std::to_string(picture->width), " x ", std::to_string(picture->height));
    }
    d_failed = !d_engineTexture;
    return true;
}

}  // namespace GUI
