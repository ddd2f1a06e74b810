#pragma once

#include <memory>
#include <unordered_map>

#include "GUI/include/Renderer.h"

namespace GUI {

class Engine2DGeometryBuffer;
class Engine2DTexture;
class Engine2DTextureTarget;
class Engine2DViewportTarget;

// Draws the user interface with GL. The game makes it before the System and lets it go after it.
class Engine2DRenderer : public Renderer {
public:
    // Throws when there is a System already.
    static std::unique_ptr<Engine2DRenderer> bootstrapSystem();
    ~Engine2DRenderer() override;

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
    void destroyTexture(Texture& texture) override;
    void destroyAllTextures() override;
    void beginRendering() override;
    void endRendering() override;
    void setDisplaySize(const Size& size) override;
    const Size& getDisplaySize() const override { return d_displaySize; }
    const Vector2& getDisplayDPI() const override { return d_displayDPI; }
    uint32_t getMaxTextureSize() const override { return d_maxTextureSize; }
    const String& getIdentifierString() const override;
    void ResetRenderTextures() override;
    void MarkRenderTexture(Texture* texture) override;
    bool isTextureRender(const Texture* texture) const override;
    void ReleaseTexture(Texture* texture) override;
    void OnFrameEnd() override;

private:
    Engine2DRenderer();

    Size d_displaySize;
    Vector2 d_displayDPI{132, 132};
    uint32_t d_maxTextureSize;
    std::unique_ptr<Engine2DViewportTarget> d_defaultTarget;
    std::unique_ptr<RenderingRoot> d_defaultRoot;
    std::unordered_map<const Texture*, std::shared_ptr<Engine2DTexture>> d_textures;
    std::unordered_map<const GeometryBuffer*, std::unique_ptr<Engine2DGeometryBuffer>>
        d_geometryBuffers;
    std::unordered_map<const TextureTarget*, std::unique_ptr<Engine2DTextureTarget>>
        d_textureTargets;
};

}  // namespace GUI
