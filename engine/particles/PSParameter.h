#pragma once

#include <vector>

#include "engine/core/Types.h"

namespace Vendrake {

struct LINE {
    CPOINT from;
    CPOINT to;
    template <class Archive> void fields(Archive& a) { a(from, to); }
};

// What can be changed while a particle system runs. Angles are in radians.
struct PSModifyParam {
    FPOINT emitter{400, 400};
    float emitterAngle = 0;
    FPOINT track{200, 200};  // what the particles aim at
    float scale = 1;
    float lineLength = -1;  // above 0, of an emitter that is a line
    float rectWidth = -1;   // above 0, of an emitter that is a rectangle
    float rectHeight = -1;
    std::vector<CRECT> blindAreas;  // these and the lines lie around the emitter
    std::vector<LINE> blockLines;
    std::vector<LINE> reflectLines;
    int positionScaleMode = 0;  // VKEFFECT_SCALE_TYPE
    float positionScales[2] = {1, 1};
    FPOINT link[2] = {{100, 100}, {300, 300}};  // the ends, when it is stretched between two points
    float renderTurn = 0;
    VKCOLOR vertexColour = 0xFFFFFFFF;
};

// What a particle system is made with.
struct PSParameter : PSModifyParam {
    float life = -1;  // in seconds; -1 is that of the description
    int layer = 0;
    bool onScreen = false;  // does not move with the world
    bool cycle = false;
    bool drawnByLayer = false;
    bool screenVertices = true;
    bool linked = false;
    FPOINT createdLink[2];
};

// What can be asked of a particle system.
struct PSINFO {
    CRECT box{0, 0, 200, 200};
    FPOINT emitter{400, 400};
    int moveType = 0;
    int positionType = 0;
    int systemLevel = 0;  // below which it is neither updated nor drawn
    bool cycle = false;
};

}  // namespace Vendrake
