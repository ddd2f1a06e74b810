#pragma once

#include <vector>

#include "engine/core/Types.h"

namespace Vendrake {

class Renderable;

// An object that was drawn in the current frame, and its place in the world. A canvas lists them in
// the order of drawing. It is used to find the objects under a point.
struct DrawnObj {
    Renderable* object;
    CRECT place;
};
using Canvas = std::vector<DrawnObj>;

// An object with a unique number.
class GUObject {
public:
    GUObject() = default;
    GUObject(const GUObject&) = delete;
    GUObject& operator=(const GUObject&) = delete;
    virtual ~GUObject() = default;

    int GetGUID() const { return guid_; }

private:
    static inline int s_guidseed = 1;
    const int guid_ = s_guidseed++;
};

// An object that the world sorts for drawing. The functions draw at once. If there is a canvas,
// they also add to it what they have drawn.
class Renderable : public GUObject {
public:
    virtual void Render(Canvas* canvas) = 0;

    // Used for layers in which a sprite can be seen through the objects in front of it. Such a
    // layer is drawn twice: first with RenderBeforeMid(), and then with RenderMid() and translucent
    // pictures. Battles are drawn with RenderMid() alone.
    virtual void RenderBeforeMid() {}
    virtual void RenderMid(Canvas* canvas) { Render(canvas); }

    virtual void RenderSpriteOnly() {}  // draws a sprite without its effects
};

}  // namespace Vendrake
