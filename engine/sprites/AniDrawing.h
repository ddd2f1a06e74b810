#pragma once

#include "engine/sprites/AniManager.h"
#include "engine/sprites/Renderable.h"

namespace Vendrake {

// Draws a frame of an animation for a sprite or an immovable object.
struct AniDrawing {
    Renderable* object = nullptr;
    Canvas* canvas = nullptr;  // gets the places of the drawn pictures; may be null
    CPOINT location;           // the object's location in the world; only needed with a canvas
    FPOINT place;              // the object's location on the screen
    float worldScale = 1;      // size of a map pixel on the screen
    float scale = 1;           // size of a pixel of the pictures on the screen
    float lift = 0;            // how far above `place` the pictures are drawn
    VKCOLOR colour = 0xFFFFFFFF;
    VKCOLOR frontColour = 0xFFFFFFFF;  // colour of the frame's last part
    int blend = 0;

    void Draw(Renderer& renderer, const XAni& ani, int direction, int frame) const;
};

}  // namespace Vendrake
