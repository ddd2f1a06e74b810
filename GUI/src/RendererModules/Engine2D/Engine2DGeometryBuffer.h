#pragma once

#include <memory>
#include <vector>

#include "GUI/include/GeometryBuffer.h"
#include "GUI/include/RenderingSurface.h"
#include "platform/Matrix.h"

namespace GUI {

class Engine2DRenderer;
class Engine2DTexture;

// Keeps quads for a DrawList, which draws the quads of many buffers together.
class Engine2DGeometryBuffer : public GeometryBuffer {
public:
    // A run of vertices with one texture.
    struct Batch {
        std::shared_ptr<Engine2DTexture> texture;  // null: the vertices are not drawn
        size_t vertexCount;
        Rect bounds;
    };

    explicit Engine2DGeometryBuffer(Engine2DRenderer& renderer) : d_renderer(renderer) {}

    void draw() override;

    void setTranslation(const Vector3& translation) override { place(d_translation, translation); }
    void setRotation(const Vector3& rotation) override { place(d_rotation, rotation); }
    void setScale(const Vector3& scale) override { place(d_scale, scale); }
    void setPivot(const Vector3& pivot) override { place(d_pivot, pivot); }
    void setClippingRegion(const Rect& region) override;

    void setActiveTexture(Texture* texture) override { d_activeTexture = texture; }
    Texture* getActiveTexture() const override { return d_activeTexture; }
    void appendGeometry(const Vertex* vertices, size_t count) override;
    void reset() override;
    size_t getVertexCount() const override { return d_vertices.size(); }
    size_t getBatchCount() const override { return d_batches.size(); }

    void setRenderEffect(RenderEffect* effect) override;
    RenderEffect* getRenderEffect() const override { return d_effect.get(); }
    void SetRenderSurface(RenderingSurface* surface) override { d_targetSurface = surface; }
    RenderingSurface* getTargetSurface() const override { return d_targetSurface; }

    // Each change of the vertices, the transformation, the clipping area or the effect gives the
    // buffer a new version, which no buffer has had before.
    uint64_t getVersion() const { return d_version; }
    const std::vector<Batch>& getBatches() const { return d_batches; }
    const std::vector<Vertex>& getVertices() const { return d_vertices; }
    const Rect& getClippingRegion() const { return d_clip; }
    bool isFlat() const { return d_rotation.d_x == 0 && d_rotation.d_y == 0; }
    const platform::Matrix& getMatrix() const;

private:
    void place(Vector3& member, const Vector3& value);
    void changed();

    Engine2DRenderer& d_renderer;
    std::vector<Batch> d_batches;
    std::vector<Vertex> d_vertices;
    Texture* d_activeTexture = nullptr;
    uint64_t d_version = 0;

    Rect d_clip;
    Vector3 d_translation;
    Vector3 d_rotation;
    Vector3 d_scale{1, 1, 1};
    Vector3 d_pivot;
    mutable platform::Matrix d_matrix;
    mutable bool d_matrixValid = true;

    std::unique_ptr<RenderEffect> d_effect;
    RenderingSurface* d_targetSurface = nullptr;
};

}  // namespace GUI
