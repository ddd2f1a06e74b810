#pragma once

#include <vector>

#include "engine/core/Types.h"

namespace Vendrake {

struct LINE {
    CPOINT from;
    CPOINT to;
    template <class Archive> void fields(Archive& a) { a(from, to); }
};

// ModifyParticleSystem() can change these parameters while a particle system runs, except for
// `track`. Angles are in radians.
struct PSModifyParam {
    FPOINT emitter{400, 400};
    float emitterAngle = 0;
    FPOINT track{200, 200};  // particles aim at it if PSL::aimsAtTrack is set
    float scale = 1;
    // The length of the emitter if it is a long, nearly horizontal line. 0 or below: as in the
    // description.
    float lineLength = -1;
    // The size of the emitter if it is a rectangle. Ignored unless both values are above 0.
    float rectWidth = -1;
    float rectHeight = -1;
    // Particles are not drawn in blind areas, stop at block lines and bounce off reflect lines.
    // Horizontal and vertical lines have no effect. All of these are relative to the emitter.
    std::vector<CRECT> blindAreas;
    std::vector<LINE> blockLines;
    std::vector<LINE> reflectLines;
    int positionScaleMode = 0;  // VKEFFECT_SCALE_TYPE
    float positionScales[2] = {1, 1};
    // The points between which a linked system is stretched.
    FPOINT link[2] = {{100, 100}, {300, 300}};
    float renderTurn = 0;
    VKCOLOR vertexColour = 0xFFFFFFFF;
};

// The parameters for creating a particle system.
struct PSParameter : PSModifyParam {
    float life = -1;  // in seconds; -1: as in the description
    int layer = 0;
    bool onScreen = false;  // true: does not move with the world
    bool cycle = false;
    bool drawnByLayer = false;
    bool screenVertices = true;
    bool linked = false;
    FPOINT createdLink[2];
};

// The result of GetParticleSystemInfo(). For an unknown system, it has these default values.
struct PSINFO {
    CRECT box{0, 0, 200, 200};
    FPOINT emitter{400, 400};
    int moveType = 0;
    int positionType = 0;
    int systemLevel = 0;  // if above the level of SetSystemConfig(), nothing is updated or drawn
    bool cycle = false;
};

}  // namespace Vendrake
