#pragma once

#include <memory>
#include <vector>

#include "GUI/include/GeometryBuffer.h"
#include "platform/GlContext.h"

namespace GUI {

class Engine2DGeometryBuffer;
class Engine2DRenderer;
class Engine2DRenderTarget;
class Engine2DTexture;

// Draws a queue of geometry buffers with few GL calls: geometry with the same texture and clipping
// area is drawn together where the order does not matter. While no buffer changes, the vertices
// usually stay on the graphics processor. A text that lies over a picture that is still being
// loaded waits for it.
class DrawList final : platform::GlObject {
public:
    // A picture that may lie behind a text.
    struct Picture {
        Rect area;
        bool isMissing;
    };

    // All lists of a target share `pictures`, those of the current frame from the first missing one
    // on.
    DrawList(Engine2DRenderer& renderer, std::vector<Picture>& pictures)
        : d_renderer(renderer), d_pictures(pictures) {}
    ~DrawList();

    // A range of geometry buffers.
    struct Buffers {
        GeometryBuffer* const* first;
        GeometryBuffer* const* last;

        GeometryBuffer* const* begin() const { return first; }
        GeometryBuffer* const* end() const { return last; }
        size_t size() const { return last - first; }
    };

    void draw(Engine2DRenderTarget& target, Buffers buffers);
    // Returns how many buffers, counted from the first, have not changed since the last draw().
    size_t countUnchanged(Buffers buffers) const;
    void markTextures() const;  // marks the textures as needed in this frame

private:
    // Vertices that are drawn by one call.
    struct Group {
        std::shared_ptr<Engine2DTexture> texture;
        Rect clip;
        size_t firstVertex;
        size_t vertexCount;
    };
    // A batch of a buffer, and the index of the group to which it belongs.
    struct Piece {
        const Engine2DGeometryBuffer* buffer;
        size_t firstVertex;
        size_t vertexCount;
        size_t group;
    };
    // A buffer with an effect. The effect draws by itself, right before the group `nextGroup`.
    struct Effect {
        size_t nextGroup;
        Engine2DGeometryBuffer* buffer;
    };

    bool isUpToDate(Buffers buffers) const;
    void build(const Rect& area, Buffers buffers);
    void addBuffer(Engine2DGeometryBuffer& buffer);
    Rect placedBy(const Engine2DGeometryBuffer& buffer, const Rect& area) const;
    // Whether the buffer can draw the texture in this frame. A picture may still be loading, and a
    // text waits for the pictures behind it, but not for what they cover.
    bool prepare(const Engine2DGeometryBuffer& buffer, Engine2DTexture& texture,
                 const Rect& bounds);
    void addMissing(const Rect& area);
    size_t findGroup(const std::shared_ptr<Engine2DTexture>& texture, const Rect& clip,
                     size_t first);
    void upload();
    void drawGroups(Engine2DRenderTarget& target, size_t first, size_t last);
    void restore() override;

    // d_area is divided into small square cells. Each cell holds the index of the last group that
    // draws there. Calls the function with each cell that `area` touches.
    template <class Function> void forEachCell(const Rect& area, Function function);

    Engine2DRenderer& d_renderer;
    std::vector<Picture>& d_pictures;
    std::vector<uint64_t> d_versions;  // the versions of all buffers in the list
    bool d_complete = false;           // false: the next draw() builds the list again
    std::vector<Group> d_groups;
    std::vector<Piece> d_pieces;
    std::vector<Effect> d_effects;
    size_t d_firstGroup = 0;  // earlier groups get no more vertices

    Rect d_area;
    size_t d_columns = 0;
    size_t d_rows = 0;
    std::vector<size_t> d_cells;

    std::vector<Vertex> d_vertices;
    unsigned d_vertexBuffer = 0;
};

}  // namespace GUI
