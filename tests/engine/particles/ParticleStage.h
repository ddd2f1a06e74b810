// A fixture with a particle manager, whose files the test writes, and with a renderer that records
// particles. The file of a picture contains its size, such as "64x32". Any other text stands for a
// damaged picture.
#pragma once

#include <cctype>
#include <cstdio>
#include <string>
#include <vector>

#include "engine/particles/ParticleManager.h"
#include "tests/engine/Stage.h"

namespace Vendrake {

class ParticleRenderer : public RecordingRenderer {
public:
    // A drawn quad. On the screen, `place` is halfway between its first and third corner. `texel`
    // is halfway between them in the picture, where texels run from 0 to 1.
    struct Quad {
        FPOINT place, size, texel, topLeftTexel;
        VKCOLOR colour;
        FPOINT last, lastTexel;  // the last of the four corners
        FPOINT top, topTexels;   // from the first corner to the second one
    };
    std::vector<Quad> particles;
    int picture = 0;
    PSL_RENDSTATE state{};
    VKTEXCOLORBLEND_TYPE colourBlend{};

    int LoadPictureFromMem(const void* data, int size, PictureInfo* info, VKTEXTURE_FORMAT format,
                           VKPOOL_TYPE pool) override {
        const bool isPicture = size > 0 && std::isdigit(*static_cast<const uint8_t*>(data));
        return isPicture ? RecordingRenderer::LoadPictureFromMem(data, size, info, format, pool)
                         : 0;
    }
    bool GetPictureInfo(int picture, PictureInfo& info) const override {
        const auto found = pictures.find(picture);
        return found != pictures.end() &&
               std::sscanf(found->second.c_str(), "%dx%d", &info.width, &info.height) == 2;
    }
    int CreateRenderTarget(int width, int height, VKTEXTURE_FORMAT format) override {
        const std::string size = std::to_string(width) + "x" + std::to_string(height);
        return LoadPictureFromMem(size.data(), int(size.size()), nullptr, format, POOL_DEFAULT);
    }
    bool FreeRenderTarget(int target) override { return FreePicture(target); }
    bool PushRenderTarget(int) override { return true; }

    void SetAlphaBlendSrcType(VKALPHABLEND_TYPE type) override { state.source = type; }
    void SetAlphaBlendDstType(VKALPHABLEND_TYPE type) override { state.destination = type; }
    void SetTextureColorBlendType(VKTEXCOLORBLEND_TYPE type) override { colourBlend = type; }
    bool DrawParticles(int drawnPicture, const TCT1VERTEX* vertices, int count) override {
        picture = drawnPicture;
        for (const TCT1VERTEX* v = vertices; v < vertices + count; v += 4)
            particles.push_back({{(v[0].x + v[2].x) / 2, (v[0].y + v[2].y) / 2},
                                 {v[2].x - v[0].x, v[2].y - v[0].y},
                                 {(v[0].u + v[2].u) / 2, (v[0].v + v[2].v) / 2},
                                 {v[0].u, v[0].v},
                                 v[0].colour,
                                 {v[3].x, v[3].y},
                                 {v[3].u, v[3].v},
                                 {v[1].x - v[0].x, v[1].y - v[0].y},
                                 {v[1].u - v[0].u, v[1].v - v[0].v}});
        return true;
    }
};

// Returns the file of a path, which is a curve from the origin to `end`. The file contains two
// points; `count` is the number of points that it states.
inline XBuffer pathOfVersion(int version, CPOINT end, int32_t count = 2) {
    XOStream to;
    to << version << int32_t{0};
    if (version > 1) to << int32_t{0};
    to << count;
    for (const CPOINT& point : {CPOINT{0, 0}, end}) {
        to << point << CPOINT{1, 2} << point << point;
        if (version >= 3) to << int32_t{3};
    }
    return to.buffer();
}

// The file with the shapes into which a picture is cut: two triangles, one in each half.
inline XBuffer shapesOfVersion(int version) {
    XOStream to;
    to << version;
    for (int i = 0; i < (version > 3 ? 4 : version > 1 ? 3 : 0); ++i) to << int32_t{i};
    const auto put = [&](FPOINT point) {
        if (version < 3) to << FPOINT{9, 9};
        to << point;
    };
    to << int32_t{2};
    for (float x : {0.25f, 0.75f}) {
        to << int32_t{3};
        for (FPOINT point : {FPOINT{x, 0.5f}, {x - 0.25f, 0}, {x + 0.25f, 0}, {x, 1}}) put(point);
    }
    return to.buffer();
}

// Converts the text to 16-bit characters, as in the files that describe particle systems.
inline XBuffer Text(const std::string& text) {
    std::string units;
    for (char unit : text) units += {unit, '\0'};
    return {units.data(), units.size()};
}

class ParticleStage : public Stage {
protected:
    static constexpr char OneAtOnce[] = "bEmitterType=0\nnSysMaxParticles=1\n";

    ParticleStage() {
        manager.SetParticlePath(L"/effect/particle");
        WriteDisk("effect/particle/texture/dot.tga", "10x10");
        SeedRandomNumbers(1);
    }

    void Describe(const std::string& name, const std::string& keys, int version = 3) const {
        Save("effect/particle/psl/" + name + ".psl",
             Text("[ParticleSystem " + std::to_string(version) +
                  ".00]\nTextureNum=1\nTexture0=dot.tga\n" + keys + "\n"));
    }
    void SavePath(const std::vector<CPOINT>& points) const {
        CPslPathObject path;
        path.isFull = true;
        path.points = points;
        Save("effect/particle/path/way.pth", path);
    }
    // Creates a system and loads its files. Its particles do not move and live 10 seconds, unless
    // `keys` say otherwise.
    int Make(const std::string& keys, const PSParameter& parameter = {}, int version = 3) {
        const std::string name = "made" + std::to_string(++made_);
        std::string all = keys;
        for (const char* usual : {"fSpeedMax=0", "fParticleLifeMin=10", "fParticleLifeMax=10"})
            if (const std::string key(usual, std::strchr(usual, '=') + 1);
                keys.find(key) == keys.npos)
                all += std::string("\n") + usual;
        Describe(name, all, version);
        return manager.CreateParticleSystem(Wide(name), parameter, true, false);
    }
    std::vector<ParticleRenderer::Quad> Draw(int system) {
        particleRenderer.particles.clear();
        manager.RenderParticleSystem(system, true, true);
        return particleRenderer.particles;
    }
    std::vector<ParticleRenderer::Quad> UpdateAndDraw(int system, float seconds) {
        manager.UpdateParticleSystem(system, seconds);
        return Draw(system);
    }

    ParticleRenderer particleRenderer;
    ParticleManager manager{particleRenderer, files};

private:
    int made_ = 0;
};

}  // namespace Vendrake
