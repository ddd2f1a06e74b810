/*
 * Holds in one object what drawing depends on: the textures, the stack of render targets, the
 * blend state, the waiting particles and the fonts. Callers know a picture only by its number,
 * where 0 means that it could not be made, and a picture stays until it is freed or the renderer
 * goes. The setters for blending change state that lasts beyond one drawing, while DrawPicture()
 * takes its blend from its parameters.
 */
#pragma once

#include <map>
#include <memory>
#include <tuple>
#include <unordered_map>
#include <vector>

#include "engine/core/EngineInput.h"
#include "engine/render/CFontManager.h"
#include "engine/render/QuadBatch.h"
#include "engine/render/Renderer.h"
#include "engine/render/StateManager.h"
#include "platform/RenderTexture.h"

namespace Vendrake {

// Draws with OpenGL ES 2.
class Engine2DRenderer final : public Renderer {
public:
    // Keeps a reference, so the adapter has to outlive the renderer.
    explicit Engine2DRenderer(iadapter& adapter);
    ~Engine2DRenderer() override;

    // Until this is called, GetParticleManager() returns null.
    void SetParticleManager(std::unique_ptr<IParticleManager> manager);

    XDisplayMode GetDisplayMode() const override {
        return {adapter_.get_logic_w(), adapter_.get_logic_h(), 32};
    }

    int LoadPicture(const std::wstring& path) override;
    int LoadPictureFromNativePath(const std::string& path) override;
    int LoadPictureFile(const PictureFile& file, PictureInfo* info, VKTEXTURE_FORMAT format,
                        VKPOOL_TYPE pool) override;
    // The compressed forms that the driver can take, asked for once in the constructor.
    unsigned GetDriverForms() const override { return driverForms_; }
    int LoadPictureFromMem(const void* data, int size, PictureInfo* info, VKTEXTURE_FORMAT format,
                           VKPOOL_TYPE pool) override;
    int NewPicture(int width, int height, PictureInfo* info, VKTEXTURE_FORMAT format) override;
    bool SetPictureData(int picture, const void* data, int size, const CRECT* area) override;
    bool FreePicture(int picture) override;
    bool GetPictureInfo(int picture, PictureInfo& info) const override;
    bool GetPictureInfo(int picture, int& pitch, int& width, int& height) const override;
    bool IsTextureEtc(int picture) const override;

    int CreateRenderTarget(int width, int height, VKTEXTURE_FORMAT format) override;
    bool FreeRenderTarget(int picture) override;
    bool PushRenderTarget(int picture) override;
    bool PopRenderTarget() override;
    // Call this when a picture goes into an atlas, so that the atlas is blended like a PNG if the
    // picture is one.
    void ShapeLike(int atlas, int picture) override;

    bool DrawPicture(const DrawPictureParam& param) override;
    bool DrawBox(const FRECT& box, VKCOLOR colour, VKFILLMODE fill,
                 const VKMATRIX3* matrix) override;

    void SetAlphaBlendSrcType(VKALPHABLEND_TYPE type) override {
        state_.SetAlphaBlendSrcType(type);
    }
    void SetAlphaBlendDstType(VKALPHABLEND_TYPE type) override {
        state_.SetAlphaBlendDstType(type);
    }
    VKALPHABLEND_TYPE GetAlphaBlendSrcType() const override {
        return state_.GetAlphaBlendSrcType();
    }
    VKALPHABLEND_TYPE GetAlphaBlendDstType() const override {
        return state_.GetAlphaBlendDstType();
    }
    void SetTextureColorBlendType(VKTEXCOLORBLEND_TYPE type) override { colourBlend_ = type; }
    VKTEXCOLORBLEND_TYPE GetTextureColorBlendType() const override { return colourBlend_; }

    using Renderer::DrawParticles;
    // Draws now, with the blending that is set at this moment.
    bool DrawParticles(int picture, const TCT1VERTEX* vertices, int count) override;
    // Copies the vertices and draws nothing until BatchDrawParticles(). The blending comes with
    // the call, so the setters above do not matter here.
    bool CollectParticles(int picture, VKTEXCOLORBLEND_TYPE colourBlend, PSL_RENDSTATE state,
                          const TCT1VERTEX* vertices, int count) override;
    bool BatchDrawParticles() override;

    bool OnResetDevice() override;
    bool End() override { return true; }  // unlike Renderer::End(), counts no frame
    IParticleManager* GetParticleManager() override { return particleManager_.get(); }
    CFontManager* GetFontManager() override { return &fonts_; }

private:
    struct CPicInfo {
        PictureInfo info;
        std::shared_ptr<platform::Texture> texture;  // null until it gets its first pixels
        // Set only for pictures from CreateRenderTarget(). PushRenderTarget() and
        // FreeRenderTarget() know a target by it.
        std::shared_ptr<platform::RenderTexture> target;
        bool isPng = false;  // also true for an atlas that contains PNGs
    };
    // Particles are collected by their picture, the way their colour is combined with it, and the
    // two blend factors.
    using ParticleLook =
        std::tuple<int, VKTEXCOLORBLEND_TYPE, VKALPHABLEND_TYPE, VKALPHABLEND_TYPE>;

    const CPicInfo* find(int picture) const;
    const platform::Texture* findTexture(int picture) const;
    // Changes `blend` in place. The result has to be combined with each tint by a bitwise or.
    static VKCOLOR shapeByAlpha(const CPicInfo& picture, platform::gl::Blend& blend);
    int add(CPicInfo picture, PictureInfo* info = nullptr);

    iadapter& adapter_;
    // Handed to each PictureFile that is made here from a path or from memory.
    const unsigned driverForms_;
    StateManager state_;
    VKTEXCOLORBLEND_TYPE colourBlend_ = VKTOP_MODULATE;  // for DrawParticles()
    QuadBatch quads_;
    std::unordered_map<int, CPicInfo> pictures_;
    int lastPicture_ = 0;  // numbers are never reused
    // The stack of PushRenderTarget(): the numbers of the pictures, with their targets. Drawing
    // goes into the last one.
    std::vector<std::pair<int, std::shared_ptr<platform::RenderTexture>>> targets_;
    // A batch stays here empty after it was drawn and goes at the next call if nothing was added.
    std::map<ParticleLook, std::vector<TCT1VERTEX>> particles_;
    // Gets the renderer while that is still being built. It stands below the pictures, so they
    // exist before it and are destroyed after it.
    CFontManager fonts_{*this};
    std::unique_ptr<IParticleManager> particleManager_;  // destroyed first, since it uses pictures
};

}  // namespace Vendrake
