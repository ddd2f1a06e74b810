/*
 * Wraps the engine's effects and particle systems for the battle. A CEffect owns at most one
 * engine effect and draws nothing without one: Load replaces it, Update moves its time on, and
 * Render draws it. A number is a row of such effects, one for each digit, and passes its calls on
 * to them. The engine's managers are looked up when they are needed and checked, as they may be
 * absent.
 */
#include "game/role/battle/CEffect.h"

#include <cstdlib>

#include "engine/effects/Effect.h"
#include "engine/effects/EffectManager.h"
#include "engine/particles/PSParameter.h"
#include "engine/render/IParticleManager.h"
#include "engine/render/Renderer.h"
#include "game/role/battle/BattleEngine.h"
#include "util/WholeNumber.h"

namespace {

Vendrake::CPOINT Pixel(const SLocation& location) {
    return {toWhole(location.x), toWhole(location.y)};
}

Vendrake::IParticleManager* Particles() {
    Vendrake::Renderer* const renderer = GetBattleEngine().GetRenderer();
    return renderer ? renderer->GetParticleManager() : nullptr;
}

}  // namespace

CEffect::CEffect() = default;

CEffect::CEffect(const std::wstring& name) {
    Load(name);
}

CEffect::~CEffect() {
    Release();
}

void CEffect::Release() {
    Vendrake::EffectManager* const effects = GetBattleEngine().GetEffectManager();
    if (m_effect && effects) effects->DeleteLater(std::move(m_effect));
    m_effect.reset();
}

void CEffect::Load(const std::wstring& name, bool asynchronous) {
    // The old effect goes first, so after a failure the object is empty and does not go on showing
    // the earlier one. An effect that is still loading counts as a success.
    Release();
    Vendrake::EffectManager* const effects = GetBattleEngine().GetEffectManager();
    auto effect = effects ? effects->CreateEffect(name, false) : nullptr;
    if (!effect || effect->AssureResource(asynchronous) == Vendrake::EFFECT_MISSING) return;
    effect->SetScaleType(Vendrake::EFFECT_SCALE_ALL);
    effect->SetDirection(Vendrake::DIR_UP);
    m_effect = std::move(effect);
}

void CEffect::Hold() {
    if (m_effect) m_effect->HoldRes();
}

bool CEffect::IsLoading() const {
    return m_effect && m_effect->AssureResource(true) == Vendrake::EFFECT_LOADING;
}

void CEffect::Play() {
    // This overwrites an earlier SetLoopNumber, so a different number of passes has to be set
    // after Play.
    SetLoopNumber(1);
    if (m_effect) m_effect->Play();
}

void CEffect::Stop() {
    if (m_effect) m_effect->Stop();
}

void CEffect::Restart() {
    Stop();
    Play();
}

Vendrake::VKEffectState CEffect::GetPlayState() const {
    return m_effect ? m_effect->GetPlayState() : Vendrake::EFFECT_NOT_LOADED;
}

void CEffect::SetLoopNumber(int passes) {
    if (m_effect) m_effect->SetLoopNum(passes);
}

void CEffect::SetLocation(const SLocation& location) {
    if (!m_effect) return;
    m_effect->SetLocation(Pixel(location));
    m_location = location;
}

void CEffect::SetScale(float x, float y) {
    if (m_effect) m_effect->SetScale(x, y);
}

void CEffect::SetRotateRadian(float angle) {
    if (m_effect) m_effect->SetRotationRadian(angle);
}

void CEffect::SetRotateDegree(float angle) {
    constexpr float RadiansPerDegree = 0.0174533f;
    SetRotateRadian(angle * RadiansPerDegree);
}

void CEffect::SetPath(const SLocation& from, const SLocation& to) {
    m_from = from;
    m_to = to;
}

void CEffect::Update(int delta) {
    m_elapsed += delta;
    if (!m_effect) return;
    if (m_dynamic) {
        // With a life of 600, 150 elapsed puts the effect a quarter of the way along; without a
        // life it stands at the end of the path. Past its life the part exceeds 1, but Render no
        // longer draws it.
        const float part = m_life > 0 ? float(m_elapsed) / float(m_life) : 1;
        m_effect->SetLocation(Pixel(m_from + (m_to - m_from) * part));
    }
    m_effect->Update(unsigned(delta));
}

void CEffect::Render() {
    if (m_effect && !(m_dynamic && m_elapsed > m_life)) m_effect->Render(nullptr);
}

std::wstring CNumberEffect::DigitEffect(int digit) {
    return L"geffect/number/subhp/" + std::to_wstring(digit);
}

void CNumberEffect::SetNumber(int value) {
    m_digits.clear();
    // The sign is dropped, so -305 gives 3, 0 and 5, and 0 still gives one digit. Widening first
    // matters for the smallest int, whose absolute value an int cannot hold. The digits are new
    // objects, so location and scale must be set afterwards.
    for (const char digit : std::to_string(std::abs(int64_t{value})))
        m_digits.emplace_back(DigitEffect(digit - '0'));
}

void CNumberEffect::SetLocation(int x, int y) {
    constexpr float Advance = 32;
    // For each digit, the number begins this many pixels further to the left.
    constexpr float Shift = 12.5f;
    // Two digits at x = 100 begin 25 pixels to the left, at 75 and 107.
    SLocation place{float(x - toWhole(float(m_digits.size()) * Shift)), float(y)};
    for (CEffect& digit : m_digits) {
        digit.SetLocation(place);
        place.x += Advance;
    }
}

void CNumberEffect::SetScale(float x, float y) {
    for (CEffect& digit : m_digits) digit.SetScale(x, y);
}

void CNumberEffect::Play() {
    for (CEffect& digit : m_digits) digit.Restart();
}

void CNumberEffect::Tick(int, int delta) {
    constexpr double Speed = 0.8;
    // Callers pass the unslowed delta: 50 becomes 40 here.
    for (CEffect& digit : m_digits) digit.Update(toWhole(delta * Speed));
}

void CNumberEffect::Render() {
    for (CEffect& digit : m_digits) digit.Render();
}

void CNumberEffect::Render(int x, int y) {
    SetLocation(x, y);
    Render();
}

CParticle::~CParticle() {
    if (auto* particles = Particles()) particles->DeleteParticleSystem(m_system);
}

bool CParticle::Create() {
    auto* const particles = Particles();
    if (!particles) return false;
    // A second call replaces the system made before. An id of 0 afterwards is reported as failure.
    particles->DeleteParticleSystem(m_system);
    m_system = particles->CreateParticleSystem(L"taoxin", {}, true, false);
    return m_system != 0;
}

void CParticle::Tick(int, int delta) {
    if (auto* particles = Particles())
        particles->UpdateParticleSystem(m_system, float(delta) / 1000);
}

void CParticle::Draw() {
    if (auto* particles = Particles()) particles->RenderParticleSystem(m_system, true, true);
}
