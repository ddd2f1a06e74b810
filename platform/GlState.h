// The GL state that drawing changes all the time, remembered so that GL hears only of changes.
// It holds as long as nobody sets these values past it. GL thread only.
#pragma once

#include <GLES2/gl2.h>

namespace platform {

struct Picture;

namespace gl {

// Where every shader takes its vertices from.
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

// Drawing that waits for more of its kind, to go out in one call. Everything here that changes the
// state or looks at what was drawn lets it go first, and so does the end of the frame: nobody else
// sees that it waited. Buffers are bound after the state is set, and not left bound.
class HeldDrawing {
public:
    virtual void draw() = 0;

protected:
    ~HeldDrawing() = default;
};
// Lets what was held before go.
void hold(HeldDrawing* drawing);
void drawHeld();

struct Blend {
    GLenum source;
    GLenum destination;
    bool operator==(const Blend& o) const {
        return source == o.source && destination == o.destination;
    }
};
// Blending is always on; ONE, ZERO is how to draw without it.
void blendFunc(GLenum source, GLenum destination);
Blend blendFunc();
// Switches exactly the attributes of the mask on.
void enableAttributes(unsigned mask);
void useProgram(GLuint program);

void activeTexture(unsigned unit);
// On the active unit; 0 unbinds.
void bindTexture(GLuint texture);
// Leaves `unit` active.
void bindTexture(unsigned unit, GLuint texture);
// GL may give the name out again, so textures are deleted here and nowhere else.
void deleteTexture(GLuint texture);

Rect viewport();
void setViewport(const Rect& area);
Scissor scissor();
void setScissor(const Scissor& scissor);

// Without a screen most frames are looked at by nobody. All their work is done but the last step,
// the pixels; what is drawn into a texture may be seen later, and is always drawn.
void setScreenWatched(bool watched);
// Whether a draw call has to be made now.
bool needsPixels();

bool hasExtension(const char* name);
int maxTextureSize();

// What has been drawn into the current framebuffer: RGBA, the top row first.
Picture capture(const Rect& area);
// The same as a player sees it: opaque, whatever blending has left in the alpha.
Picture captureScreen(const Rect& area);

// Forgets what was remembered: after foreign code has used GL.
void invalidate();

}  // namespace gl
}  // namespace platform
