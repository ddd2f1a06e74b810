/*
 * Builds a composite effect from XML descriptions and plays its clips on one timeline. Loading
 * fills clips_ and marks the effect as not loaded. AssureResource() then makes the parts ready and
 * starts to play, at once or through OnAsyncLoaded() when parts load in the background. During
 * play, UpdatePass() turns elapsed_ into a frame number and hands it to the clips with the place,
 * scale and colour of the whole.
 */
#include "engine/effects/GEffect.h"

#include <algorithm>
#include <utility>

#include "engine/core/FileIOManager.h"
#include "engine/effects/EffectManager.h"
#include "pfs/xml/CFileReader.h"
#include "util/WholeNumber.h"

namespace Vendrake {
namespace {

int failureOf(EffectClip::LoadResult result) {
    switch (result) {
        case EffectClip::CLIP_NO_SUCH_EFFECT:
            return GEffect::PART_NOT_MADE;
        case EffectClip::CLIP_REFUSED:
            return GEffect::PART_REFUSED;
        case EffectClip::CLIP_WITHOUT_FILE:
            return GEffect::PART_WITHOUT_FILE;
        default:
            return 0;
    }
}

}  // namespace

// Skips clips that have no effect. `use` must not add or remove clips, since that would invalidate
// the loop over clips_.
template <class Use> void GEffect::ForEachPart(Use use) {
    for (const auto& clip : clips_)
        if (Effect* part = clip->GetEffect()) use(*part);
}

// The clips for sounds may be in a second file.
int GEffect::LoadEffect(const std::wstring& name) {
    DeleteAllClip();
    files_.clear();
    const std::wstring path = L"/effect/" + name + L".efct.xml";
    const XMLIO::CINode root = Open(path);
    // The second read only finds out why there is no root: if the bytes can be read, the
    // description is broken. The old clips are gone by now, so a failed load leaves the effect
    // without clips.
    if (XBuffer bytes; !root)
        return FileIOManager::GetFileImage(path, bytes) ? FILE_BROKEN : FILE_UNREADABLE;

    const int failures = LoadEffect(root, 0);
    // Failures in the second file do not show in the result.
    if (root.GetIntAttribute(L"hasaudio", 1) != 0)
        LoadEffectClips(Open(L"/effect/" + name + L".audio.xml"), 0);
    return failures;
}

XMLIO::CINode GEffect::Open(const std::wstring& path) {
    return files_.emplace_back(engine_.GetEffectManager()->OpenDescription(path))->GetRootNode();
}

int GEffect::LoadEffect(const XMLIO::CINode& root, int flags) {
    state_ = EFFECT_NOT_LOADED;
    totalFrames_ = root.GetIntAttribute(L"total_frames");
    // SetSpeed() ignores 0 or less, so without this reset a reused effect would keep the speed of
    // its previous timeline. totalFrames_ has to be set earlier, since SetSpeed() derives
    // passTime_ from it.
    framesPerSecond_ = UsualSpeed;
    SetSpeed(float(root.GetFloatAttribute(L"fps")));
    if (!SetDivideLayer(root.GetIntAttribute(L"divide_layer"))) divideLayer_ = 0;
    box_ = {root.GetIntAttribute(L"bbox_left"), root.GetIntAttribute(L"bbox_top"),
            root.GetIntAttribute(L"bbox_right"), root.GetIntAttribute(L"bbox_bottom")};
    bindType_ = root.GetIntAttribute(L"bindType");
    return LoadEffectClips(root, flags);
}

int GEffect::LoadEffectClips(const XMLIO::CINode& root, int flags) {
    int failures = 0;
    for (const XMLIO::CINode& node : root.GetElements()) {
        auto clip = std::make_unique<EffectClip>();
        const int failure = failureOf(clip->Load(node, &engine_, flags));
        failures |= failure;
        if (failure != 0) continue;
        // The sound setters reach only parts that exist when they are called, so new parts get the
        // stored values here.
        if (Effect* part = clip->GetEffect()) {
            part->SetSoundType(soundType_);
            part->SetSoundPriority(soundPriority_);
        }
        clips_.push_back(std::move(clip));
    }
    // The sort is stable, so clips of one layer are drawn in the order in which they were added,
    // those from the second file last.
    std::stable_sort(clips_.begin(), clips_.end(),
                     [](const auto& a, const auto& b) { return a->GetLayer() < b->GetLayer(); });
    return failures;
}

void GEffect::DeleteAllClip() {
    clips_.clear();
    // The parts that would have reported are gone. A count above 0 would make AssureResource()
    // answer EFFECT_LOADING for ever.
    loading_ = 0;
}

void GEffect::SetSpeed(float framesPerSecond) {
    if (framesPerSecond > 0) framesPerSecond_ = framesPerSecond;
    // framesPerSecond_ starts above 0 and takes only values above 0, so this never divides by 0.
    // 100 frames at 8 per second give 12500 milliseconds.
    passTime_ = toWhole(totalFrames_ * 1000.0f / framesPerSecond_);
}

int GEffect::LoadAttribute(const XMLIO::CINode& node) {
    Effect::LoadAttribute(node);
    SetSpeed(float(node.GetFloatAttribute(L"fps")));
    return 0;
}

// If all parts are ready, the effect plays at once. If some load in the background, it plays when
// the last of them has finished, provided that at least one part is ready.
VKEFFECT_RESOURCE GEffect::AssureResource(bool async) {
    if (state_ != EFFECT_NOT_LOADED) return EFFECT_READY;
    if (loading_ > 0) return EFFECT_LOADING;
    isReady_ = false;
    // Without any parts this stays EFFECT_READY, and the effect plays at once.
    VKEFFECT_RESOURCE worst = EFFECT_READY;
    ForEachPart([&](Effect& part) {
        const VKEFFECT_RESOURCE resource = part.AssureResource(async);
        worst = std::max(worst, resource);
        if (resource == EFFECT_READY) isReady_ = true;
        if (resource != EFFECT_LOADING) return;
        ++loading_;
        part.AddNotify(this);
    });
    return worst == EFFECT_READY ? PlayLoaded() : worst;
}

void GEffect::OnAsyncLoaded(IEffect*, bool isReady) {
    isReady_ |= isReady;
    // With one part ready and two loading, the count falls from 2 to 0. The effect then plays even
    // if both fail, because isReady_ was already true.
    if (--loading_ > 0) return;
    if (isReady_) PlayLoaded();
    NotifyAsyncLoadResult(isReady_);
}

void GEffect::Release() {
    if (state_ != EFFECT_STOPPED) return;
    ForEachPart([&](Effect& part) { part.Release(); });
    Effect::Release();
}

bool GEffect::Stop() {
    if (!Effect::Stop()) return false;
    // The parts are stopped before the restart, because endless ones start again only if they were
    // stopped.
    ForEachPart([&](Effect& part) { part.Stop(); });
    ResetAllClip();
    return true;
}

void GEffect::ResetAllClip() {
    for (const auto& clip : clips_) clip->Restart();
}

// A pass ends with the first update after its last frame.
bool GEffect::UpdatePass(unsigned delta) {
    // At 8 frames per second, 250 milliseconds give frame 2. With 100 frames, 12500 milliseconds
    // give frame 100, which is still shown, while 12501 end the pass and leave the clips as they
    // are.
    const float frame = float(elapsed_) / 1000 * framesPerSecond_;
    if (frame > float(totalFrames_)) return false;
    const CPOINT location = GetLocation();
    const FPOINT offset = GetOffset();
    const EffectClip::Owner owner{{location.x + offset.x, location.y + offset.y},
                                  GetScale(),
                                  GetRotationRadian(),
                                  ToVKVECTOR4(GetVertexColor()),
                                  GetDirection()};
    for (const auto& clip : clips_) clip->Update(frame, delta, owner);
    return true;
}

void GEffect::StartNextPass(unsigned delta) {
    // Time beyond the end of the pass is dropped. The parts are not stopped, so endless ones run
    // on, and the clips get frame 0 within this same update.
    elapsed_ = 0;
    ResetAllClip();
    UpdatePass(delta);
}

void GEffect::Render(Canvas* canvas) {
    RenderBack(canvas);
    RenderFront(canvas);
}

void GEffect::RenderBack(Canvas* canvas) {
    // With a divide layer of 3, layers below 3 are drawn here, and 3 and above in RenderFront().
    for (const auto& clip : clips_)
        if (clip->GetLayer() < divideLayer_) clip->Render(canvas);
}

void GEffect::RenderFront(Canvas* canvas) {
    for (const auto& clip : clips_)
        if (clip->GetLayer() >= divideLayer_) clip->Render(canvas);
}

bool GEffect::SetDivideLayer(int layer) {
    if (layer < 0 || layer > 10) return false;
    divideLayer_ = layer;
    return true;
}

void GEffect::HoldRes() {
    ForEachPart([&](Effect& part) { part.HoldRes(); });
}

void GEffect::SetScreenCrood(bool onScreen) {
    Effect::SetScreenCrood(onScreen);
    ForEachPart([&](Effect& part) { part.SetScreenCrood(onScreen); });
}

void GEffect::SetScaleType(VKEFFECT_SCALE_TYPE type) {
    Effect::SetScaleType(type);
    ForEachPart([&](Effect& part) { part.SetScaleType(type); });
}

void GEffect::SetSoundType(uint8_t type) {
    if (std::exchange(soundType_, type) != type)
        ForEachPart([&](Effect& part) { part.SetSoundType(type); });
}

void GEffect::SetSoundPriority(short priority) {
    if (std::exchange(soundPriority_, priority) != priority)
        ForEachPart([&](Effect& part) { part.SetSoundPriority(priority); });
}

}  // namespace Vendrake
