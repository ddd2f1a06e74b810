/*
 * Shows an effect along a timeline of frames: decides whether it is visible, and sets its place,
 * size, angle and colour from keys, the owner's state and an optional control. After Load(),
 * Update() passes the clip's own part to Drive(), and Render() draws it if Drive() found it
 * visible. Drive() also accepts an effect that belongs to someone else, so a clip without a part
 * is still useful.
 */
#include "engine/effects/EffectClip.h"

#include <algorithm>
#include <utility>

#include "engine/effects/EffectManager.h"
#include "pfs/xml/CFileReader.h"
#include "util/WholeNumber.h"

namespace Vendrake {

EffectClip::LoadResult EffectClip::Load(const XMLIO::CINode& node, EngineBase* engine, int flags) {
    Release();
    startFrame_ = node.GetIntAttribute(L"start_frame");
    endFrame_ = node.GetIntAttribute(L"end_frame");
    layer_ = std::clamp(node.GetIntAttribute(L"layer"), 0, 9);
    // A failure returns before the keys are read, so the clip then has none: Release() has removed
    // the old ones.
    if (const LoadResult result = MakeEffect(node, engine); result != CLIP_LOADED) return result;
    LoadKeys(node);
    if (flags & LOAD_TOOLS_DATA)
        for (const XMLIO::CINode& element : node.GetElements())
            if (element.Name() == L"TOOLS_DATA") LoadCurves(element);
    return CLIP_LOADED;
}

EffectClip::LoadResult EffectClip::MakeEffect(const XMLIO::CINode& node, EngineBase* engine) {
    if (node.Name() != L"clip") return CLIP_LOADED;
    std::wstring name;
    if (!node.GetAttribute(L"res_file", name)) return CLIP_WITHOUT_FILE;
    if (!engine) return CLIP_LOADED;
    effect_ = engine->GetEffectManager()->CreateEffect(name, false);
    if (!effect_) return CLIP_NO_SUCH_EFFECT;
    // The attributes replace the single pass that CreateEffect() has set.
    return effect_->LoadAttribute(node) == 0 ? CLIP_LOADED : CLIP_REFUSED;
}

void EffectClip::Release() {
    effect_.reset();
    // Must be reset together with effect_, because Render() checks this flag alone before it uses
    // the pointer.
    isShown_ = false;
    for (unsigned type = 0; type < KEY_TYPES; ++type) RemoveKeys(KeyType(type));
}

bool EffectClip::Update(float frame, unsigned delta, const Owner& owner) {
    isShown_ = effect_ && Drive(*effect_, frame, delta, owner);
    return effect_ != nullptr;
}

void EffectClip::Render(Canvas* canvas) {
    if (isShown_) effect_->Render(canvas);
}

bool EffectClip::Drive(Effect& part, float frame, unsigned delta, const Owner& owner) {
    const float time = frame - float(startFrame_);
    if (time < 0) return false;
    // An end frame below 1 means no end. The last frame is shown in full: with 20, frame 20.9 is
    // visible and 21.5 is not.
    if (endFrame_ >= 1 && frame > float(endFrame_) + 1) {
        part.Stop();
        return false;
    }
    // Reached in visible frames alone, so a restart requested while the clip is hidden waits until
    // it appears.
    if (std::exchange(restarts_, false)) BeginPass(part, time);
    Place(part, time, owner);
    Tint(part, time, owner.colour);
    if (GetKeyCount(KEY_DIVIDE) > 0) part.SetDivideLayer(toWhole(ValueAt(KEY_DIVIDE, time, {})[0]));
    part.Update(delta);
    return true;
}

// Starts the clip's own part again. An endless part just goes on, unless it was stopped. An effect
// that the clip does not own starts only at the clip's first frame.
void EffectClip::BeginPass(Effect& part, float time) const {
    const bool isOwn = &part == effect_.get();
    // Play() refuses a part that is still playing or paused, hence Stop() first.
    if (isOwn && part.GetPlayMode() != PLAY_ENDLESS) part.Stop();
    if (isOwn || time == 0) part.Play();
}

// The owner's scale applies twice to the position from the keys: first to the position alone, and
// then again to its sum with the part's location.
void EffectClip::Place(Effect& part, float time, const Owner& owner) const {
    const auto& [position, scale, rotation, colour, direction] = owner;
    IEffectClipControl* const control = GetControl();
    const auto scaled = [&](const CKeyTable::Value& by) {
        return FPOINT{by[0] * owner.scale.x, by[1] * owner.scale.y};
    };

    const FPOINT location = toFloat(part.GetLocation());
    FPOINT offset;
    const FPOINT moved = control && control->GetPosition(offset)
                             ? offset - position
                             : scaled(ValueAt(KEY_POSITION, time, {0, 0}));
    const auto [x, y] = scaled({location.x + moved.x, location.y + moved.y});
    const float cosine = std::cos(rotation), sine = std::sin(rotation);
    // SetOffset() counts from the location, hence the subtraction. Take location (10, 0), key (5,
    // 0), scale 2, no rotation and an owner at (100, 50): moved is (10, 0), the sum (20, 0)
    // becomes (40, 0), and the offset is (130, 50), which puts the part at (140, 50).
    part.SetOffset(position + FPOINT{x * cosine - y * sine, x * sine + y * cosine} - location);

    FPOINT size;
    // Values from the control are final: the owner's scale and, below, its rotation are combined
    // with key values alone.
    if (!control || !control->GetScale(size)) size = scaled(ValueAt(KEY_SCALE, time, {1, 1}));
    part.SetScale(size);
    float angle = 0;
    if (!control || !control->GetRotation(angle))
        angle = rotation + ValueAt(KEY_ROTATION, time, {0})[0];
    part.SetRotationRadian(angle);
    part.SetDirection(direction);
}

void EffectClip::Tint(Effect& part, float time, const VKVECTOR4& whole) const {
    IEffectClipControl* const control = GetControl();
    const CKeyTable::Value keys = ValueAt(KEY_COLOR, time, {1, 1, 1, 1});
    VKVECTOR4 tint{whole.x * keys[0], whole.y * keys[1], whole.z * keys[2], whole.w * keys[3]};
    VKCOLOR colour = 0xFFFFFFFF;
    const bool isColourGiven = control && control->GetColor(colour);
    if (isColourGiven) tint = ToVKVECTOR4(colour);
    float alpha = 1;
    // An alpha from the control replaces the owner's alpha and the keys, and is multiplied by the
    // alpha of the control's colour if there is one. Otherwise the alpha keys still apply: 0.5
    // from the owner and 0.5 from a key give 0.25.
    if (control && control->GetAlpha(alpha))
        tint.w = (isColourGiven ? tint.w : 1) * alpha;
    else
        tint.w *= ValueAt(KEY_ALPHA, time, {1})[0];
    part.Colorate(tint);
}

}  // namespace Vendrake
