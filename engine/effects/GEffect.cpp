#include "engine/effects/GEffect.h"

#include <algorithm>

#include "engine/effects/EffectManager.h"
#include "pfs/xml/CFileReader.h"
#include "util/WholeNumber.h"

namespace Vendrake {
namespace {

VKVECTOR4 ToVKVECTOR4(VKCOLOR colour) {
    const auto channel = [colour](int shift) { return float(colour >> shift & 0xFF) / 255; };
    return {channel(16), channel(8), channel(0), channel(24)};
}

}  // namespace

// Sounds may come with clips of their own, in a second file.
bool GEffect::LoadEffect(const std::wstring& name) {
    const XMLIO::CINode root = Open(L"/effect/" + name + L".efct.xml");
    if (!root) return false;

    totalFrames_ = root.GetIntAttribute(L"total_frames");
    SetSpeed(root);
    SetDivideLayer(root.GetIntAttribute(L"divide_layer"));
    box_ = {root.GetIntAttribute(L"bbox_left"), root.GetIntAttribute(L"bbox_top"),
            root.GetIntAttribute(L"bbox_right"), root.GetIntAttribute(L"bbox_bottom")};
    bindType_ = root.GetIntAttribute(L"bindType");
    LoadEffectClips(root);

    if (root.GetIntAttribute(L"hasaudio", 1) != 0)
        LoadEffectClips(Open(L"/effect/" + name + L".audio.xml"));
    return true;
}

XMLIO::CINode GEffect::Open(const std::wstring& path) {
    return files_.emplace_back(engine_.GetEffectManager()->OpenDescription(path))->GetRootNode();
}

void GEffect::LoadEffectClips(const XMLIO::CINode& root) {
    for (const XMLIO::CINode& node : root.GetElements()) {
        if (node.Name() != L"clip") continue;
        Part part;
        part.effect =
            engine_.GetEffectManager()->CreateEffect(node.GetAttribute(L"res_file"), false);
        if (!part.effect) continue;
        part.effect->LoadAttribute(node);
        part.clip.Load(node);
        parts_.push_back(std::move(part));
    }
    std::stable_sort(parts_.begin(), parts_.end(), [](const Part& a, const Part& b) {
        return a.clip.GetLayer() < b.clip.GetLayer();
    });
}

void GEffect::SetSpeed(const XMLIO::CINode& node) {
    const auto speed = float(node.GetFloatAttribute(L"fps"));
    if (speed > 0) framesPerSecond_ = speed;
    passTime_ = toWhole(totalFrames_ * 1000.0f / framesPerSecond_);
}

void GEffect::LoadAttribute(const XMLIO::CINode& node) {
    Effect::LoadAttribute(node);
    SetSpeed(node);
}

// One part whose files cannot be had keeps the whole from playing, unless others are still loading
// that can make up for it.
VKEFFECT_RESOURCE GEffect::AssureResource(bool async) {
    if (state_ != EFFECT_NOT_LOADED) return EFFECT_READY;
    if (loading_ > 0) return EFFECT_LOADING;
    isReady_ = false;
    VKEFFECT_RESOURCE worst = EFFECT_READY;
    for (Part& part : parts_) {
        const VKEFFECT_RESOURCE resource = part.effect->AssureResource(async);
        worst = std::max(worst, resource);
        if (resource == EFFECT_READY) isReady_ = true;
        if (resource != EFFECT_LOADING) continue;
        ++loading_;
        part.effect->AddNotify(this);
    }
    return worst == EFFECT_READY ? PlayLoaded() : worst;
}

void GEffect::OnAsyncLoaded(IEffect*, bool isReady) {
    isReady_ |= isReady;
    if (--loading_ > 0) return;
    if (isReady_) PlayLoaded();
    NotifyAsyncLoadResult(isReady_);
}

void GEffect::Release() {
    if (state_ != EFFECT_STOPPED) return;
    for (Part& part : parts_) part.effect->Release();
    Effect::Release();
}

bool GEffect::Stop() {
    if (!Effect::Stop()) return false;
    for (Part& part : parts_) part.effect->Stop();
    Restart();
    return true;
}

void GEffect::Restart() {
    for (Part& part : parts_) part.clip.Restart();
}

// A pass ends with the first frame above the last.
bool GEffect::UpdatePass(unsigned delta) {
    const float frame = float(elapsed_) / 1000 * framesPerSecond_;
    if (frame > float(totalFrames_)) return false;
    const CPOINT location = GetLocation();
    const FPOINT offset = GetOffset();
    const EffectClip::Owner owner{{location.x + offset.x, location.y + offset.y},
                                  GetScale(),
                                  GetRotationRadian(),
                                  ToVKVECTOR4(GetVertexColor()),
                                  GetDirection()};
    for (Part& part : parts_) part.isShown = part.clip.Update(*part.effect, frame, delta, owner);
    return true;
}

void GEffect::StartNextPass(unsigned delta) {
    elapsed_ = 0;
    Restart();
    UpdatePass(delta);
}

void GEffect::Render(Canvas* canvas) {
    RenderBack(canvas);
    RenderFront(canvas);
}

void GEffect::RenderBack(Canvas* canvas) {
    for (Part& part : parts_)
        if (part.isShown && part.clip.GetLayer() < divideLayer_) part.effect->Render(canvas);
}

void GEffect::RenderFront(Canvas* canvas) {
    for (Part& part : parts_)
        if (part.isShown && part.clip.GetLayer() >= divideLayer_) part.effect->Render(canvas);
}

void GEffect::SetDivideLayer(int layer) {
    if (layer >= 0 && layer <= 10) divideLayer_ = layer;
}

void GEffect::HoldRes() {
    for (Part& part : parts_) part.effect->HoldRes();
}

void GEffect::SetScreenCrood(bool onScreen) {
    Effect::SetScreenCrood(onScreen);
    for (Part& part : parts_) part.effect->SetScreenCrood(onScreen);
}

void GEffect::SetScaleType(VKEFFECT_SCALE_TYPE type) {
    Effect::SetScaleType(type);
    for (Part& part : parts_) part.effect->SetScaleType(type);
}

}  // namespace Vendrake
