#pragma once

#include <vector>

#include "engine/core/Types.h"

namespace Vendrake {

class Renderable;

// The place in the world of a picture that was drawn for an object. A canvas lists these places in
// the order of drawing, so that the objects under a point can be found.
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

// An object that can be drawn. Some objects add the places of their drawn pictures to the canvas,
// which may be null.
class Renderable : public GUObject {
public:
    virtual void Render(Canvas* canvas) = 0;

    // To show sprites through the map's pictures in front of them, a layer is drawn twice: first
    // with RenderBeforeMid(), and then with RenderMid() and translucent pictures.
    virtual void RenderBeforeMid() {}
    virtual void RenderMid(Canvas* canvas) { Render(canvas); }

    virtual void RenderSpriteOnly() {}  // draws a sprite without its effects
};

}  // namespace Vendrake
