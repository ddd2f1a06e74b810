// Runs particle systems with any values in their descriptions. Also reads the other kinds of
// particle files.
#include "tests/engine/particles/ParticleStage.h"

namespace {

using namespace Vendrake;

// The position in this list is what an input byte selects, modulo the length. Adding, removing or
// moving a key gives saved inputs another meaning.
constexpr const char* Keys[] = {"nPosType",
                                "nMoveType",
                                "nParticlePathInitPosType",
                                "nParticleSizeRandType",
                                "bPathOrder",
                                "nRctLeft",
                                "nRctBottom",
                                "nSysPosRadiusX",
                                "fPointX0",
                                "bParFillMode",
                                "bEmitterType",
                                "bSingleParticleAni",
                                "nAniPlaySpeed",
                                "fAniSpeedRand",
                                "bParticleColorChange",
                                "bTrackFx",
                                "nAlignToHole",
                                "nSysMaxParticles",
                                "fSysLife",
                                "nEmissionRate",
                                "nEmitterSpeed",
                                "fParticleLifeMin",
                                "fParticleLifeMax",
                                "fEmissionDirection",
                                "fSpeedMin",
                                "fSpeedMax",
                                "fGravity",
                                "fRadialAcc",
                                "fParSizeStrtX",
                                "fParSizeVar",
                                "fParSpinStrt",
                                "fParSpinVar",
                                "fParAngleStrt",
                                "fParAlphaVar",
                                "nParAlphaMid",
                                "fParAlphaMidTime",
                                "fParColorVar",
                                "fSizeRandom",
                                "fSpinRandom",
                                "nAlignToPath",
                                "nMotionToPath",
                                "fPSLzoom",
                                "nNumPointFullPath",
                                "nRowNum",
                                "nColNum",
                                "nTextureNum",
                                "TextureNum",
                                "fEmitterSpin"};

// Turns the input into a description. The first byte of each line selects a key, and the other
// bytes are its value.
std::string describe(const uint8_t* data, size_t size) {
    std::string text = "[ParticleSystem 4.00]\n";
    bool isKey = true;
    for (const uint8_t* byte = data; byte < data + size; ++byte) {
        // With 48 keys, the input "12", newline, "0" becomes "nMoveType=2" and then "nPosType=",
        // since '1' is 49 and '0' is 48. A newline in the key position is itself taken as a key
        // (10, "bEmitterType") and is not copied, so the next key follows on the same line.
        text += isKey ? std::string(Keys[*byte % std::size(Keys)]) + "=" : std::string(1, *byte);
        isKey = *byte == '\n';
    }
    return text + "\n";
}

// Expects a path of at least two points in psl, because key point 1 is selected below. The
// renderer outlives the call, so its particles are cleared before each Render to keep them from
// piling up.
void run(const XHardRef<PSL>& psl) {
    static ParticleRenderer renderer;
    const int picture = renderer.LoadPictureFromMem("64x64", 5, nullptr, {}, {});
    const auto layout = PSTEXTUREINFOSTRUCT::Make(
        renderer, *psl, {std::make_shared<PSPICHANDLESTRUCT>(renderer, picture, 0)});
    if (!layout) return;
    for (const bool isEndless : {false, true}) {
        PSParameter parameter;
        parameter.cycle = parameter.linked = isEndless;
        parameter.blockLines = parameter.reflectLines = {{{0, 0}, {50, 50}}};
        constexpr CRECT view{0, 0, 640, 480};
        CGeneralParticleSystem system(psl, parameter, view, renderer);
        system.SetParticleSysResouce(layout);
        // A step of zero, small steps, an equal pair and one long jump. The sizes follow the step
        // times 100, so they go 0, 1, 15, 15, 900, 10, while the angle adds up to 9.41 in total.
        for (const float step : {0.f, 0.01f, 0.15f, 0.15f, 9.f, 0.1f}) {
            parameter.rectWidth = parameter.rectHeight = parameter.lineLength = step * 100;
            parameter.emitterAngle += step;
            // The changed parameter is passed in again before each Update, together with the view.
            system.Modify(parameter, view);
            system.Update(step, view);
            renderer.particles.clear();
            system.Render(true);
        }
        system.SetKeyPointIndex(1);
        system.Update(0.1f, view);
        // The new path has a single point, so index 1 selected above no longer has a point of its
        // own when the next Update runs.
        system.SetPathVector({{5, 5}});
        system.Update(0.1f, view);
    }
}

}  // namespace

// Each reader gets the whole input by itself. Results are ignored except for the path, which is
// sampled only after it loaded.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    CPslPathObject path;
    if (path.LoadFromMem(data, size)) path.Sample(3);
    PSVertexsObject().LoadFromMem(data, size);
    CPsParamObject().LoadFromMem(data, size);
    pslgroupobject().LoadFromMem(data, size);
    PATHPOINT point;
    // The property has an empty name and is looked up by that name, so the input only shapes the
    // value. Each byte becomes one wide character from 0 to 255.
    ReadProperty({{L"", std::wstring(data, data + size)}}, L"", point);

    std::string units;
    // Widens each byte to a two-byte unit, low byte first: 'n' becomes 6E 00. Characters above 255
    // therefore never occur in the description.
    for (const char unit : describe(data, size)) units += {unit, '\0'};
    const auto psl = std::make_shared<PSL>();
    if (!LoadPSLFromMem({units.data(), units.size()}, *psl)) return 0;
    // Limits only the top: 400 becomes 50, but zero and negative values from the description stay
    // as they are.
    psl->maxParticles = std::min(psl->maxParticles, 50);  // more particles would make a run slow
    // Set after loading, so it replaces whatever path the object held and gives run its key point
    // 1.
    psl->path = {{{0, 0}, 0}, {{9, 0}, 90}, {{9, 9}, 180}};
    run(psl);
    return 0;
}
