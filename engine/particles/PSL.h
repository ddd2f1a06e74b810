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

// A particle description, which all systems made from it share: a text of lines "key=value" in
// 16-bit units, below a header that names its version, 1 to 4. PSL.cpp lists the keys. Angles are
// in degrees, times in seconds; pairs of one value and "random" mean that much more or less.
struct PSL {
    static constexpr int VersionWithFrames = 4;  // of one picture, in place of several pictures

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
        FPOINT place;     // y points up
        float angle = 0;  // that of what stands upright on the path
    };
    using Path = std::vector<PathPoint>;

    int version = 0;
    int kind = KIND_GENERAL;
    int systemLevel = 0;  // below which it is neither updated nor drawn
    CRECT box{-400, -400, 400, 400};
    int effectBindType = 0;
    bool isInterface = false;  // stands away from its place by the centre
    FPOINT interfaceCentre;
    float zoom = 1;

    // The emitter.
    int positionType = POS_POINT;
    int moveType = MOVE_FREELY;
    FPOINT line[2];
    CPOINT radii{100, 100};
    CRECT rect{-50, -50, 50, 50};
    bool isFilled = false;  // ellipse and rectangle emit within, not from the outline
    bool isPathInOrder = false;
    int pathStart = PATH_FROM_START;
    std::wstring pathFile;
    float pathZoom = 1;
    float pathSpin = 0;
    int pathMirror = 0;
    int pathPointCount = -1;  // for which speeds and numbers are meant
    float emitterSpin = 0;
    FPOINT spinCentre;
    float life = 5;
    int maxParticles = 1000;
    bool isContinuous = true;  // or else all come at once
    int emissionRate = 100;    // particles a second
    int emitterSpeed = 100;    // path points a second

    // How particles move.
    Range particleLife{1, 5};
    Range speed{0, 100};
    float direction = 0;
    float directionSpread = 0;
    Spread gravity;
    Spread radial;
    Spread tangential;
    bool movesOnPath = false;  // or along the rectangle
    bool fliesApart = false;   // the pieces of a shape
    bool aimsAtTrack = false;
    bool aimsAtHole = false;
    FPOINT hole;

    // How they look.
    FPOINT startSize{1, 1};
    FPOINT endSize{1, 1};
    float sizeCurve = 0.5f;
    float sizeRandom = 0;
    int sizeRandomType = SIZE_RANDOM_ALL;
    Rotation spin;   // of the particle
    Rotation angle;  // of the picture in it
    FPOINT pivot;
    bool alignsToMotion = false;
    bool alignsToPath = false;
    bool alignsToEmitter = false;
    float alignedAngle = 0;
    int startAlpha = 255;
    int middleAlpha = 128;
    int endAlpha = 0;
    float alphaCurve = 0.5f;
    float middleAlphaTime = 0.5f;
    Colour startColour{255, 255, 0};
    Colour endColour{255, 0, 0};
    float colourCurve = 0.5f;
    bool changesColour = false;  // from start to end, or else each has one between them
    bool hasAnyColour = false;
    VKTEXCOLORBLEND_TYPE colourBlend = VKTOP_MODULATE;
    int screenBlend = 6;  // 2 adds in proportion to alpha, 3 adds, 6 covers

    // Pictures: of the same size, or from version 4 on a single one with several frames.
    std::vector<std::wstring> textures;
    int rows = 1;
    int columns = 1;
    int frames = 1;
    bool isMirroredX = false;
    bool isMirroredY = false;
    bool isAnimated = false;
    bool startsAtFirstFrame = false;
    Spread frameRate{10, 0};

    // What its other files hold.
    std::wstring shapeFile;
    Path path;
    std::vector<SHAPE> shapes;
    XHardRef<PSTEXTUREINFOSTRUCT> layout;  // of its pictures, while they are loaded
};

// False for what is no description; the version may be known even then.
bool LoadPSLFromMem(const XBuffer& file, PSL& psl);

// The points, each with the angle that the path has there.
PSL::Path ComputePathAngle(const std::vector<CPOINT>& points);

using PSLValues = std::unordered_map<std::wstring, std::wstring>;  // by their keys

// A key point as a value: eight numbers in cells of five characters. False without such a key.
bool ReadProperty(const PSLValues& values, const std::wstring& key, PATHPOINT& point);
// Blanks all but the digits in the first cell.
void ResetCell5Byte(std::wstring& text);

}  // namespace Vendrake
