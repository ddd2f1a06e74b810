/*
 * Drives one particle system through the particle manager, which knows it by the number in
 * system_. parameter_ is the effect's own copy of the settings: some setters send it at once,
 * others leave that to the next UpdatePass(). AssureResource() loads the files and starts to play,
 * or OnReady() does so after loading in the background. If loading fails, the system is deleted
 * and the effect stays missing.
 */
#include "engine/effects/ParticleEffect.h"

#include <utility>

#include "pfs/xml/CFileReader.h"
#include "util/WholeNumber.h"

namespace Vendrake {
namespace {

constexpr float LifeOfDescription = -1;

CPOINT middleOf(const FPOINT (&line)[2]) {
    return {toWhole((line[0].x + line[1].x) * 0.5 + 0.5),
            toWhole((line[0].y + line[1].y) * 0.5 + 0.5)};
}

}  // namespace

ParticleEffect::ParticleEffect(EngineBase& engine, IParticleManager& particles,
                               const std::wstring& name, const PSParameter& parameter)
    : Effect(engine), particles_(particles), parameter_(parameter) {
    system_ = particles_.CreateParticleSystem(name, parameter_, false);
    box_ = particles_.GetParticleSystemInfo(system_).box;
    bindType_ = particles_.GetEffectBindType(system_);
    // Calls the base because SetLocation() of this class would also shift the ends of the link.
    if (parameter_.linked) Effect::SetLocation(middleOf(parameter_.link));
}

VKEFFECT_RESOURCE ParticleEffect::AssureResource(bool async) {
    if (state_ != EFFECT_NOT_LOADED) return EFFECT_READY;
    if (system_ == 0) return EFFECT_MISSING;
    const int resource =
        particles_.EnsureParticleSystemResouce(system_, async && engine_.IsAsyncRead(), this);
    if (resource == EFFECT_READY) return PlayLoaded();
    if (resource == EFFECT_LOADING) return EFFECT_LOADING;
    Delete();
    return EFFECT_MISSING;
}

void ParticleEffect::OnReady(bool isReady) {
    if (isReady)
        PlayLoaded();
    else
        Delete();
    // Comes last, so that listeners find the system either started or deleted.
    NotifyAsyncLoadResult(isReady);
}

// Deletes the particle system. Afterwards system_ is 0, which stands for none.
void ParticleEffect::Delete() {
    // system_ is already 0 when the manager is called, so the destructor cannot pass the same
    // number again.
    particles_.DeleteParticleSystem(std::exchange(system_, 0));
}

void ParticleEffect::Release() {
    if (state_ == EFFECT_STOPPED) particles_.ReleaseParticleSystemRes(system_);
    Effect::Release();
}

// With PLAY_PASSES, particles with a negative "loop_num" never end. Other effects then play once.
int ParticleEffect::LoadAttribute(const XMLIO::CINode& node) {
    constexpr VKCOLOR StandsForWhite = 0xFF000001;
    Effect::LoadAttribute(node);
    const VKCOLOR colour = node.GetUIntAttribute(L"vertex_color");
    SetVertexColor(colour == StandsForWhite ? 0xFFFFFFFF : colour);
    if (node.GetIntAttribute(L"play_mode") == PLAY_PASSES && node.GetIntAttribute(L"loop_num") < 0)
        SetLoopNum(-1);
    return 0;
}

bool ParticleEffect::Play() {
    // The comma makes the result true whatever the reset returns. A refused Play() leaves the
    // particles as they are.
    return Effect::Play() && (particles_.ResetParticleSystem(system_), true);
}

void ParticleEffect::SetLoopNum(int passes) {
    Effect::SetLoopNum(passes);
    SetCourse(passes < 0 ? CYCLE_ENDLESS : CYCLE_NONE, LifeOfDescription);
}

// The play time includes the life of the last particles, which live on when the system has ended.
void ParticleEffect::SetPlayTime(int milliseconds) {
    Effect::SetPlayTime(milliseconds);
    const float life = float(milliseconds) / 1000 - GetParticleMaxLife();
    // 3000 milliseconds with particles that live 1.2 seconds leave 1.8 seconds for the system.
    // With 1000 milliseconds the rest would be -0.2, so 0.1 is used instead.
    SetCourse(CYCLE_NONE, life < 0 ? 0.1f : life);
}

bool ParticleEffect::SetCycleMode(VKParticleEffectCycleMode mode) {
    if (mode == CYCLE_NONE) return false;
    // SetLoopNum() of this class would choose CYCLE_ENDLESS by itself, so the base is called.
    Effect::SetLoopNum(-1);
    SetCourse(mode, LifeOfDescription);
    return true;
}

void ParticleEffect::SetCourse(VKParticleEffectCycleMode mode, float life) {
    cycleMode_ = mode;
    parameter_.cycle = mode == CYCLE_ENDLESS;
    parameter_.life = life;
    particles_.ModifyParticleSystem(system_, parameter_);
    // Asks the manager after the change, because `life` may be LifeOfDescription, which is no
    // duration. A system life of 2 seconds and a particle life of 1.5 give 3500 milliseconds.
    passTime_ = toWhole((GetSysLife() + GetParticleMaxLife()) * 1000);
}

bool ParticleEffect::SetSysLife(float seconds) {
    if (cycleMode_ != CYCLE_LIFE) return false;
    parameter_.life = seconds;
    return particles_.ModifyParticleSystem(system_, parameter_);
}

bool ParticleEffect::UpdatePass(unsigned delta) {
    const CPOINT location = GetLocation();
    const FPOINT offset = GetOffset();
    parameter_.emitter = {location.x + offset.x, location.y + offset.y};
    parameter_.emitterAngle = GetRotationRadian();
    parameter_.scale = GetScale().x;
    parameter_.positionScales[1] = engine_.GetWorldScale();
    parameter_.vertexColour = DrawnColour();
    // The cast hands over only the PSModifyParam share of parameter_. This comes before the update
    // so that the new place already counts in this step.
    particles_.ModifyParticleSystem(system_, static_cast<const PSModifyParam&>(parameter_));
    particles_.UpdateParticleSystem(system_, float(delta) / 1000);
    return elapsed_ < passTime_;
}

void ParticleEffect::StartNextPass(unsigned) {
    // Keeps the time beyond the end: 3520 in a pass of 3500 leaves 20.
    elapsed_ -= passTime_;
    // An endless system is not reset, so its particles run on from one pass to the next.
    if (cycleMode_ != CYCLE_ENDLESS) particles_.ResetParticleSystem(system_);
}

void ParticleEffect::Render(Canvas*) {
    if (elapsed_ >= 0) particles_.RenderParticleSystem(system_, true, true);
}

void ParticleEffect::CollectRender() {
    if (elapsed_ >= 0) particles_.RenderParticleSystem(system_, true, false);
}

void ParticleEffect::SetLocation(const CPOINT& location) {
    // Read before the base overwrites it. A move from x 100 to 110 turns ends at 90 and 110 into
    // 100 and 120. Setting the same location again moves nothing.
    const CPOINT from = GetLocation();
    Effect::SetLocation(location);
    if (!parameter_.linked) return;
    for (FPOINT& end : parameter_.link)
        end = {end.x + location.x - from.x, end.y + location.y - from.y};
}

void ParticleEffect::SetScreenCrood(bool onScreen) {
    if (onScreen == IsScreenCrood()) return;
    Effect::SetScreenCrood(onScreen);
    parameter_.onScreen = onScreen;
    particles_.ModifyParticleSystem(system_, parameter_);
}

void ParticleEffect::SetScaleType(VKEFFECT_SCALE_TYPE type) {
    if (type == GetScaleType()) return;
    Effect::SetScaleType(type);
    parameter_.positionScaleMode = type;
    particles_.ModifyParticleSystem(system_, parameter_);
}

bool ParticleEffect::SetEmitterLinkPoint(const FPOINT& point, int index) {
    if (!parameter_.linked || index < 0 || index > 1) return false;
    parameter_.link[index] = point;
    // Calls the base, because SetLocation() of this class would move the point that was just set.
    Effect::SetLocation(middleOf(parameter_.link));
    return true;
}

bool ParticleEffect::GetEmitterLinkPoint(FPOINT& point, int index) const {
    if (!parameter_.linked || index < 0 || index > 1) return false;
    point = parameter_.link[index];
    return true;
}

}  // namespace Vendrake
