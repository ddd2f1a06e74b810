/*
 * Plays effects one after another as if they were one. Parts come in through PushAnEffect(), or
 * wait in plan_ until AssureResource() has loaded them and Begin() moves them to parts_. current_
 * marks the part that gets the calls; UpdatePass() advances it and StartNextPass() sets it back to
 * the first.
 */
#include "engine/effects/ListEffect.h"

#include <algorithm>

#include "engine/effects/EffectManager.h"
#include "util/WholeNumber.h"

namespace Vendrake {

void ListEffect::PushAnEffect(std::unique_ptr<Effect> part) {
    if (!part) return;
    part->AssureResource(false);
    part->SetScreenCrood(IsScreenCrood());
    part->SetScaleType(GetScaleType());
    // The sum is made as double because an int could overflow. Parts of 500 and 1200 milliseconds
    // give 1700.
    passTime_ = toWhole(double(passTime_) + part->GetPlayTime());
    if (parts_.empty()) base_ = part->GetBase();
    parts_.push_back(std::move(part));
}

VKEFFECT_RESOURCE ListEffect::AssureResource(bool async) {
    if (state_ != EFFECT_NOT_LOADED) return EFFECT_READY;
    if (!plan_) {
        state_ = EFFECT_STOPPED;
        return EFFECT_READY;
    }
    if (loading_ > 0) return EFFECT_LOADING;
    for (auto& part : plan_->parts) {
        const VKEFFECT_RESOURCE resource = part ? part->AssureResource(async) : EFFECT_MISSING;
        if (resource == EFFECT_MISSING) part.reset();
        if (resource != EFFECT_LOADING) continue;
        ++loading_;
        part->AddNotify(this);
    }
    return loading_ > 0 ? EFFECT_LOADING : Begin();
}

// The reporting part is still calling its listeners, so it cannot be deleted here.
void ListEffect::OnAsyncLoaded(IEffect* reporting, bool isReady) {
    // The part may live on in the list, and a second report would count loading_ down once too
    // often.
    reporting->RemoveNotify(this);
    for (auto& part : plan_->parts)
        if (part.get() == reporting && !isReady)
            engine_.GetEffectManager()->DeleteLater(std::move(part));
    if (--loading_ == 0) NotifyAsyncLoadResult(Begin() == EFFECT_READY);
}

VKEFFECT_RESOURCE ListEffect::Begin() {
    const auto& [first, middle, last] = plan_->parts;
    if (!first && !middle && !last) return EFFECT_MISSING;
    double rest = plan_->totalTime;
    if (first) rest -= first->GetPlayOnceTime();
    if (last) rest -= last->GetPlayOnceTime();
    const int middleTime = middle ? middle->GetPlayOnceTime() : 0;
    // Rounds up to whole passes: a total of 5000 with a first part of 500 and a last of 700 leaves
    // 3800, and (3800 - 1) / 1000 + 1 gives 4 passes of 1000. If no time is left, the middle still
    // plays once. A middle without length keeps its loop count, which avoids a division by 0.
    if (middleTime > 0) middle->SetLoopNum((std::max(toWhole(rest), 1) - 1) / middleTime + 1);
    // Has to follow SetLoopNum(), since PushAnEffect() adds the play time of the part to
    // passTime_.
    for (auto& part : plan_->parts) PushAnEffect(std::move(part));
    plan_.reset();
    return PlayLoaded();
}

bool ListEffect::Play() {
    return Effect::Play() && (!Current() || Current()->Play());
}
bool ListEffect::Stop() {
    return Effect::Stop() && (!Current() || Current()->Stop());
}
bool ListEffect::Pause() {
    return Effect::Pause() && (!Current() || Current()->Pause());
}
bool ListEffect::Resume() {
    return Effect::Resume() && (!Current() || Current()->Resume());
}

// When one part ends, the next is shown in the same frame.
bool ListEffect::UpdatePass(unsigned delta) {
    while (Effect* part = Current()) {
        part->SetLocation(GetLocation());
        part->SetOffset(GetOffset());
        part->SetDirection(GetDirection());
        part->SetScale(GetScale());
        part->SetRotationRadian(GetRotationRadian());
        part->SetVertexColor(GetVertexColor());
        // Starts a part that has just become the current one; a part that is already playing
        // ignores it.
        part->Play();
        if (part->Update(delta)) return true;
        // Stopped so that Play() can start it again in a later pass. The ended part has used up
        // `delta`, so the next one begins with 0.
        part->Stop();
        ++current_;
        delta = 0;
    }
    return false;
}

void ListEffect::StartNextPass(unsigned) {
    elapsed_ = 0;
    current_ = 0;
    UpdatePass(0);
}

void ListEffect::Render(Canvas* canvas) {
    if (Effect* part = Current()) part->Render(canvas);
}
void ListEffect::RenderBack(Canvas* canvas) {
    if (Effect* part = Current()) part->RenderBack(canvas);
}
void ListEffect::RenderFront(Canvas* canvas) {
    if (Effect* part = Current()) part->RenderFront(canvas);
}

void ListEffect::SetScreenCrood(bool onScreen) {
    Effect::SetScreenCrood(onScreen);
    // Parts that are still in plan_ get the value later, from PushAnEffect().
    for (const auto& part : parts_) part->SetScreenCrood(onScreen);
}

void ListEffect::SetScaleType(VKEFFECT_SCALE_TYPE type) {
    Effect::SetScaleType(type);
    for (const auto& part : parts_) part->SetScaleType(type);
}

}  // namespace Vendrake
