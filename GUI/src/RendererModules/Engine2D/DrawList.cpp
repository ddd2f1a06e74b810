/*
 * Merges the geometry of many buffers into groups that share a texture and a clipping area, and
 * draws each group with one call. draw() first builds the list again if a buffer has changed or
 * something was left out last time. Building assigns each batch to a group and notes it as a
 * piece; upload() then transforms the pieces on the processor and stores them group by group in
 * one vertex buffer. A grid of cells records which group drew where, so that overlapping geometry
 * keeps its order. Buffers with an effect divide the groups into sections that are not mixed.
 */
#include "GUI/src/RendererModules/Engine2D/DrawList.h"

#include <algorithm>
#include <cstddef>
#include <utility>

#include "GUI/include/Engine2DRenderer.h"
#include "GUI/include/SafeNumbers.h"
#include "GUI/src/RendererModules/Engine2D/Engine2DGeometryBuffer.h"
#include "GUI/src/RendererModules/Engine2D/Engine2DRenderTarget.h"
#include "GUI/src/RendererModules/Engine2D/Engine2DTexture.h"
#include "platform/GlState.h"
#include "platform/Shaders.h"

namespace GUI {

namespace {

// Larger cells make more batches seem to overlap, which costs extra groups. Smaller cells mean
// more of them to visit for each batch.
constexpr float CellSize = 8;

const Engine2DGeometryBuffer& own(const GeometryBuffer* buffer) {
    return static_cast<const Engine2DGeometryBuffer&>(*buffer);
}

bool contains(const Rect& outer, const Rect& inner) {
    return inner.d_left >= outer.d_left && inner.d_right <= outer.d_right &&
           inner.d_top >= outer.d_top && inner.d_bottom <= outer.d_bottom;
}

// The matrix is stored by columns, so elements 12 and 13 hold the translation.
Vector2 placed(const platform::Matrix& matrix, float x, float y) {
    const auto& m = matrix.m;
    return {m[0] * x + m[4] * y + m[12], m[1] * x + m[5] * y + m[13]};
}

// A rotation can bring any corner to any side, so all four are needed to find the upright
// rectangle around the turned one.
Rect placed(const platform::Matrix& matrix, const Rect& area) {
    const Vector2 corners[] = {
        placed(matrix, area.d_left, area.d_top), placed(matrix, area.d_right, area.d_top),
        placed(matrix, area.d_left, area.d_bottom), placed(matrix, area.d_right, area.d_bottom)};
    const auto [left, right] =
        std::minmax({corners[0].d_x, corners[1].d_x, corners[2].d_x, corners[3].d_x});
    const auto [top, bottom] =
        std::minmax({corners[0].d_y, corners[1].d_y, corners[2].d_y, corners[3].d_y});
    return {left, top, right, bottom};
}

// Transforms the vertex, and projects it onto the plane of the screen. Points behind that plane
// move towards the centre, as in a perspective view with an angle of 30 degrees.
Vertex placed(const platform::Matrix& matrix, const Rect& screen, const Vertex& vertex) {
    constexpr float HalfViewTangent = 0.267949192f;
    const auto& m = matrix.m;
    const auto& [x, y, z, red, green, blue, alpha, u, v] = vertex;
    Vector2 place(m[0] * x + m[4] * y + m[8] * z + m[12], m[1] * x + m[5] * y + m[9] * z + m[13]);
    const float depth = m[2] * x + m[6] * y + m[10] * z + m[14];
    // At depth 0 the factor would be 1. Skipping the calculation keeps flat geometry free of
    // rounding errors.
    if (depth != 0) {
        const Vector2 middle(screen.getWidth() / 2, screen.getHeight() / 2);
        const float distance = middle.d_y / HalfViewTangent;
        // Keeps the divisor above zero for points at or behind the eye, and limits the enlargement
        // to 2. With a screen height of 600, the distance is about 1120: a depth of 1120 halves
        // the offset from the middle, and a depth of -1120 doubles it instead of dividing by zero.
        const float nearest = distance / 2;
        place = middle + (place - middle) * (distance / std::max(distance + depth, nearest));
    }
    return {place.d_x, place.d_y, 0, red, green, blue, alpha, u, v};
}

}  // namespace

// GL ignores the name 0, so a list that was never uploaded needs no check.
DrawList::~DrawList() {
    glDeleteBuffers(1, &d_vertexBuffer);
}

// Forgets the buffer name without deleting it. As the list is now incomplete, the next draw()
// builds it, and upload() creates a new buffer.
void DrawList::restore() {
    d_vertexBuffer = 0;
    d_complete = false;
}

void DrawList::draw(Engine2DRenderTarget& target, Buffers buffers) {
    if (!isUpToDate(buffers)) build(target.getArea(), buffers);

    size_t first = 0;
    // If an effect has nextGroup 2 and there are five groups, groups 0 and 1 are drawn, then the
    // effect, then groups 2 to 4 after the loop.
    for (const Effect& effect : d_effects) {
        drawGroups(target, first, effect.nextGroup);
        first = effect.nextGroup;
        if (RenderEffect* drawing = effect.buffer->getRenderEffect())
            drawing->performPostRenderFunctions();
        if (RenderingSurface* surface = effect.buffer->getTargetSurface()) surface->Reset();
    }
    drawGroups(target, first, d_groups.size());
}

void DrawList::markTextures() const {
    for (const Group& group : d_groups) d_renderer.MarkRenderTexture(group.texture.get());
}

// Stops at the first difference or at the end of the shorter range. With the stored versions 5, 7,
// 9 and the current ones 5, 8, 9, the result is 1.
size_t DrawList::countUnchanged(Buffers buffers) const {
    const auto change =
        std::mismatch(buffers.begin(), buffers.end(), d_versions.begin(), d_versions.end(),
                      [](const GeometryBuffer* buffer, uint64_t version) {
                          return own(buffer).getVersion() == version;
                      });
    return change.first - buffers.begin();
}

bool DrawList::isUpToDate(Buffers buffers) const {
    // Since the list was built, a window with a texture may have got a picture that is still
    // loading.
    const auto lacksPicture = [](const Group& group) {
        const DrawList* const content = group.texture->content;
        return content && !content->d_pictures.empty();
    };
    // The sizes must be compared as well: if the last buffer were removed, all remaining ones
    // would still count as unchanged.
    return d_complete && buffers.size() == d_versions.size() &&
           countUnchanged(buffers) == buffers.size() &&
           std::none_of(d_groups.begin(), d_groups.end(), lacksPicture);
}

void DrawList::build(const Rect& area, Buffers buffers) {
    d_versions.clear();
    d_groups.clear();
    d_pieces.clear();
    d_effects.clear();
    d_firstGroup = 0;
    // Must be set before the loop, because prepare() and addMissing() clear it when something has
    // to wait.
    d_complete = true;
    d_area = Rect({}, area.getSize());
    // The extra column and row give the far edges a cell of their own: a width of 800 makes 101
    // columns, and the right edge falls at 100.
    d_columns = toWhole<uint16_t>(area.getWidth() / CellSize) + 1;
    d_rows = toWhole<uint16_t>(area.getHeight() / CellSize) + 1;
    d_cells.assign(d_columns * d_rows, 0);

    for (GeometryBuffer* buffer : buffers) {
        // Buffers that draw nothing are recorded too, so that versions and buffers correspond by
        // position.
        d_versions.push_back(own(buffer).getVersion());
        addBuffer(static_cast<Engine2DGeometryBuffer&>(*buffer));
    }
    upload();
}

void DrawList::addBuffer(Engine2DGeometryBuffer& buffer) {
    const RenderEffect* const effect = buffer.getRenderEffect();
    // An effect gets the geometry of its buffer once for each pass.
    for (int pass = effect ? effect->getPassCount() : 1; pass > 0; --pass) {
        size_t vertex = 0;
        for (const Engine2DGeometryBuffer::Batch& batch : buffer.getBatches()) {
            const size_t first = vertex;
            // Advanced before any batch is skipped, so that the next one still finds its vertices.
            // After a batch of 6 without a texture, the next starts at 6.
            vertex += batch.vertexCount;
            if (!batch.texture) continue;

            const Rect bounds = placedBy(buffer, batch.bounds);
            if (!prepare(buffer, *batch.texture, bounds)) continue;

            const Rect& clip = buffer.getClippingRegion();
            // The batch must not be drawn before anything already in its cells, so the search
            // starts at the highest group found there. Joining that very group is fine, since
            // vertices keep their order within a group. If a picture is in group 0 and a text in
            // group 1, another batch with the picture's texture joins group 0 when it is apart
            // from the text, but needs a new group when it shares a cell with it.
            size_t lowest = d_firstGroup;
            forEachCell(bounds, [&](size_t last) { lowest = std::max(lowest, last); });
            // A batch that lies wholly inside its clipping area does not need it. Using the whole
            // area instead lets batches from differently clipped buffers share a group.
            const size_t group =
                findGroup(batch.texture, contains(clip, bounds) ? d_area : clip, lowest);
            forEachCell(bounds, [&](size_t& last) { last = std::max(last, group); });
            d_groups[group].vertexCount += batch.vertexCount;
            d_pieces.push_back({&buffer, first, batch.vertexCount, group});
        }
    }
    // Later buffers must not join groups that are drawn before the effect, so the search for them
    // starts behind the present groups.
    if (effect) {
        d_firstGroup = d_groups.size();
        d_effects.push_back({d_firstGroup, &buffer});
    }
}

// A buffer that is rotated out of the plane of the screen may appear anywhere on it.
Rect DrawList::placedBy(const Engine2DGeometryBuffer& buffer, const Rect& area) const {
    return buffer.isFlat() ? placed(buffer.getMatrix(), area) : d_area;
}

bool DrawList::prepare(const Engine2DGeometryBuffer& buffer, Engine2DTexture& texture,
                       const Rect& bounds) {
    const Rect& clip = buffer.getClippingRegion();
    const Rect seen = bounds.getIntersection(clip);
    if (!d_renderer.prepare(texture, buffer)) {
        if (texture.isLoading()) addMissing(seen);
        return false;
    }
    // The texture is drawn even if pictures are missing in it. Their places are carried over to
    // this list, so that texts above them wait here too.
    if (texture.content) {
        for (const Picture& picture : texture.content->d_pictures)
            if (picture.isMissing) addMissing(placedBy(buffer, picture.area).getIntersection(clip));
        return true;
    }
    // Pictures are recorded only after a missing one, because those below it cannot cover it.
    if (d_pictures.empty()) return true;
    if (texture.getOrigin() == Engine2DTexture::File) {
        d_pictures.push_back({seen, false});
        return true;
    }
    // Searches from the topmost picture down. If a loaded panel fully covers a missing background,
    // a text on the panel finds the panel first and is drawn. A text that reaches beyond the panel
    // onto the background waits.
    const auto behind =
        std::find_if(d_pictures.rbegin(), d_pictures.rend(), [&](const Picture& picture) {
            return picture.isMissing ? seen.getIntersection(picture.area) != Rect()
                                     : contains(picture.area, seen);
        });
    if (behind == d_pictures.rend() || !behind->isMissing) return true;
    // The omitted text is tried again at the next draw().
    d_complete = false;
    return false;
}

void DrawList::addMissing(const Rect& area) {
    d_pictures.push_back({area, true});
    d_complete = false;
}

// The function gets a reference to the cell, so it can read or change it. The last row and column
// are included.
template <class Function> void DrawList::forEachCell(const Rect& area, Function function) {
    const size_t right = toIndex(area.d_right / CellSize, d_columns);
    const size_t bottom = toIndex(area.d_bottom / CellSize, d_rows);
    for (size_t y = toIndex(area.d_top / CellSize, d_rows); y <= bottom; ++y)
        for (size_t x = toIndex(area.d_left / CellSize, d_columns); x <= right; ++x)
            function(d_cells[y * d_columns + x]);
}

// Looks only from `first` on, and appends an empty group if none fits. This may move the groups in
// memory, so callers keep the index, not a reference.
size_t DrawList::findGroup(const std::shared_ptr<Engine2DTexture>& texture, const Rect& clip,
                           size_t first) {
    for (size_t i = first; i < d_groups.size(); ++i)
        if (d_groups[i].texture == texture && d_groups[i].clip == clip) return i;
    d_groups.push_back({texture, clip, 0, 0});
    return d_groups.size() - 1;
}

void DrawList::upload() {
    size_t total = 0;
    // Turns the counts into start positions: 6, 12 and 6 vertices start at 0, 6 and 18. The counts
    // go back to 0 and serve below as the fill level of each group, until they reach their old
    // values.
    for (Group& group : d_groups) {
        group.firstVertex = total;
        total += std::exchange(group.vertexCount, 0);
    }
    d_vertices.resize(total);
    // The pieces are in the order of the buffers, which therefore also holds within each group.
    for (const Piece& piece : d_pieces) {
        Group& group = d_groups[piece.group];
        const platform::Matrix& matrix = piece.buffer->getMatrix();
        const Vertex* const from = &piece.buffer->getVertices()[piece.firstVertex];
        std::transform(from, from + piece.vertexCount,
                       &d_vertices[group.firstVertex + group.vertexCount],
                       [&](const Vertex& vertex) { return placed(matrix, d_area, vertex); });
        group.vertexCount += piece.vertexCount;
    }
    if (d_vertexBuffer == 0) glGenBuffers(1, &d_vertexBuffer);
    glBindBuffer(GL_ARRAY_BUFFER, d_vertexBuffer);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(total * sizeof(Vertex)), d_vertices.data(),
                 GL_DYNAMIC_DRAW);
    glBindBuffer(GL_ARRAY_BUFFER, 0);
}

void DrawList::drawGroups(Engine2DRenderTarget& target, size_t first, size_t last) {
    using namespace platform;
    static Program& plain = shader("ShaderPositionTextureColor");
    static Program& withAlphaPlane = shader("ShaderPositionTextureColorEtc");
    if (first == last) return;

    const auto offset = [](size_t bytes) { return reinterpret_cast<const void*>(bytes); };
    gl::enableAttributes(gl::PositionColorTexCoord);
    // Must be bound before the attributes are described: GL links them to the current buffer and
    // reads the pointers as byte offsets into it.
    glBindBuffer(GL_ARRAY_BUFFER, d_vertexBuffer);
    glVertexAttribPointer(gl::Position, 3, GL_FLOAT, GL_FALSE, sizeof(Vertex), offset(0));
    glVertexAttribPointer(gl::Color, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(Vertex),
                          offset(offsetof(Vertex, red)));
    glVertexAttribPointer(gl::TexCoord, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex),
                          offset(offsetof(Vertex, u)));

    const Rect* clip = nullptr;
    for (size_t i = first; i < last; ++i) {
        const Group& group = d_groups[i];
        const platform::Texture* const texture = group.texture->getEngineTexture();
        if (!texture) continue;
        d_renderer.MarkRenderTexture(group.texture.get());
        // Null before the first group, which therefore sets the scissor box. After that, it is set
        // only when the clipping area changes.
        if (!clip || *clip != group.clip) {
            clip = &group.clip;
            gl::setScissor({true, target.getScissorBox(*clip)});
        }
        // If windows were drawn into this texture, its colours have already been multiplied by
        // alpha.
        gl::blendFunc(group.texture->content ? GL_ONE : GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA);
        // A texture with a separate alpha plane uses two units, colours in 0 and alpha in 1, and
        // the program that reads both.
        if (texture->alphaName()) gl::bindTexture(1, texture->alphaName());
        gl::bindTexture(0, texture->name());
        (texture->alphaName() ? withAlphaPlane : plain).use();
        if (gl::needsPixels())
            glDrawArrays(GL_TRIANGLES, GLint(group.firstVertex), GLsizei(group.vertexCount));
    }
    glBindBuffer(GL_ARRAY_BUFFER, 0);
}

}  // namespace GUI
