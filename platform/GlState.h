// Sets the GL state for drawing. Blending, vertex attributes, shader program and textures are
// cached, so that GL is called only when one of them really changes. The cache is right as long as
// nobody changes this state by other means. GL thread only.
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

// A draw call that is held back, so that more drawing of the same kind can join it. It is drawn as
// soon as a function here sets GL state or reads the picture, and at the end of the frame. draw()
// expects that no vertex buffer is bound. So set the GL state or call drawHeld() before you bind
// one, and unbind it after drawing.
class HeldDrawing {
public:
    virtual void draw() = 0;

protected:
    ~HeldDrawing() = default;
};
// Holds this drawing back, after drawing the one that was held before.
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
// Makes `unit` the active one, and binds to it.
void bindTexture(unsigned unit, GLuint texture);
// Delete textures only through this function. GL may reuse the name, so the cache has to forget it.
void deleteTexture(GLuint texture);

Rect viewport();
void setViewport(const Rect& area);
Scissor scissor();
void setScissor(const Scissor& scissor);

// When a script drives the program without a screen, only the frames that it saves as pictures are
// looked at. While `watched` is false, everything is computed, but draw calls to the screen are
// left out. Draw calls into a texture are made all the same, since the texture may be shown later.
void setScreenWatched(bool watched);
// False when nobody will see what is drawn now. Draw calls can then be left out.
bool needsPixels();

bool hasExtension(const char* name);
int maxTextureSize();

// What has been drawn into the current framebuffer: RGBA, the top row first.
Picture capture(const Rect& area);
// The same picture as the player sees it: with an alpha of 255 everywhere.
Picture captureScreen(const Rect& area);

// Forgets the cached state and drops the drawing that is held back. Call this in a new GL context,
// and after other code has used GL.
void invalidate();

}  // namespace gl
}  // namespace platform
