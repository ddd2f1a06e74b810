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

// A texture of the user interface over one of the platform's. Geometry may hold it longer than the
// renderer does; it has let go of its picture by then.
class Engine2DTexture : public Texture, public std::enable_shared_from_this<Engine2DTexture> {
public:
    // Geometry that is drawn while pictures are being loaded leaves out the textures of Memory:
    // no text stands where its window has yet to appear.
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
    // Null until there is a picture.
    const platform::Texture* getEngineTexture() const { return d_engineTexture.get(); }
    void setEngine2DTexture(std::shared_ptr<platform::Texture> texture);
    // One that was made from this file, and is as the file made it.
    void setPictureOf(const FileVersion& file, std::shared_ptr<platform::Texture> texture);
    GLuint getTextureName() const { return d_engineTexture ? d_engineTexture->name() : 0; }
    void setSize(const Size& size);
    // The size of a picture that fills a part of it.
    void setOriginalDataSize(const Size& size) { d_dataSize = size; }
    void cleanupEngine2DTexture();
    // Gives a picture that is as its file made it to those that may return.
    void release(ReleasedPictures& released);

    // A picture that is on its way arrives in finishLoading(): false as long as it has not.
    void expect(std::shared_ptr<PictureRequest> request) { d_request = std::move(request); }
    bool isLoading() const { return d_request != nullptr; }
    bool finishLoading();

    uint64_t lastDrawn = 0;             // the renderer's number for a frame
    const DrawList* content = nullptr;  // of a picture that windows are drawn into

private:
    std::shared_ptr<platform::Texture> d_engineTexture;
    std::optional<FileVersion> d_file;  // which the picture still equals
    std::shared_ptr<PictureRequest> d_request;
    Size d_size;
    Size d_dataSize;
    Vector2 d_texelScaling;
    const Origin d_origin;
    bool d_failed = false;
};

}  // namespace GUI
