#pragma once

#include "engine/sprites/AniManager.h"
#include "engine/sprites/Renderable.h"

namespace Vendrake {

// How an object of the world shows a frame of an animation.
struct AniDrawing {
    Renderable* object = nullptr;
    Canvas* canvas = nullptr;  // or none
    CPOINT location;           // in the world
    FPOINT place;              // the same on the screen
    float worldScale = 1;      // between the two
    float scale = 1;           // of the pictures on the screen
    float lift = 0;            // how far above its place they are drawn
    VKCOLOR colour = 0xFFFFFFFF;
    VKCOLOR frontColour = 0xFFFFFFFF;  // of the last part
    int blend = 0;

    void Draw(Renderer& renderer, const XAni& ani, int direction, int frame) const;
};

}  // namespace Vendrake
