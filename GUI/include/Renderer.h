#pragma once

#include <cstdint>

#include "GUI/include/Size.h"
#include "GUI/include/String.h"
#include "GUI/include/Vector2.h"

namespace GUI {

class GeometryBuffer;
class RenderingRoot;
class Texture;
class TextureTarget;

// Draws the whole user interface. It owns the geometry buffers, textures and targets that it
// creates. Use it on the GL thread only.
class Renderer {
public:
    virtual ~Renderer() = default;

    virtual RenderingRoot& getDefaultRenderingRoot() = 0;

    virtual GeometryBuffer& createGeometryBuffer() = 0;
    virtual void destroyGeometryBuffer(const GeometryBuffer& buffer) = 0;
    virtual void destroyAllGeometryBuffers() = 0;

    virtual TextureTarget* createTextureTarget() = 0;  // null if the renderer has no such targets
    virtual void destroyTextureTarget(TextureTarget* target) = 0;
    virtual void destroyAllTextureTargets() = 0;

    virtual Texture& createTexture() = 0;
    virtual Texture& createTexture(const Size& size) = 0;
    // Lets the loader thread read the file, unless ReleaseTexture() has kept its picture; files
    // with a smaller `priority` number are loaded first. Nothing is drawn with the texture until it
    // has been loaded. Throws if there is no such file.
    virtual Texture* createTexture(const String& fileName, const String& resourceGroup,
                                   float priority) = 0;
    virtual void destroyTexture(Texture& texture) = 0;
    virtual void destroyAllTextures() = 0;

    virtual void beginRendering() = 0;
    virtual void endRendering() = 0;

    // The display size is in logical units, like the sizes of windows.
    virtual void setDisplaySize(const Size& size) = 0;
    virtual const Size& getDisplaySize() const = 0;
    virtual const Vector2& getDisplayDPI() const = 0;
    virtual uint32_t getMaxTextureSize() const = 0;
    virtual const String& getIdentifierString() const = 0;

    // The renderer records which textures a frame needs, so that imagesets and fonts can release
    // the others.
    virtual void ResetRenderTextures() = 0;
    virtual void MarkRenderTexture(Texture* texture) = 0;
    virtual bool isTextureRender(const Texture* texture) const = 0;
    // Destroys the texture. The picture of its file may be kept for a while, in case it is needed
    // again.
    virtual void ReleaseTexture(Texture* texture) = 0;
    // Gives the textures the pictures that have been loaded, and invalidates all windows if there
    // are any. Never call it while a frame is being drawn.
    virtual void takePictures() = 0;
    virtual void OnFrameEnd() = 0;  // takes pictures, too
};

}  // namespace GUI
