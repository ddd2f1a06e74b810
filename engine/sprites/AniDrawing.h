#pragma once

#include "engine/sprites/AniManager.h"
#include "engine/sprites/Renderable.h"

namespace Vendrake {

// Draws a frame of an animation for an object of the world.
struct AniDrawing {
    Renderable* object = nullptr;
    Canvas* canvas = nullptr;  // null: the drawing is not recorded
    CPOINT location;           // position in the world
    FPOINT place;              // where on the screen that position is drawn
    float worldScale = 1;      // screen pixels per world unit
    float scale = 1;           // size of the pictures on the screen
    float lift = 0;            // how far above `place` the pictures are drawn
    VKCOLOR colour = 0xFFFFFFFF;
    VKCOLOR frontColour = 0xFFFFFFFF;  // colour of the last part
    int blend = 0;

    void Draw(Renderer& renderer, const XAni& ani, int direction, int frame) const;
};

}  // namespace Vendrake
