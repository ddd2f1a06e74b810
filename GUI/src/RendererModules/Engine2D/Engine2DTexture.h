#pragma once

#include <memory>
#include <optional>

#include "GUI/include/ResourceProvider.h"
#include "GUI/include/Texture.h"
#include "platform/Texture.h"

namespace GUI {

class DrawList;
class ReleasedPictures;
struct PictureRequest;

// A texture of the user interface, which uses one of the platform's textures. Geometry may keep
// this object longer than the renderer does, but then it no longer has an image.
class Engine2DTexture : public Texture, public std::enable_shared_from_this<Engine2DTexture> {
public:
    // While a texture from a file is being loaded, those from memory that are drawn over it wait.
    // Otherwise texts would appear before their windows.
    enum Origin { File, Memory };

    explicit Engine2DTexture(Origin origin) : d_origin(origin) {}

    const Size& getSize() const override { return d_size; }
    const Size& getOriginalDataSize() const override { return d_dataSize; }
    const Vector2& getTexelScaling() const override { return d_texelScaling; }
    bool hasFailed() const override { return d_failed; }

    void loadFromFile(const String& name, const String& resourceGroup) override;
    void loadFromMemory(const void* data, size_t byteCount, const Size& size,
                        PixelFormat format) override {
        loadFromBuffer(data, byteCount, size, format);
    }
    void loadFromBuffer(const void* data, size_t byteCount, const Size& size, PixelFormat format);
    void updataFromMemory(const void* data, const Size& dataSize, const Rect& area,
                          PixelFormat format) override;

    Origin getOrigin() const { return d_origin; }
    // Null while the texture has no image.
    const platform::Texture* getEngineTexture() const { return d_engineTexture.get(); }
    void setEngine2DTexture(std::shared_ptr<platform::Texture> texture);
    // Sets a texture that was made from this file and has not been changed since.
    void setPictureOf(const FileVersion& file, std::shared_ptr<platform::Texture> texture);
    GLuint getTextureName() const { return d_engineTexture ? d_engineTexture->name() : 0; }
    void setSize(const Size& size);
    // The size of the image, which may fill only a part of the texture.
    void setOriginalDataSize(const Size& size) { d_dataSize = size; }
    void cleanupEngine2DTexture();
    // Gives up the image. If it is known to be the unchanged content of a file, `released` may keep
    // it for a while.
    void release(ReleasedPictures& released);

    // expect() sets the request that loads the image. finishLoading() returns false while the
    // request is still running. Once it is done, finishLoading() takes the image, if there is one,
    // and returns true.
    void expect(std::shared_ptr<PictureRequest> request) { d_request = std::move(request); }
    bool isLoading() const { return d_request != nullptr; }
    bool finishLoading();

    uint64_t lastDrawn = 0;             // number of the last frame that needed this texture
    const DrawList* content = nullptr;  // the list that is drawn into this texture, or null

private:
    std::shared_ptr<platform::Texture> d_engineTexture;
    // Set while the image is known to be this file's unchanged content.
    std::optional<FileVersion> d_file;
    std::shared_ptr<PictureRequest> d_request;
    Size d_size;
    Size d_dataSize;
    Vector2 d_texelScaling;
    const Origin d_origin;
    bool d_failed = false;
};

}  // namespace GUI
