/*
 * Turns the text of a particle description into a PSL, and helps to prepare the points of particle
 * paths. LoadPSLFromMem() first gathers all lines in a Values map. Then several readers copy the
 * keys they know into the PSL, and the order of these steps matters. A missing key leaves its
 * field alone, so the PSL passed in supplies the defaults. The path functions at the end do not
 * depend on this: they compute angles and handle numbers in cells of fixed width.
 */
#include "engine/particles/PSL.h"

#include <algorithm>

#include "engine/particles/ParticleMath.h"
#include "util/ScanNumber.h"
#include "util/WideText.h"

namespace Vendrake {
namespace {

// Also the upper limit for TextureNum in readTextures(), so a change here moves both limits.
constexpr int MaxLines = 1000;
// In 16-bit units. What goes beyond is dropped, and does not run on into the next line.
constexpr size_t MaxLineLength = 255;
// Shared by ReadProperty() and ResetCell5Byte(), which must agree on where a cell ends.
constexpr size_t CellWidth = 5;

constexpr std::pair<const wchar_t*, VKTEXCOLORBLEND_TYPE> ColourBlends[] = {
    {L"D3DTOP_MODULATE", VKTOP_MODULATE},     {L"D3DTOP_SELECTARG1", VKTOP_SELECTARG1},
    {L"D3DTOP_SELECTARG2", VKTOP_SELECTARG2}, {L"D3DTOP_ADD", VKTOP_ADD},
    {L"D3DTOP_SUBTRACT", VKTOP_SUBTRACT},     {L"D3DTOP_ADDSMOOTH", VKTOP_ADDSMOOTH},
    {L"D3DTOP_ADDSIGNED", VKTOP_ADDSIGNED},   {L"D3DTOP_MODULATE2X", VKTOP_MODULATE2}};

// Strips spaces only: tabs and carriage returns stay.
std::wstring trimmed(const std::wstring& text) {
    const size_t first = text.find_first_not_of(L' ');
    if (first == text.npos) return {};
    return text.substr(first, text.find_last_not_of(L' ') - first + 1);
}

// The values of a description by their keys. Reading a missing key leaves the variable unchanged.
class Values {
public:
    // Adds a line "key=value". Returns false when the same key was added before. A repeated key
    // with spaces around it is ignored instead.
    bool Add(const std::wstring& line) {
        // Only the first '=' separates: "a=b=c" gives the key "a" and the value "b=c". Without a
        // '=', the whole line becomes both key and value. The header line is stored like that.
        const size_t separator = line.find(L'=');
        const std::wstring key = line.substr(0, separator);
        // Looks for the key as it was written, while the stored keys are trimmed. After "a=1", the
        // line "a=2" fails here, but "a =2" is not found, and emplace() then keeps the 1.
        if (values_.count(key)) return false;
        values_.emplace(trimmed(key),
                        trimmed(separator == line.npos ? line : line.substr(separator + 1)));
        return true;
    }

    // The type of the variable picks the conversion, so changing the type of a field in PSL also
    // changes how its text is read.
    void operator()(const std::wstring& key, int& value) const {
        if (const std::wstring* text = Find(key)) value = ScanNumber<int>(*text);
    }
    void operator()(const std::wstring& key, bool& value) const {
        if (const std::wstring* text = Find(key)) value = ScanNumber<int>(*text) != 0;
    }
    void operator()(const std::wstring& key, float& value) const {
        if (const std::wstring* text = Find(key)) value = ScanNumber<float>(*text);
    }
    void operator()(const std::wstring& key, std::wstring& value) const {
        if (const std::wstring* text = Find(key)) value = *text;
    }

private:
    const std::wstring* Find(const std::wstring& key) const {
        const auto found = values_.find(key);
        return found == values_.end() ? nullptr : &found->second;
    }

    PSLValues values_;
};

// Reads the values and the version. Returns false when the file does not begin with the version, or
// a key is repeated.
bool readLines(const XBuffer& file, Values& values, int& version) {
    version = 0;
    int lines = 0;
    std::wstring line;
    const uint8_t* bytes = file.constbegin();
    // Each step takes two bytes, so a single odd byte at the end is left out. Blank lines count
    // towards MaxLines too.
    for (size_t i = 0; i + 1 < file.size() && lines < MaxLines; i += 2) {
        // The low byte comes first.
        const wchar_t unit = bytes[i] | bytes[i + 1] << 8;
        if (unit != L'\n') {
            if (line.size() < MaxLineLength) line += unit;
            continue;
        }
        ++lines;
        // Passes over blank lines, also those with a lone carriage return. Otherwise the second
        // blank line would count as a repeated key.
        if (line.size() > 1) {
            // Only the first line that is not blank is searched, because reading fails at once if
            // it lacks the header. The header may stand anywhere in that line, for example after a
            // byte order mark.
            for (int i = 1; i <= 4 && version == 0; ++i)
                if (line.find(L"[ParticleSystem " + std::to_wstring(i) + L".00]") != line.npos)
                    version = i;
            if (version == 0 || !values.Add(line)) return false;
        }
        line.clear();
    }
    return version != 0;
}

// Two keys depend on earlier ones: shapeFile needs `kind`, and pathFile needs positionType. If
// they were read sooner, the tests would see the values from before loading.
void readKeys(const Values& read, PSL& psl) {
    read(L"nAbsrtactPsl", psl.kind);
    if (psl.kind == PSL::KIND_SHAPES) read(L"strVtxsObjectPath", psl.shapeFile);
    read(L"nDirMotion", psl.fliesApart);
    read(L"nPSConfigReq", psl.systemLevel);
    read(L"nPosType", psl.positionType);
    read(L"nParticlePathInitPosType", psl.pathStart);
    read(L"nParticleSizeRandType", psl.sizeRandomType);
    read(L"nMoveType", psl.moveType);
    read(L"bPathOrder", psl.isPathInOrder);
    read(L"bUVmirrorh", psl.isMirroredX);
    read(L"bUVmirrorv", psl.isMirroredY);
    read(L"fPointX0", psl.line[0].x);
    read(L"fPointY0", psl.line[0].y);
    read(L"fPointX1", psl.line[1].x);
    read(L"fPointY1", psl.line[1].y);
    read(L"pointEmitterSpinCentX", psl.spinCentre.x);
    read(L"pointEmitterSpinCentY", psl.spinCentre.y);
    read(L"pointParticleHoleX", psl.hole.x);
    read(L"pointParticleHoleY", psl.hole.y);
    read(L"nSysPosRadiusX", psl.radii.x);
    read(L"nSysPosRadiusY", psl.radii.y);
    read(L"nRctLeft", psl.rect.left);
    read(L"nRctTop", psl.rect.top);
    read(L"nRctRight", psl.rect.right);
    read(L"nRctBottom", psl.rect.bottom);
    if (psl.positionType == PSL::POS_PATH) read(L"strFullPathFile", psl.pathFile);
    read(L"fPathZoom", psl.pathZoom);
    read(L"fPathSpin", psl.pathSpin);
    read(L"nPathMirrorType", psl.pathMirror);
    read(L"nNumPointFullPath", psl.pathPointCount);
    read(L"bParFillMode", psl.isFilled);
    read(L"bEmitterType", psl.isContinuous);
    read(L"bSingleParticleAni", psl.isAnimated);
    read(L"bParticleAniTextureIndex1", psl.startsAtFirstFrame);
    // The file has a whole number here, but the field is a float. The present value goes through
    // the int so that it survives a missing key: the default 10 stays 10.
    int frameRate = toWhole(psl.frameRate.value);
    read(L"nAniPlaySpeed", frameRate);
    psl.frameRate.value = float(frameRate);
    read(L"fAniSpeedRand", psl.frameRate.random);
    read(L"bParticleColorChange", psl.changesColour);
    read(L"bParticleColorRand", psl.hasAnyColour);
    read(L"bTrackFx", psl.aimsAtTrack);
    read(L"nSysMaxParticles", psl.maxParticles);
    read(L"fSysLife", psl.life);
    read(L"nEmissionRate", psl.emissionRate);
    read(L"nEmitterSpeed", psl.emitterSpeed);
    read(L"fParticleLifeMin", psl.particleLife.min);
    read(L"fParticleLifeMax", psl.particleLife.max);
    read(L"fEmissionDirection", psl.direction);
    read(L"fEmissionSpread", psl.directionSpread);
    read(L"fSpeedMin", psl.speed.min);
    read(L"fSpeedMax", psl.speed.max);
    read(L"fGravity", psl.gravity.value);
    read(L"fGravityRand", psl.gravity.random);
    read(L"fRadialAcc", psl.radial.value);
    read(L"fRadialAccRand", psl.radial.random);
    read(L"fTangAcc", psl.tangential.value);
    read(L"fTangAccRand", psl.tangential.random);
    read(L"fParSizeStrtX", psl.startSize.x);
    read(L"fParSizeStrtY", psl.startSize.y);
    read(L"fParSizeEndX", psl.endSize.x);
    read(L"fParSizeEndY", psl.endSize.y);
    read(L"fParSizeVar", psl.sizeCurve);
    read(L"fParSpinStrt", psl.spin.start);
    read(L"fParSpinEnd", psl.spin.end);
    read(L"fParSpinVar", psl.spin.curve);
    read(L"fRotateCentX", psl.pivot.x);
    read(L"fRotateCentY", psl.pivot.y);
    read(L"fParAngleStrt", psl.angle.start);
    read(L"fParAngleEnd", psl.angle.end);
    read(L"fParAngleVar", psl.angle.curve);
    read(L"nParAlphaStrt", psl.startAlpha);
    read(L"nParAlphaEnd", psl.endAlpha);
    read(L"fParAlphaVar", psl.alphaCurve);
    read(L"nParAlphaMid", psl.middleAlpha);
    read(L"fParAlphaMidTime", psl.middleAlphaTime);
    read(L"fSizeRandom", psl.sizeRandom);
    read(L"fSpinRandom", psl.spin.random);
    read(L"fAngleRandom", psl.angle.random);
    read(L"fAlignToMotionAngle", psl.alignedAngle);
    read(L"nAlignToMotion", psl.alignsToMotion);
    read(L"nAlignToPath", psl.alignsToPath);
    read(L"nMotionToPath", psl.movesOnPath);
    read(L"nAlignToEmitter", psl.alignsToEmitter);
    read(L"nAlignToHole", psl.aimsAtHole);
    read(L"nParticleRandAngle", psl.spin.anyAngle);
    read(L"nParticleRandAngleSelf", psl.angle.anyAngle);
    read(L"nParColorStrtR", psl.startColour.red);
    read(L"nParColorStrtG", psl.startColour.green);
    read(L"nParColorStrtB", psl.startColour.blue);
    read(L"nParColorEndR", psl.endColour.red);
    read(L"nParColorEndG", psl.endColour.green);
    read(L"nParColorEndB", psl.endColour.blue);
    read(L"fParColorVar", psl.colourCurve);
    read(L"fPSLzoom", psl.zoom);
    read(L"fEmitterSpin", psl.emitterSpin);
    read(L"nDestBlendMode", psl.screenBlend);
    read(L"rctMaxBoxL", psl.box.left);
    read(L"rctMaxBoxT", psl.box.top);
    read(L"rctMaxBoxR", psl.box.right);
    read(L"rctMaxBoxB", psl.box.bottom);
    read(L"nInterfacePsl", psl.isInterface);
    read(L"ptInterfacialCenterX", psl.interfaceCentre.x);
    read(L"ptInterfacialCenterY", psl.interfaceCentre.y);
    read(L"nSkillEffectSpritePoint", psl.effectBindType);
}

// A missing key leaves `name` empty, which matches no entry. Then, as with an unknown name, the
// blend stays as it was.
void readColourBlend(const Values& read, PSL& psl) {
    std::wstring name;
    read(L"BlendMode", name);
    for (const auto& [known, blend] : ColourBlends)
        if (wcscasecmp_x(name.c_str(), known) == 0) psl.colourBlend = blend;
}

// Version 1 contains the limits of the accelerations instead of their middle.
void readOldAccelerations(const Values& read, PSL& psl) {
    // A missing limit counts as 0. So 10 and 30 give 20, a minimum of 10 alone gives 5, and no
    // limits at all give 0, which replaces the value from before. `random` is not touched.
    const auto readMiddle = [&](const std::wstring& name, PSL::Spread& acceleration) {
        PSL::Range range;
        read(name + L"Min", range.min);
        read(name + L"Max", range.max);
        acceleration.value = (range.min + range.max) * 0.5f;
    };
    readMiddle(L"fGravity", psl.gravity);
    readMiddle(L"fRadialAcc", psl.radial);
    readMiddle(L"fTangAcc", psl.tangential);
}

void readTextures(const Values& read, PSL& psl) {
    int count = 0;
    read(L"TextureNum", count);
    // Limits the count before memory is taken: a negative one becomes 0, a huge one 1000.
    psl.textures.assign(std::clamp(count, 0, MaxLines), {});
    // Index 7 reads "Texture7", but index 123 reads "Texture12", the same as index 12.
    for (size_t i = 0; i < psl.textures.size(); ++i)  // the keys have no more than two digits
        read(L"Texture" + std::to_wstring(i).substr(0, 2), psl.textures[i]);
    // Here each picture is a single frame, so the keys for the grid are ignored even if the file
    // has them.
    if (psl.version < PSL::VersionWithFrames) {
        psl.rows = psl.columns = psl.frames = 1;
        return;
    }
    read(L"nRowNum", psl.rows);
    read(L"nColNum", psl.columns);
    read(L"nTextureNum", psl.frames);
}

}  // namespace

bool LoadPSLFromMem(const XBuffer& file, PSL& psl) {
    Values read;
    if (!readLines(file, read, psl.version)) return false;
    // Must run before readKeys(): if a file of version 1 also contains fGravity, fRadialAcc or
    // fTangAcc, that value replaces the middle.
    if (psl.version == 1) readOldAccelerations(read, psl);
    readKeys(read, psl);
    // Must run after readKeys(), which sets both fields.
    if (psl.version <= 2 && psl.spin.anyAngle) psl.spin.random = 0;
    readColourBlend(read, psl);
    readTextures(read, psl);
    return true;
}

PSL::Path ComputePathAngle(const std::vector<CPOINT>& points) {
    PSL::Path path;
    for (const CPOINT& point : points) path.push_back({toFloat(point), 0});
    // The ends copy their angles from inner points, and here there are none. For an empty path,
    // front() and path[1] would not even exist.
    if (path.size() < 3) return path;
    for (size_t i = 1; i + 1 < path.size(); ++i) {
        const FPOINT way = path[i + 1].place - path[i].place;
        // Kept if the next point lies in the same place, as there is no direction to measure then.
        // For i = 1 this is the 0 from above.
        path[i].angle = path[i - 1].angle;
        // The angle looks back, so the way is reversed; y changes its sign once more because it
        // points up in a path. A step to the right, {10, 0}, becomes {-10, 0}, which points left.
        if (VectorLength(way) >= 0.00001f)
            path[i].angle = AngleFromUp({-way.x, way.y}) * DegreesOfRadian;
    }
    // The last point has no next one, and the first was skipped by the loop, so both take the
    // angle of their neighbour.
    path.front().angle = path[1].angle;
    path.back().angle = path[path.size() - 2].angle;
    return path;
}

bool ReadProperty(const PSLValues& values, const std::wstring& key, PATHPOINT& point) {
    const auto found = values.find(key);
    if (found == values.end()) return false;
    std::wstring rest = found->second;
    // Each call cuts one cell off the copy, so the order of the calls decides which number goes
    // where. If the text is too short, the last cells are empty.
    const auto takeCell = [&rest] {
        const int number = ScanNumber<int>(rest.substr(0, CellWidth));
        rest.erase(0, CellWidth);
        return number;
    };
    // Characters 0 to 9 hold `position`, 10 to 19 `tags`, 20 to 29 `incoming` and 30 to 39
    // `outgoing`. Braces guarantee that x is taken before y; the arguments of a function call
    // would have no fixed order. thirdTag is left alone.
    for (CPOINT* pair : {&point.position, &point.tags, &point.incoming, &point.outgoing})
        *pair = {takeCell(), takeCell()};
    return true;
}

// A minus sign is replaced too: "-12a5678" becomes " 12 5678". The characters after the cell stay,
// and a shorter text is handled up to its end.
void ResetCell5Byte(std::wstring& text) {
    const auto isNoDigit = [](wchar_t character) { return character < L'0' || character > L'9'; };
    std::replace_if(text.begin(), text.begin() + std::min(text.size(), CellWidth), isNoDigit, L' ');
}

}  // namespace Vendrake
