/*
 * Turns drawing into a list of quads, so that a test can check a frame without a display. A Buffer
 * gathers vertices in batches of one texture each; when the screen's Target draws it,
 * Buffer::draw() makes a Quad of every six vertices and appends it to the renderer's `d_quads`,
 * which beginRendering() empties. A Target with a Picture ignores what is drawn into it and keeps
 * its size. The renderer owns buffers, targets and pictures through unique_ptr, so their addresses
 * stay the same while the vectors grow or change their order.
 */
#include "tests/GUI/RecordingRenderer.h"

#include <algorithm>

#include "GUI/include/RenderingSurface.h"

namespace GUI {

namespace {

// Searches from the end, because the newest object is often destroyed first.
template <class Owned, class T> void destroyIn(std::vector<std::unique_ptr<Owned>>& all, T* which) {
    const auto found = std::find_if(all.rbegin(), all.rend(),
                                    [&](const auto& owned) { return owned.get() == which; });
    // An object that is not in the list is left alone, and nothing is destroyed.
    if (found == all.rend()) return;
    // The order of the list is not kept: destroying b in a, b, c, d leaves a, d, c. This way no
    // other elements have to move up.
    std::swap(*found, all.back());
    all.pop_back();
}

}  // namespace

class RecordingRenderer::Buffer : public GeometryBuffer {
public:
    explicit Buffer(RecordingRenderer& renderer) : d_renderer(renderer) {}

    void draw() override;
    void setTranslation(const Vector3& translation) override { d_translation = translation; }
    void setRotation(const Vector3&) override {}
    void setScale(const Vector3&) override {}
    void setPivot(const Vector3&) override {}
    void setClippingRegion(const Rect& region) override { d_clip = region; }
    void setActiveTexture(Texture* texture) override { d_texture = texture; }
    Texture* getActiveTexture() const override { return d_texture; }
    void appendGeometry(const Vertex* vertices, size_t count) override {
        // A batch goes on as long as the texture stays the same. Six vertices with texture A, six
        // more with A and six with B give two batches, which end at 12 and 18.
        if (d_batches.empty() || d_batches.back().texture != d_texture)
            d_batches.push_back({d_texture, d_vertices.size()});
        d_vertices.insert(d_vertices.end(), vertices, vertices + count);
        d_batches.back().end = d_vertices.size();
    }
    // Translation, clipping region, effect and surface survive a reset.
    void reset() override {
        d_vertices.clear();
        d_batches.clear();
        d_texture = nullptr;
    }
    size_t getVertexCount() const override { return d_vertices.size(); }
    size_t getBatchCount() const override { return d_batches.size(); }
    void setRenderEffect(RenderEffect* effect) override {
        // The buffer owns its effect. Without the comparison, setting the same effect again would
        // delete it and keep a dangling pointer. Null deletes the present effect.
        if (effect != d_effect.get()) d_effect.reset(effect);
    }
    RenderEffect* getRenderEffect() const override { return d_effect.get(); }
    void SetRenderSurface(RenderingSurface* surface) override { d_surface = surface; }
    RenderingSurface* getTargetSurface() const override { return d_surface; }

    Vector2 place() const { return {d_translation.d_x, d_translation.d_y}; }

private:
    struct Batch {
        Texture* texture;
        // The index after the batch's last vertex in `d_vertices`. A batch begins where the one
        // before it ends.
        size_t end;
    };

    RecordingRenderer& d_renderer;
    std::vector<Vertex> d_vertices;
    std::vector<Batch> d_batches;
    Texture* d_texture = nullptr;
    Vector3 d_translation;
    Rect d_clip;
    std::unique_ptr<RenderEffect> d_effect;
    RenderingSurface* d_surface = nullptr;
};

// Two triangles form a quad. Two of its corners are needed: the vertex nearest to the top left and
// the one farthest from it.
void RecordingRenderer::Buffer::draw() {
    constexpr size_t PerQuad = 6;
    size_t next = 0;
    for (const Batch& batch : d_batches) {
        // A null texture means plain coloured geometry, which has nothing to mark.
        if (batch.texture) d_renderer.MarkRenderTexture(batch.texture);
        for (; next + PerQuad <= batch.end; next += PerQuad) {
            const Vertex* const quad = &d_vertices[next];
            // The sum of x and y orders the corners, whatever vertex comes first. A quad of 10 by
            // 4 at the origin has the sums 0, 4, 10 and 14, so the corners 0, 0 and 10, 4 are
            // taken.
            const auto [first, last] = std::minmax_element(
                quad, quad + PerQuad,
                [](const Vertex& a, const Vertex& b) { return a.x + a.y < b.x + b.y; });
            const auto argb = [](const Vertex& corner) {
                return uint32_t{corner.alpha} << 24 | uint32_t{corner.red} << 16 |
                       uint32_t{corner.green} << 8 | corner.blue;
            };
            d_renderer.d_quads.push_back(
                {batch.texture, Rect(first->x, first->y, last->x, last->y).offset(place()),
                 Rect(first->u, first->v, last->u, last->v), d_clip, argb(*first), argb(*last)});
        }
        // Vertices that do not fill a quad are skipped, so that the next batch starts at its own
        // first vertex: a batch of 8 gives one quad, and 2 are left out.
        next = batch.end;
    }
}

// A texture without pixels. Loading from memory takes over the size and ignores the data; loading
// from a file or replacing a part changes nothing.
class RecordingRenderer::Picture : public Texture {
public:
    explicit Picture(const Size& size) { setSize(size); }

    const Size& getSize() const override { return d_size; }
    const Size& getOriginalDataSize() const override { return d_size; }
    const Vector2& getTexelScaling() const override { return d_texelScaling; }
    void loadFromFile(const String&, const String&) override {}
    void loadFromMemory(const void*, size_t, const Size& size, PixelFormat) override {
        setSize(size);
    }
    void updataFromMemory(const void*, const Size&, const Rect&, PixelFormat) override {}

    void setSize(const Size& size) {
        d_size = size;
        // An empty size gets the scaling 0 instead of a division by zero. A width of 256 gives 1 /
        // 256.
        d_texelScaling = {size.d_width > 0 ? 1 / size.d_width : 0,
                          size.d_height > 0 ? 1 / size.d_height : 0};
    }

private:
    Size d_size;
    Vector2 d_texelScaling;
};

// The screen or a texture. What is drawn into a texture is not recorded, only the quad that shows
// the texture.
class RecordingRenderer::Target : public TextureTarget {
public:
    explicit Target(Picture* picture = nullptr) : d_picture(picture) {}

    void draw(GeometryBuffer& buffer) override {
        if (!d_picture) buffer.draw();
    }
    void draw(const RenderQueue& queue) override {
        if (!d_picture) queue.draw();
    }
    void setArea(const Rect& area) override { d_area = area; }
    const Rect& getArea() const override { return d_area; }
    bool isImageryCache() const override { return d_picture != nullptr; }
    void activate() override {}
    void deactivate() override {}
    void Reset() override {}
    Vector2 unprojectPoint(const GeometryBuffer& buffer, const Vector2& point) override {
        // Undoes the translation that draw() adds. The cast is unchecked, so the buffer must come
        // from this renderer.
        return point - static_cast<const Buffer&>(buffer).place();
    }
    void clear() override {}
    // The screen has no picture, so this may be called for texture targets only.
    Texture& getTexture() const override { return *d_picture; }
    void declareRenderSize(const Size& size) override {
        // Each side grows if needed but does not shrink here: an area of 100 by 50 that is asked
        // for 60 by 80 becomes 100 by 80.
        d_area.setSize({std::max(size.d_width, d_area.getWidth()),
                        std::max(size.d_height, d_area.getHeight())});
        d_picture->setSize(d_area.getSize());
    }
    bool isThere() const override { return d_area.getWidth() <= LargestTexture; }
    bool isRenderingInverted() const override { return false; }

private:
    Picture* d_picture;
    Rect d_area;
};

RecordingRenderer::RecordingRenderer(const Size& displaySize)
    : d_displaySize(displaySize),
      d_screen(std::make_unique<Target>()),
      d_root(std::make_unique<RenderingRoot>(*d_screen)) {}

// Defined here because the unique_ptr members need the complete Buffer, Target and Picture to
// delete them.
RecordingRenderer::~RecordingRenderer() = default;

GeometryBuffer& RecordingRenderer::createGeometryBuffer() {
    d_buffers.push_back(std::make_unique<Buffer>(*this));
    return *d_buffers.back();
}

void RecordingRenderer::destroyGeometryBuffer(const GeometryBuffer& buffer) {
    destroyIn(d_buffers, &buffer);
}

void RecordingRenderer::destroyAllGeometryBuffers() {
    d_buffers.clear();
}

TextureTarget* RecordingRenderer::createTextureTarget() {
    Texture& texture = createTexture();
    // The cast holds because createTexture() makes nothing but Pictures. The target does not own
    // its picture; `d_textures` does.
    d_targets.push_back(std::make_unique<Target>(static_cast<Picture*>(&texture)));
    return d_targets.back().get();
}

void RecordingRenderer::destroyTextureTarget(TextureTarget* target) {
    if (!target) return;
    // The texture has to be fetched first, because the target that knows it is gone after the next
    // line.
    Texture& texture = target->getTexture();
    destroyIn(d_targets, target);
    destroyTexture(texture);
}

// Goes through destroyTextureTarget(), because clearing the list would leave the targets' textures
// behind.
void RecordingRenderer::destroyAllTextureTargets() {
    while (!d_targets.empty()) destroyTextureTarget(d_targets.back().get());
}

Texture& RecordingRenderer::createTexture(const Size& size) {
    d_textures.push_back(std::make_unique<Picture>(size));
    return *d_textures.back();
}

Texture* RecordingRenderer::createTexture(const String& fileName, const String&, float) {
    // The file is not opened. Its name is noted, and the texture gets the size that was set before
    // this call.
    d_loadedFiles.push_back(fileName);
    return &createTexture(d_textureSize);
}

void RecordingRenderer::destroyTexture(Texture& texture) {
    destroyIn(d_textures, &texture);
}

void RecordingRenderer::destroyAllTextures() {
    d_textures.clear();
}

bool RecordingRenderer::isTextureRender(const Texture* texture) const {
    return std::find(d_drawn.begin(), d_drawn.end(), texture) != d_drawn.end();
}

}  // namespace GUI
