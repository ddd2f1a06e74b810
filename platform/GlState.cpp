/*
 * Remembers the GL state that was last set and skips calls that would change nothing. A drawing
 * that is held back relies on the state at that time, so the functions that change GL state draw
 * it first, as does capture(). Viewport and scissor are not cached: they are set at each call and
 * read back from GL.
 */
#include "platform/GlState.h"

#include <algorithm>
#include <array>
#include <cstring>
#include <utility>

#include "platform/Picture.h"

namespace platform::gl {

namespace {

// Marks state that is not known. It differs from the values that callers pass, so the first call
// after invalidate() reaches GL.
constexpr GLuint Unknown = ~0u;

struct State {
    Blend blend{Unknown, Unknown};
    unsigned attributes = Unknown;
    GLuint program = Unknown;
    unsigned unit = 0;
    // One entry for each texture unit. bindTexture() uses the unit as the index, so units must
    // stay below 8.
    std::array<GLuint, 8> textures{Unknown, Unknown, Unknown, Unknown,
                                   Unknown, Unknown, Unknown, Unknown};
};

State state;
HeldDrawing* held = nullptr;
bool isScreenWatched = true;

Rect readRect(GLenum name) {
    std::array<GLint, 4> values{};
    glGetIntegerv(name, values.data());
    return {values[0], values[1], values[2], values[3]};
}

}  // namespace

void hold(HeldDrawing* drawing) {
    drawHeld();
    held = drawing;
}

void drawHeld() {
    // held is cleared before draw() runs. Otherwise a state change inside draw() would come back
    // here and draw the same thing again without end.
    if (held) std::exchange(held, nullptr)->draw();
}

void blendFunc(GLenum source, GLenum destination) {
    drawHeld();
    const Blend blend{source, destination};
    if (blend == state.blend) return;
    if (state.blend.source == Unknown) glEnable(GL_BLEND);
    // The framebuffer's alpha tells how much of the background is covered. Additive blending covers
    // nothing, so it leaves the alpha as it is.
    const GLenum covering = source == GL_SRC_ALPHA ? GL_ONE : source;
    // With the usual blending, alpha 0.5 drawn over alpha 0.5 gives 0.5 + 0.5 * 0.5 = 0.75. With
    // GL_SRC_ALPHA as the alpha factor too, it would give only 0.5.
    glBlendFuncSeparate(source, destination, destination == GL_ONE ? GL_ZERO : covering,
                        destination);
    state.blend = blend;
}

Blend blendFunc() {
    return state.blend;
}

void enableAttributes(unsigned mask) {
    drawHeld();
    if (mask == state.attributes) return;
    for (GLuint attribute : {Position, Color, TexCoord}) {
        if (mask & 1u << attribute) {
            glEnableVertexAttribArray(attribute);
        } else {
            glDisableVertexAttribArray(attribute);
        }
    }
    state.attributes = mask;
}

void useProgram(GLuint program) {
    drawHeld();
    if (program == state.program) return;
    glUseProgram(program);
    state.program = program;
}

void activeTexture(unsigned unit) {
    drawHeld();
    if (unit == state.unit) return;
    glActiveTexture(GL_TEXTURE0 + unit);
    state.unit = unit;
}

void bindTexture(GLuint texture) {
    drawHeld();
    GLuint& bound = state.textures[state.unit];
    if (texture == bound) return;
    glBindTexture(GL_TEXTURE_2D, texture);
    bound = texture;
}

void bindTexture(unsigned unit, GLuint texture) {
    activeTexture(unit);
    bindTexture(texture);
}

void deleteTexture(GLuint texture) {
    if (texture == 0) return;
    drawHeld();
    glDeleteTextures(1, &texture);
    // GL itself binds 0 wherever the deleted texture was bound in this context, and the cache
    // follows.
    std::replace(state.textures.begin(), state.textures.end(), texture, 0u);
}

Rect viewport() {
    return readRect(GL_VIEWPORT);
}

void setViewport(const Rect& area) {
    drawHeld();
    glViewport(area.x, area.y, area.width, area.height);
}

Scissor scissor() {
    return {glIsEnabled(GL_SCISSOR_TEST) == GL_TRUE, readRect(GL_SCISSOR_BOX)};
}

void setScissor(const Scissor& scissor) {
    drawHeld();
    (scissor.on ? glEnable : glDisable)(GL_SCISSOR_TEST);
    glScissor(scissor.box.x, scissor.box.y, scissor.box.width, scissor.box.height);
}

void setScreenWatched(bool watched) {
    isScreenWatched = watched;
}

bool needsPixels() {
    if (isScreenWatched) return true;
    GLint framebuffer = 0;
    glGetIntegerv(GL_FRAMEBUFFER_BINDING, &framebuffer);
    return framebuffer != 0;
}

bool hasExtension(const char* name) {
    const auto* all = reinterpret_cast<const char*>(glGetString(GL_EXTENSIONS));
    const size_t length = std::strlen(name);
    for (const char* at = all; at && (at = std::strstr(at, name)); at += length) {
        // The name must stand alone between spaces or the ends of the list. In "GL_EXT_texture_rg
        // GL_EXT_texture", a search for GL_EXT_texture passes over the first hit, which goes on
        // with "_", and accepts the second.
        const bool whole = (at == all || at[-1] == ' ') && (at[length] == ' ' || !at[length]);
        if (whole) return true;
    }
    return false;
}

int maxTextureSize() {
    GLint size = 0;
    glGetIntegerv(GL_MAX_TEXTURE_SIZE, &size);
    return size;
}

Picture capture(const Rect& area) {
    drawHeld();
    Picture picture{PixelFormat::Rgba8888, area.width, area.height, {}, {}};
    const size_t row = size_t(area.width) * 4;
    picture.pixels.resize(row * area.height);
    glReadPixels(area.x, area.y, area.width, area.height, GL_RGBA, GL_UNSIGNED_BYTE,
                 picture.pixels.data());
    // GL hands over the bottom row first.
    uint8_t* top = picture.pixels.data();
    // The two pointers move towards each other. With three rows, rows 0 and 2 are swapped, then
    // both pointers reach row 1 and the loop ends.
    for (uint8_t* bottom = top + row * area.height; (bottom -= row) > top; top += row) {
        std::swap_ranges(top, top + row, bottom);
    }
    return picture;
}

Picture captureScreen(const Rect& area) {
    Picture picture = capture(area);
    for (size_t alpha = 3; alpha < picture.pixels.size(); alpha += 4) picture.pixels[alpha] = 255;
    return picture;
}

void invalidate() {
    state = {};
    held = nullptr;
    // Called directly, since activeTexture(0) would find unit 0 in the fresh cache and skip the
    // call.
    glActiveTexture(GL_TEXTURE0);
}

}  // namespace platform::gl
