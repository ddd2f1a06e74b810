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

// Draws the user interface with GL. The game makes it before the System and lets it go after it;
// the System has to have the resolution adapter before the first frame. Pictures that have been
// loaded arrive in OnFrameEnd(), which ImagesetManager::UpdateTextureState() calls after each
// frame.
class Engine2DRenderer : public Renderer {
public:
    // Throws when there is a System already.
    static std::unique_ptr<Engine2DRenderer> bootstrapSystem();
    // For a System whose renderer and resource provider nobody else owns: it ends all three. Throws
    // without a System.
    static void destroySystem();
    ~Engine2DRenderer() override;

    static Size getViewportSize();
    // The least power of two that holds the whole number, but 2 for 0.
    static float getSizeNextPOT(float size);
    // A square with such sides, which any driver takes: none is counted on for more.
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
    void OnFrameEnd() override;

    // For what draws: whether the texture can be drawn now, or is on its way or gone.
    bool prepare(Engine2DTexture& texture, const GeometryBuffer& buffer);
    // In this frame a texture was still on its way.
    bool isLoadingSeen() const { return d_loadingSeen; }

private:
    Engine2DRenderer();
    Engine2DTexture& addTexture(bool fromFile);

    Size d_displaySize;
    Vector2 d_displayDPI{132, 132};
    const uint32_t d_maxTextureSize;
    const unsigned d_textureForms;  // compressed ones that the driver takes
    uint64_t d_frame = 1;
    bool d_loadingSeen = false;
    bool d_redraw = false;  // the windows are to be drawn anew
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
