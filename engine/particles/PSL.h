#pragma once

#include <string>
#include <unordered_map>
#include <vector>

#include "engine/core/Types.h"
#include "engine/core/XBuffer.h"
#include "engine/particles/ParticleFiles.h"
#include "engine/render/StateManager.h"

namespace Vendrake {

struct PSTEXTUREINFOSTRUCT;

// A particle description, which is shared by all systems made from its file. The file is a text in
// 16-bit units. It has a header with the version, 1 to 4, and then lines "key=value". PSL.cpp lists
// the keys. Angles are in degrees; `life` and `particleLife` are in seconds. `random` is how much a
// value may differ, up or down.
struct PSL {
    // Since this version, one picture contains all frames.
    static constexpr int VersionWithFrames = 4;

    enum { KIND_GENERAL, KIND_SHAPES };
    enum { POS_POINT, POS_LINE, POS_ELLIPSE, POS_RECTANGLE, POS_PATH };
    enum { MOVE_FREELY, MOVE_WITH_EMITTER, MOVE_OVER_SCREEN };
    enum { PATH_FROM_START, PATH_BY_CHANCE, PATH_IN_TURN };
    enum { SIZE_RANDOM_ALL, SIZE_RANDOM_X, SIZE_RANDOM_Y, SIZE_RANDOM_IN_PROPORTION };

    struct Spread {
        float value = 0;
        float random = 0;
    };
    struct Range {
        float min = 0;
        float max = 0;
    };
    struct Rotation {
        float start = 0;
        float end = 0;
        float curve = 0.5f;
        float random = 0;
        bool anyAngle = false;
    };
    struct Colour {
        int red, green, blue;
    };
    struct PathPoint {
        FPOINT place;  // y points up
        // The direction back along the path, in degrees clockwise from straight up.
        float angle = 0;
    };
    using Path = std::vector<PathPoint>;

    int version = 0;
    int kind = KIND_GENERAL;
    int systemLevel = 0;  // if above the level of SetSystemConfig(), nothing is updated or drawn
    CRECT box{-400, -400, 400, 400};
    int effectBindType = 0;
    bool isInterface = false;  // true: interfaceCentre is added to the emitter's position
    FPOINT interfaceCentre;
    float zoom = 1;

    // The emitter, from which the particles come.
    int positionType = POS_POINT;
    int moveType = MOVE_FREELY;
    FPOINT line[2];
    CPOINT radii{100, 100};
    CRECT rect{-50, -50, 50, 50};
    // Whether an ellipse or a rectangle emits from its whole area. False: from its outline.
    bool isFilled = false;
    bool isPathInOrder = false;
    int pathStart = PATH_FROM_START;
    std::wstring pathFile;
    float pathZoom = 1;
    float pathSpin = 0;
    int pathMirror = 0;
    int pathPointCount = -1;  // number of path points on which the speeds are based; -1: not given
    float emitterSpin = 0;
    FPOINT spinCentre;
    float life = 5;
    int maxParticles = 1000;
    bool isContinuous = true;  // false: all particles come at once
    int emissionRate = 100;    // particles a second
    int emitterSpeed = 100;    // path points a second

    // How long particles live, and how they move.
    Range particleLife{1, 5};
    Range speed{0, 100};
    float direction = 0;
    float directionSpread = 0;
    Spread gravity;
    Spread radial;
    Spread tangential;
    bool movesOnPath = false;  // if the emitter is a rectangle: along its sides
    bool fliesApart = false;   // pieces of a picture fly away from its middle
    bool aimsAtTrack = false;
    bool aimsAtHole = false;
    FPOINT hole;

    // How particles look.
    FPOINT startSize{1, 1};
    FPOINT endSize{1, 1};
    float sizeCurve = 0.5f;
    float sizeRandom = 0;
    int sizeRandomType = SIZE_RANDOM_ALL;
    Rotation spin;   // of the particle
    Rotation angle;  // of the picture within the particle
    FPOINT pivot;
    bool alignsToMotion = false;
    bool alignsToPath = false;
    bool alignsToEmitter = false;
    float alignedAngle = 0;
    int startAlpha = 255;
    int middleAlpha = 128;
    int endAlpha = 0;
    float alphaCurve = 0.5f;
    float middleAlphaTime = 0.5f;  // as a fraction of the particle's life
    Colour startColour{255, 255, 0};
    Colour endColour{255, 0, 0};
    float colourCurve = 0.5f;
    // Whether particles change from startColour to endColour. False: each particle keeps one
    // colour.
    bool changesColour = false;
    bool hasAnyColour = false;
    VKTEXCOLORBLEND_TYPE colourBlend = VKTOP_MODULATE;
    // How particles are blended with the background.
    // 2: added in proportion to alpha; 3: added; 6: mixed by alpha.
    int screenBlend = 6;

    // The pictures. Before version 4, each picture is one frame. Since version 4, a single picture
    // contains all frames.
    std::vector<std::wstring> textures;
    int rows = 1;
    int columns = 1;
    int frames = 1;
    bool isMirroredX = false;
    bool isMirroredY = false;
    bool isAnimated = false;
    bool startsAtFirstFrame = false;
    Spread frameRate{10, 0};

    // The path, the shapes and the pictures, which are read from other files. `shapeFile` is the
    // name of the file with the shapes.
    std::wstring shapeFile;
    Path path;
    std::vector<SHAPE> shapes;
    XHardRef<PSTEXTUREINFOSTRUCT> layout;  // null while the pictures are not loaded
};

// Returns false when the file is no valid description. Even then, it may have changed psl.version.
bool LoadPSLFromMem(const XBuffer& file, PSL& psl);

// Returns the points as a path, with the path's angle at each point. With fewer than three points,
// all angles are 0.
PSL::Path ComputePathAngle(const std::vector<CPOINT>& points);

using PSLValues = std::unordered_map<std::wstring, std::wstring>;  // by their keys

// Reads a point of a path from the value of `key`: eight numbers of five characters each. Returns
// false when `values` lacks the key.
bool ReadProperty(const PSLValues& values, const std::wstring& key, PATHPOINT& point);
// Among the first five characters, replaces each that is no digit by a space.
void ResetCell5Byte(std::wstring& text);

}  // namespace Vendrake
