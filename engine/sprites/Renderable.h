#pragma once

#include <vector>

#include "engine/core/Types.h"

namespace Vendrake {

class Renderable;

// What was drawn in a frame and where in the world, the topmost last: what lies under a point is
// found in it.
struct DrawnObj {
    Renderable* object;
    CRECT place;
};
using Canvas = std::vector<DrawnObj>;

// Has a number that no other object has had.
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

// Whatever the world sorts into its drawing order. Each operation draws at once; a canvas, when
// there is one, is told what was drawn.
class Renderable : public GUObject {
public:
    virtual void Render(Canvas* canvas) = 0;

    // The two passes of a layer in which what stands in front lets objects show through: the first
    // before, the second after the pictures of the map.
    virtual void RenderBeforeMid() {}
    virtual void RenderMid(Canvas* canvas) { Render(canvas); }

    virtual void RenderSpriteOnly() {}  // without its effects
};

}  // namespace Vendrake
