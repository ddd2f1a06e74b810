/*
 * Plays one animation as an effect: loads it at once or in the background, picks a frame from the
 * elapsed time, and draws the parts of that frame with one common matrix. AssureResource has to
 * succeed first, because it sets the pass length, box and base. A background load ends in
 * OnLoadAniReady, which calls AssureResource again without waiting. After that, UpdatePass stores
 * the frame and a direction that has pictures, and Render reads both.
 */
#include "engine/effects/VpkEffect.h"

#include "engine/core/ConfigManager.h"
#include "engine/render/Renderer.h"
#include "pfs/xml/CFileReader.h"
#include "util/WholeNumber.h"

namespace Vendrake {
namespace {

// Animations with layout 6 have pictures only for the direction to the right. For the other
// directions, these pictures are rotated and usually stretched. Bends begins with DIR_UP and goes
// clockwise.
struct Bend {
    float x, y, radian;
};
constexpr Bend Bends[] = {{0.8f, 1.3f, -1.5708f}, {0.9f, 1.1f, -0.5061f}, {1, 1, 0},
                          {0.9f, 1.1f, 0.5061f},  {0.8f, 1.3f, 1.5708f},  {0.9f, 1.1f, 2.631f},
                          {1, 1, 3.1416f},        {0.9f, 1.1f, -2.631f}};

VKMATRIX3 facing(const AniInfo& info, VKDIRECTION direction) {
    if (info.IsMirrored(direction)) return VKMATRIX3::Scaling(-1, 1);
    if (info.layout != 6) return {};
    const Bend& bend = Bends[direction];
    // Matrices apply from left to right, so the picture is stretched along its own axes before it
    // turns. For DIR_UP, it becomes 0.8 times as wide and 1.3 times as high, and then makes a
    // quarter turn.
    return VKMATRIX3::Scaling(bend.x, bend.y) * VKMATRIX3::Rotation(bend.radian);
}

}  // namespace

// If the pictures of an animation are missing, the effect plays invisibly. So nobody waits forever
// for its end.
VKEFFECT_RESOURCE VpkEffect::AssureResource(bool async) {
    if (state_ != EFFECT_NOT_LOADED) return EFFECT_READY;
    // When LoadLater has nothing to wait for, control falls through and the animation is loaded at
    // once.
    if (async && engine_.IsAsyncRead() && LoadLater()) return EFFECT_LOADING;
    const XHardRef<XAni> ani = Ani();
    if (ani->frames == 0) return EFFECT_MISSING;
    // A frame time of 40 ms and 10 frames give a pass of 400 ms. Multiplying as double keeps a
    // large product from overflowing an int.
    passTime_ = frameTime_ == 0 ? ani->playTime : toWhole(double(frameTime_) * ani->frames);
    box_ = ani->box;
    base_ = {ani->baseLeft.x, ani->baseLeft.y, ani->baseRight.x, ani->baseRight.y};
    if (isHeld_) held_ = ani;
    engine_.GetAniManager()->SyncLoadAni(*ani);
    return PlayLoaded();
}

// Returns false when there is nothing to wait for.
bool VpkEffect::LoadLater() {
    if (loading_) return true;
    AniManager& manager = *engine_.GetAniManager();
    const XHardRef<XAni> ani = animation_.Get(manager, true);
    manager.AsyncLoadAni(ani);
    loading_ = ani->WhenLoaded([this] { OnLoadAniReady(); });
    return loading_ != nullptr;
}

void VpkEffect::OnLoadAniReady() {
    loading_.reset();
    NotifyAsyncLoadResult(AssureResource(false) == EFFECT_READY);
}

void VpkEffect::HoldRes() {
    isHeld_ = true;
    // Before loading, only the wish is noted; AssureResource fills held_ later.
    if (state_ != EFFECT_NOT_LOADED) held_ = Ani();
}

void VpkEffect::Release() {
    if (state_ != EFFECT_STOPPED) return;
    Effect::Release();
    isHeld_ = false;
    held_.reset();
}

// An animation with an unknown "play_mode" never ends. Other effects then play once.
int VpkEffect::LoadAttribute(const XMLIO::CINode& node) {
    Effect::LoadAttribute(node);
    // The cast makes negative modes huge, so they count as unknown too.
    if (uint32_t(node.GetIntAttribute(L"play_mode")) > PLAY_TIME) SetLoopNum(-1);
    SetFps(float(node.GetFloatAttribute(L"fps")));
    return 0;
}

void VpkEffect::SetFps(float framesPerSecond) {
    // Written as a negation so that NaN is rejected as well.
    if (!(framesPerSecond > 0)) return;
    frameTime_ = toWhole(1000 / framesPerSecond);
    // The pass length comes from the rate itself, not from the whole frame time: 10 frames at 30
    // per second last 333 ms.
    if (state_ != EFFECT_NOT_LOADED)
        passTime_ = toWhole(float(Ani()->frames) * 1000 / framesPerSecond);
}

void VpkEffect::SetEffectBindType(VKEFFECT_BIND_TYPE type) {
    if (state_ != EFFECT_NOT_LOADED) Ani()->effectBindType = type;
}

VKEFFECT_BIND_TYPE VpkEffect::GetEffectBindType() const {
    return state_ == EFFECT_NOT_LOADED ? -1 : Ani()->effectBindType;
}

bool VpkEffect::UpdatePass(unsigned) {
    const XHardRef<XAni> ani = Ani();
    // The fallback is stored in the effect, so Render looks up its pictures with the same
    // direction.
    if (!ani->TestDir(GetDirection())) SetDirection(DIR_UP);
    frame_ = ani->FrameAt(elapsed_, frameTime_ == 0 ? ani->FrameTime() : frameTime_);
    return elapsed_ < TimeToPlay();
}

void VpkEffect::StartNextPass(unsigned delta) {
    // Subtracting instead of zeroing keeps the overshoot: at 410 ms of a 400 ms pass, the next one
    // starts at 10 ms.
    elapsed_ -= passTime_;
    UpdatePass(delta);
}

VKMATRIX3 VpkEffect::Placement(const XAni& ani) const {
    const float worldScale = engine_.GetWorldScale();
    // EFFECT_SCALE_ALL applies the world scale to size and distance, EFFECT_SCALE_NONE to neither,
    // and other types to the distance only.
    const float size = GetScaleType() == EFFECT_SCALE_ALL ? worldScale : 1;
    const float distance = GetScaleType() == EFFECT_SCALE_NONE ? 1 : worldScale;
    // The empty rectangle has its corner at 0, so effects in screen coordinates do not scroll with
    // the view.
    const CRECT view = IsScreenCrood() ? CRECT{} : engine_.GetViewport();
    return facing(ani, GetDirection()) *
           VKMATRIX3::Scaling(GetScale().x * size, GetScale().y * size) *
           VKMATRIX3::Rotation(GetRotationRadian()) *
           VKMATRIX3::Translation((GetLocation().x + GetOffset().x - view.left) * distance,
                                  (GetLocation().y + GetOffset().y - view.top) * distance);
}

void VpkEffect::Render(Canvas*) {
    if (elapsed_ < 0) return;
    const XHardRef<XAni> ani = Ani();
    ConfigManager* config = engine_.GetConfigManager();
    if (config && config->GetSystemLevel() < ani->systemLevel) return;
    engine_.GetAniManager()->SyncLoadAni(*ani);

    // `param` holds only pointers to the matrix, colour and destination, so these must live until
    // DrawPicture returns.
    const VKMATRIX3 placement = Placement(*ani);
    const VKCOLOR colour = DrawnColour();
    DrawPictureParam param;
    param.matrix = &placement;
    param.colours = &colour;
    param.colourCount = 1;
    param.blend = ani->drawMode;
    for (int part = 0; part < ani->parts; ++part) {
        const XAni::XPic* picture = ani->GetPic(GetDirection(), frame_, part);
        if (!picture || picture->GetHandle() == 0) continue;
        const CRECT& place = picture->place;
        const FRECT destination{float(place.left), float(place.top), float(place.right),
                                float(place.bottom)};
        param.picture = picture->GetHandle();
        param.destination = &destination;
        engine_.GetRenderer()->DrawPicture(param);
    }
}

}  // namespace Vendrake
