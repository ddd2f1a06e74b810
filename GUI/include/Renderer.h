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

// Everything that the user interface draws goes through here. It owns the geometry buffers,
// textures and targets that it makes. GL thread only, but for the loading of files behind
// createTexture.
class Renderer {
public:
    virtual ~Renderer() = default;

    virtual RenderingRoot& getDefaultRenderingRoot() = 0;

    virtual GeometryBuffer& createGeometryBuffer() = 0;
    virtual void destroyGeometryBuffer(const GeometryBuffer& buffer) = 0;
    virtual void destroyAllGeometryBuffers() = 0;

    virtual TextureTarget* createTextureTarget() = 0;  // null when there can be none
    virtual void destroyTextureTarget(TextureTarget* target) = 0;
    virtual void destroyAllTextureTargets() = 0;

    virtual Texture& createTexture() = 0;
    virtual Texture& createTexture(const Size& size) = 0;
    // Loads in the background, lower priority values first; until it is there, nothing of it is
    // drawn. Throws when there is no such file.
    virtual Texture* createTexture(const String& fileName, const String& resourceGroup,
                                   float priority) = 0;
    virtual void destroyTexture(Texture& texture) = 0;
    virtual void destroyAllTextures() = 0;

    virtual void beginRendering() = 0;
    virtual void endRendering() = 0;

    // The display in logical units, which all windows are measured in.
    virtual void setDisplaySize(const Size& size) = 0;
    virtual const Size& getDisplaySize() const = 0;
    virtual const Vector2& getDisplayDPI() const = 0;
    virtual uint32_t getMaxTextureSize() const = 0;
    virtual const String& getIdentifierString() const = 0;

    // Which textures a frame has drawn; imagesets give back those that it has not.
    virtual void ResetRenderTextures() = 0;
    virtual void MarkRenderTexture(Texture* texture) = 0;
    virtual bool isTextureRender(const Texture* texture) const = 0;
    // Goes as with destroyTexture, but its file's picture may be kept for a while, in case that it
    // is asked for again.
    virtual void ReleaseTexture(Texture* texture) = 0;
    virtual void OnFrameEnd() = 0;
};

}  // namespace GUI
