#pragma once

#include <memory>
#include <vector>

#include "GUI/include/GeometryBuffer.h"
#include "GUI/include/Renderer.h"
#include "GUI/include/RenderTarget.h"
#include "GUI/include/Texture.h"

namespace GUI {

// A renderer without a screen. It records what a frame draws, so that tests can check it. Textures
// of files are available at once, and have the size that setTextureSize() sets.
class RecordingRenderer : public Renderer {
public:
    // A quad that was drawn on the screen. Its area has been translated, but not clipped to `clip`.
    struct Quad {
        const Texture* texture;
        Rect area;
        Rect texels;  // as fractions of the texture
        Rect clip;
        uint32_t topLeftARGB;
        uint32_t bottomRightARGB;
    };

    explicit RecordingRenderer(const Size& displaySize = Size(640, 960));
    ~RecordingRenderer() override;

    static constexpr uint32_t LargestTexture = 4096;

    const std::vector<Quad>& getQuads() const { return d_quads; }  // the quads of the last frame
    const std::vector<String>& getLoadedFiles() const { return d_loadedFiles; }
    void setTextureSize(const Size& size) { d_textureSize = size; }

    RenderingRoot& getDefaultRenderingRoot() override { return *d_root; }
    GeometryBuffer& createGeometryBuffer() override;
    void destroyGeometryBuffer(const GeometryBuffer& buffer) override;
    void destroyAllGeometryBuffers() override;
    TextureTarget* createTextureTarget() override;
    void destroyTextureTarget(TextureTarget* target) override;
    void destroyAllTextureTargets() override;
    Texture& createTexture() override { return createTexture(Size()); }
    Texture& createTexture(const Size& size) override;
    Texture* createTexture(const String& fileName, const String& resourceGroup,
                           float priority) override;
    void destroyTexture(Texture& texture) override;
    void destroyAllTextures() override;
    void beginRendering() override { d_quads.clear(); }
    void endRendering() override {}
    void setDisplaySize(const Size& size) override { d_displaySize = size; }
    const Size& getDisplaySize() const override { return d_displaySize; }
    const Vector2& getDisplayDPI() const override { return d_dpi; }
    uint32_t getMaxTextureSize() const override { return LargestTexture; }
    const String& getIdentifierString() const override { return d_identifier; }
    void ResetRenderTextures() override { d_drawn.clear(); }
    void MarkRenderTexture(Texture* texture) override {
        if (!isTextureRender(texture)) d_drawn.push_back(texture);
    }
    bool isTextureRender(const Texture* texture) const override;
    void ReleaseTexture(Texture* texture) override { destroyTexture(*texture); }
    void takePictures() override {}
    void OnFrameEnd() override {}

private:
    class Buffer;
    class Target;
    class Picture;

    Size d_displaySize;
    Vector2 d_dpi{132, 132};
    Size d_textureSize{256, 256};
    String d_identifier{"recording"};
    std::vector<std::unique_ptr<Buffer>> d_buffers;
    std::vector<std::unique_ptr<Target>> d_targets;
    std::vector<std::unique_ptr<Picture>> d_textures;
    std::vector<const Texture*> d_drawn;
    std::vector<String> d_loadedFiles;
    std::vector<Quad> d_quads;
    std::unique_ptr<Target> d_screen;
    std::unique_ptr<RenderingRoot> d_root;
};

}  // namespace GUI
