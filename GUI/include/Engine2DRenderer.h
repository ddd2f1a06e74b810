#pragma once

#include <memory>
#include <unordered_map>
#include <vector>

#include "GUI/include/Renderer.h"
#include "platform/GlState.h"

namespace platform {
class Texture;
}

namespace GUI {

class Engine2DGeometryBuffer;
class Engine2DTexture;
class Engine2DTextureTarget;
class Engine2DViewportTarget;
class ReleasedPictures;

// Draws the user interface with GL. The game creates it before the System and destroys it after the
// System. System::setAdapter() has to be called before the first frame. Before and after a frame,
// the textures get the pictures that the loader thread has loaded.
class Engine2DRenderer : public Renderer {
public:
    // Creates the renderer, but not the System. Throws if a System already exists.
    static std::unique_ptr<Engine2DRenderer> bootstrapSystem();
    // Destroys the System together with its renderer and its resource provider, so nobody else may
    // own these two. Throws if there is no System.
    static void destroySystem();
    ~Engine2DRenderer() override;

    static Size getViewportSize();
    // Cuts the fraction off, and rounds up to a power of two. A size below 1 gives 2.
    static float getSizeNextPOT(float size);
    // The size of a texture for an area of `size`: a square whose side is a power of two.
    Size getAdjustedSize(const Size& size) const;
    bool supportsNPOTTextures() const { return false; }
    bool supportsNonSquareTexture() const { return false; }

    RenderingRoot& getDefaultRenderingRoot() override { return *d_defaultRoot; }
    GeometryBuffer& createGeometryBuffer() override;
    void destroyGeometryBuffer(const GeometryBuffer& buffer) override;
    void destroyAllGeometryBuffers() override;
    TextureTarget* createTextureTarget() override;
    void destroyTextureTarget(TextureTarget* target) override;
    void destroyAllTextureTargets() override;
    Texture& createTexture() override;
    Texture& createTexture(const Size& size) override;
    Texture* createTexture(const String& fileName, const String& resourceGroup,
                           float priority) override;
    Texture& createTexture(std::shared_ptr<platform::Texture> engineTexture);
    void destroyTexture(Texture& texture) override;
    void destroyAllTextures() override;
    void beginRendering() override;
    void endRendering() override;
    void setDisplaySize(const Size& size) override;
    const Size& getDisplaySize() const override { return d_displaySize; }
    const Vector2& getDisplayDPI() const override { return d_displayDPI; }
    uint32_t getMaxTextureSize() const override { return d_maxTextureSize; }
    const String& getIdentifierString() const override;
    bool isTextureValid(const Texture* texture) const { return d_textures.count(texture) != 0; }
    void ResetRenderTextures() override;
    void MarkRenderTexture(Texture* texture) override;
    bool isTextureRender(const Texture* texture) const override;
    void ReleaseTexture(Texture* texture) override;
    void takePictures() override;
    void OnFrameEnd() override;

    // Whether the buffer can draw the texture now. Returns false for a texture without an image.
    bool prepare(Engine2DTexture& texture, const GeometryBuffer& buffer);
    // Whether a texture that is still loading was needed since the last beginRendering().
    bool isLoadingSeen() const { return d_loadingSeen; }

private:
    Engine2DRenderer();
    Engine2DTexture& addTexture(bool fromFile);

    Size d_displaySize;
    Vector2 d_displayDPI{132, 132};
    const uint32_t d_maxTextureSize;
    const unsigned d_textureForms;  // bits: the compressed formats that the driver supports
    uint64_t d_frame = 1;
    bool d_loadingSeen = false;
    bool d_redraw = false;  // all windows have to be drawn again
    platform::gl::Scissor d_savedScissor;

    const std::unique_ptr<ReleasedPictures> d_releasedPictures;
    std::unordered_map<const Texture*, std::shared_ptr<Engine2DTexture>> d_textures;
    std::vector<std::shared_ptr<Engine2DTexture>> d_loadingTextures;
    std::unordered_map<const GeometryBuffer*, std::unique_ptr<Engine2DGeometryBuffer>>
        d_geometryBuffers;
    std::unordered_map<const TextureTarget*, std::unique_ptr<Engine2DTextureTarget>>
        d_textureTargets;
    std::unique_ptr<Engine2DViewportTarget> d_defaultTarget;
    std::unique_ptr<RenderingRoot> d_defaultRoot;
};

}  // namespace GUI
