// Caches the GL state that drawing changes often, so that GL is called only for real changes. The
// cache is right as long as nobody changes this state by other means. GL thread only.
#pragma once

#include <GLES2/gl2.h>

namespace platform {

struct Picture;

namespace gl {

// The locations of the vertex attributes, the same in every shader.
enum Attribute : GLuint { Position, Color, TexCoord };

constexpr unsigned PositionColor = 1u << Position | 1u << Color;
constexpr unsigned PositionColorTexCoord = PositionColor | 1u << TexCoord;

struct Rect {
    int x = 0;
    int y = 0;
    int width = 0;
    int height = 0;
};

struct Scissor {
    bool on = false;
    Rect box;
};

// A draw call that is held back, so that more drawing of the same kind can join it. The functions
// here draw it before they change the state or read the picture, and so does the end of the frame.
// So nobody else notices the delay. draw() expects that no vertex buffer is bound: bind one only
// after you have set the state, and unbind it after drawing.
class HeldDrawing {
public:
    virtual void draw() = 0;

protected:
    ~HeldDrawing() = default;
};
// Holds a drawing back. Draws the one that was held before.
void hold(HeldDrawing* drawing);
void drawHeld();

struct Blend {
    GLenum source;
    GLenum destination;
    bool operator==(const Blend& o) const {
        return source == o.source && destination == o.destination;
    }
};
// Blending is always on. To draw without it, use GL_ONE and GL_ZERO.
void blendFunc(GLenum source, GLenum destination);
Blend blendFunc();
// Enables the attributes in the mask, and disables the others.
void enableAttributes(unsigned mask);
void useProgram(GLuint program);

void activeTexture(unsigned unit);
// Binds to the active unit; 0 unbinds.
void bindTexture(GLuint texture);
// Leaves `unit` active.
void bindTexture(unsigned unit, GLuint texture);
// Delete textures only through this function. GL may reuse the name, so the cache has to forget it.
void deleteTexture(GLuint texture);

Rect viewport();
void setViewport(const Rect& area);
Scissor scissor();
void setScissor(const Scissor& scissor);

// Without a screen, nobody looks at most frames. While `watched` is false, everything is computed,
// but nothing is drawn to the screen. Drawing into a texture still happens, since the texture may
// be shown later.
void setScreenWatched(bool watched);
// False when nobody will see what is drawn now. Draw calls can then be left out.
bool needsPixels();

bool hasExtension(const char* name);
int maxTextureSize();

// What has been drawn into the current framebuffer: RGBA, the top row first.
Picture capture(const Rect& area);
// The same picture as the player sees it: opaque, whatever alpha blending has left in the
// framebuffer.
Picture captureScreen(const Rect& area);

// Forgets the cached state and drops the drawing that is held back. Call this after other code has
// used GL.
void invalidate();

}  // namespace gl
}  // namespace platform
