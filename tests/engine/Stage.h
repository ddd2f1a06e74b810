// A test engine whose clock the test sets, with a renderer that records what is drawn. A picture's
// file only contains a short text, which is recorded in place of the picture.
#pragma once

#include <algorithm>
#include <array>
#include <cmath>
#include <map>
#include <sstream>
#include <string>
#include <vector>

#include "engine/core/ConfigManager.h"
#include "engine/core/EngineBase.h"
#include "engine/core/FileIOManager.h"
#include "engine/render/Renderer.h"
#include "engine/sprites/AniManager.h"
#include "tests/pfs/Sandbox.h"

namespace Vendrake {

class RecordingRenderer : public Renderer {
public:
    struct Drawn {
        std::string picture;
        FRECT place;  // the transformed top left and bottom right corners
        VKCOLOR colour;
        int blend;
        FRECT part;                      // the drawn part of the picture, 0 to 1
        std::array<VKCOLOR, 4> corners;  // row by row; all 0 if drawn in one colour
    };
    struct Mask {
        std::string picture;
        FRECT part;
    };
    std::vector<Drawn> drawn;
    std::vector<Mask> masks;                     // one for each picture that was drawn with a mask
    std::vector<std::pair<float, float>> greys;  // grey and red limit of each grey picture
    std::vector<FRECT> boxes;
    std::vector<VKCOLOR> boxColours;
    std::map<int, std::string> pictures;  // the loaded pictures, by handle
    int particleBatches = 0;              // how often collected particles were drawn
    IParticleManager* particles = nullptr;
    CFontManager* fonts = nullptr;  // with it, texts are recorded as pictures with the name "text"
    CPOINT pictureSize{320, 120};   // the size that every picture claims to have
    XDisplayMode screen{640, 480, 32};

    // Returns a line for each drawn picture: its name and its place, rounded to tenths. The colour
    // and the blending follow unless they are 0xFFFFFFFF and 0.
    std::string Listing() const {
        std::ostringstream text;
        const auto tenths = [](float number) { return std::round(number * 10) / 10 + 0.f; };
        for (const Drawn& one : drawn) {
            text << one.picture << ' ' << tenths(one.place.left) << ',' << tenths(one.place.top)
                 << ' ' << tenths(one.place.right) << ',' << tenths(one.place.bottom);
            if (one.colour != 0xFFFFFFFF) text << " #" << std::hex << one.colour << std::dec;
            if (one.blend != 0) text << " blend " << one.blend;
            text << '\n';
        }
        return text.str();
    }

    int LoadPictureFromMem(const void* data, int size, PictureInfo*, VKTEXTURE_FORMAT,
                           VKPOOL_TYPE) override {
        pictures[++last_] = std::string(static_cast<const char*>(data), size);
        return last_;
    }
    bool FreePicture(int picture) override { return pictures.erase(picture) > 0; }
    bool DrawPicture(const DrawPictureParam& param) override {
        FRECT place = *param.destination;
        if (param.matrix) {
            const auto [left, top] = VKVec3TransformCoord({place.left, place.top}, *param.matrix);
            const auto [right, bottom] =
                VKVec3TransformCoord({place.right, place.bottom}, *param.matrix);
            place = {left, top, right, bottom};
        }
        drawn.push_back({pictures.at(param.picture),
                         place,
                         param.colours ? *param.colours : 0xFFFFFFFF,
                         param.blend,
                         param.source ? *param.source : FRECT{0, 0, 1, 1},
                         {}});
        if (param.colourCount == 4) std::copy_n(param.colours, 4, drawn.back().corners.begin());
        if (param.grey) greys.emplace_back(param.greyLimit, param.redLimit);
        if (param.mask) masks.push_back({pictures.at(param.mask), *param.maskSource});
        return true;
    }

    XDisplayMode GetDisplayMode() const override { return screen; }
    int NewPicture(int, int, PictureInfo*, VKTEXTURE_FORMAT) override {
        return fonts ? LoadPictureFromMem("text", 4, nullptr, {}, {}) : 0;
    }
    bool SetPictureData(int, const void*, int, const CRECT*) override { return false; }
    bool GetPictureInfo(int, PictureInfo& info) const override {
        info = {pictureSize.x, pictureSize.y};
        return true;
    }
    bool GetPictureInfo(int, int&, int&, int&) const override { return false; }
    void SetAlphaBlendSrcType(VKALPHABLEND_TYPE) override {}
    void SetAlphaBlendDstType(VKALPHABLEND_TYPE) override {}
    VKALPHABLEND_TYPE GetAlphaBlendSrcType() const override { return {}; }
    VKALPHABLEND_TYPE GetAlphaBlendDstType() const override { return {}; }
    void SetTextureColorBlendType(VKTEXCOLORBLEND_TYPE) override {}
    VKTEXCOLORBLEND_TYPE GetTextureColorBlendType() const override { return {}; }
    bool DrawParticles(int, const TCT1VERTEX*, int) override { return false; }
    bool CollectParticles(int, VKTEXCOLORBLEND_TYPE, PSL_RENDSTATE, const TCT1VERTEX*,
                          int) override {
        return false;
    }
    bool BatchDrawParticles() override {
        ++particleBatches;
        return true;
    }
    int LoadPicture(const std::wstring& path) override {
        XBuffer file;
        if (!FileIOManager::GetFileImage(path, file)) return 0;
        return LoadPictureFromMem(file.constbegin(), int(file.size()), nullptr, {}, {});
    }
    int LoadPictureFromNativePath(const std::string&) override { return 0; }
    bool DrawBox(const FRECT& box, VKCOLOR colour, VKFILLMODE, const VKMATRIX3*) override {
        boxes.push_back(box);
        boxColours.push_back(colour);
        return true;
    }
    int CreateRenderTarget(int, int, VKTEXTURE_FORMAT) override { return 0; }
    bool FreeRenderTarget(int) override { return false; }
    bool PushRenderTarget(int) override { return false; }
    bool PopRenderTarget() override { return false; }
    bool OnResetDevice() override { return true; }
    IParticleManager* GetParticleManager() override { return particles; }
    CFontManager* GetFontManager() override { return fonts; }

private:
    int last_ = 0;
};

// Mounts directories of the test's sandbox as "/error", "/sprite" and "/effect".
class Stage : public PFS::Sandbox, public EngineBase {
public:
    Stage() {
        for (const char* folder : {"error", "sprite", "effect"}) {
            WriteDisk(std::string(folder) + "/.keep", "");
            Mount(L"/" + Wide(folder), Native(folder));
        }
    }

    Renderer* GetRenderer() override { return &renderer; }
    FileIOManager* GetFileIOManager() override { return &files; }
    AniManager* GetAniManager() override { return &animations; }
    ConfigManager* GetConfigManager() override { return &config; }
    uint32_t GetTick() const override { return now; }
    CRECT GetViewport() const override { return view; }
    float GetWorldScale() const override { return scale; }

    static std::wstring Wide(const std::string& text) { return {text.begin(), text.end()}; }
    void Save(const std::string& path, const XBuffer& bytes) const {
        WriteDisk(path, {bytes.constbegin(), bytes.constend()});
    }
    void Save(const std::string& path, const PObject& record) const {
        XBuffer bytes;
        if (record.SaveToMem(bytes)) Save(path, bytes);
    }

    uint32_t now = 1000;
    CRECT view{0, 0, 640, 480};
    float scale = 1;
    RecordingRenderer renderer;
    FileIOManager files;
    AniManager animations{*this};
    ConfigManager config;
};

}  // namespace Vendrake
