/*
 * Runs the play state that effects share: time is counted within a pass, and finished passes are
 * counted against the play mode. Update() advances the time and hands it to the subclass through
 * UpdatePass(); when a pass ends, it tells the listeners, then stops or calls StartNextPass().
 * Play() works from the stopped state alone, so freshly loaded effects start through PlayLoaded().
 * Listeners run in the middle of these steps and may change the state.
 */
#include "engine/effects/Effect.h"

#include <algorithm>

#include "engine/sprites/Directions.h"
#include "pfs/xml/CFileReader.h"
#include "util/WholeNumber.h"

namespace Vendrake {

// A listener may remove itself and others, or be deleted, while it is called. So the next listener
// is looked up in the set again after each call.
template <class Call> void Effect::Notify(Call call) {
    for (auto next = listeners_.begin(); next != listeners_.end();) {
        IEffectNotify* const listener = *next;
        call(*listener);
        // The old pointer is just a search key here, as its listener may be gone. The effect
        // itself must survive the loop; EffectManager::DeleteLater() serves that purpose.
        next = listeners_.upper_bound(listener);
    }
}

Effect::~Effect() {
    // The subclass part is already destroyed at this point, so listeners must not call pure
    // virtual methods such as GetType().
    Notify([this](IEffectNotify& listener) { listener.OnDelete(this); });
}

void Effect::NotifyAsyncLoadResult(bool isReady) {
    Notify([&](IEffectNotify& listener) { listener.OnAsyncLoaded(this, isReady); });
}

bool Effect::Play() {
    if (state_ != EFFECT_STOPPED) return false;
    state_ = EFFECT_PLAYING;
    passes_ = 0;
    elapsed_ = -1;
    return true;
}

bool Effect::Stop() {
    if (state_ != EFFECT_PLAYING && state_ != EFFECT_PAUSED) return false;
    // The state changes before the listeners are told, so a nested Stop() returns false instead of
    // notifying twice.
    state_ = EFFECT_STOPPED;
    passes_ = 0;
    elapsed_ = -1;
    Notify([this](IEffectNotify& listener) { listener.OnStop(this); });
    return true;
}

bool Effect::Pause() {
    if (state_ != EFFECT_PLAYING) return false;
    state_ = EFFECT_PAUSED;
    return true;
}

bool Effect::Resume() {
    if (state_ != EFFECT_PAUSED) return false;
    state_ = EFFECT_PLAYING;
    return true;
}

// In the first update after Play(), `delta` counts as 0, so that the effect starts at its
// beginning.
bool Effect::Update(unsigned delta) {
    if (state_ != EFFECT_PLAYING) return true;
    if (elapsed_ < 0) elapsed_ = delta = 0;
    elapsed_ += delta;
    if (UpdatePass(delta)) {
        if (!HasNothingToPlay()) return true;
        Stop();
        return false;
    }

    // Evaluated before OnEnd(), since a listener may change the play mode or reset passes_. The +
    // 1 counts the pass that has just ended.
    const bool isAnimationOver = GetType() == EFFECT_ANIMATION && IsLastPass(passes_ + 1);
    Notify([this](IEffectNotify& listener) { listener.OnEnd(this); });
    if (state_ != EFFECT_PLAYING) return !isAnimationOver;  // a listener has stopped or paused it
    ++passes_;
    if (IsLastPass(passes_)) {
        Stop();
        return false;
    }
    StartNextPass(delta);
    return true;
}

VKEFFECT_RESOURCE Effect::PlayLoaded() {
    state_ = EFFECT_STOPPED;
    Play();
    return EFFECT_READY;
}

void Effect::Release() {
    if (state_ == EFFECT_STOPPED) state_ = EFFECT_NOT_LOADED;
}

// A negative number of passes, or an unknown mode, means one pass here. Subclasses may play
// endlessly instead.
int Effect::LoadAttribute(const XMLIO::CINode& node) {
    SetLocation({node.GetIntAttribute(L"rel_x"), node.GetIntAttribute(L"rel_y")});
    SetVertexColor(node.GetUIntAttribute(L"vertex_color", 0xFFFFFFFF));
    const int mode = node.GetIntAttribute(L"play_mode");
    const int passes = mode == PLAY_PASSES ? node.GetIntAttribute(L"loop_num") : 1;
    if (mode == PLAY_TIME)
        SetPlayTime(node.GetIntAttribute(L"play_time"));
    else
        SetLoopNum(mode == PLAY_ENDLESS ? -1 : passes < 0 ? 1 : passes);
    return 0;
}

void Effect::SetLoopNum(int passes) {
    mode_ = passes < 0 ? PLAY_ENDLESS : PLAY_PASSES;
    modeValue_ = passes;
}

void Effect::SetPlayTime(int milliseconds) {
    mode_ = PLAY_TIME;
    modeValue_ = milliseconds;
}

int Effect::GetLoopNum() const {
    switch (mode_) {
        case PLAY_ENDLESS:
            return -1;
        case PLAY_PASSES:
            return modeValue_;
        default:
            return 0;
    }
}

int Effect::GetPlayTime() const {
    switch (mode_) {
        case PLAY_ENDLESS:
            return -1;
        case PLAY_PASSES:
            // Multiplied as double, because an int product could overflow, as with 3,000,000 ms
            // and 1,000 passes.
            return toWhole(double(GetPlayOnceTime()) * modeValue_);
        default:
            return modeValue_;
    }
}

bool Effect::IsLastPass(int passes) const {
    // Asked after a pass has ended, so even 0 passes play once, as 1 >= 0. With 3 passes, this is
    // false for 1 and 2 and true for 3.
    return mode_ == PLAY_TIME || (mode_ == PLAY_PASSES && passes >= modeValue_);
}

void Effect::SetDirection(const FPOINT& vector) {
    direction_ = DirectionOf(vector);
}

void Effect::SetTransparent(float alpha) {
    // An alpha of 0.2 gives 51, so 0xFFFFFFFF becomes 0x33FFFFFF. The cast to uint32_t keeps the
    // shift out of the sign bit of an int.
    colour_ = (colour_ & 0x00FFFFFF) | uint32_t(toWhole<uint8_t>(alpha * 255)) << 24;
}

VKCOLOR Effect::DrawnColour() const {
    const auto channel = [this](int shift, float factor) {
        return uint32_t(toWhole<uint8_t>((colour_ >> shift & 0xFF) * factor)) << shift;
    };
    return channel(16, factors_.x) | channel(8, factors_.y) | channel(0, factors_.z) |
           channel(24, factors_.w);
}

}  // namespace Vendrake
