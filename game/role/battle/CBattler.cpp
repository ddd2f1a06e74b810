/*
 * Keeps the state of one fighter and carries a hit from the skill that deals it to the fall that
 * may follow. A skill first stores the value, the effect and the manner of the fall. The next
 * action to begin applies the hit through OnActionBegin, and its end leads through OnActionEnd to
 * OnHitEnd, which may start a fall action. The visibility setters then mark the fighter as dead.
 * Tick drives the action, the pictures and the effects, and does nothing while there is no figure.
 */
#include "game/role/battle/CBattler.h"

#include <algorithm>

#include "game/role/battle/BattleParameters.h"
#include "game/role/battle/CBattleField.h"
#include "game/role/battle/CSkill.h"
#include "util/WholeNumber.h"

namespace {

constexpr SSize BossSize{260, 260};
constexpr SLocation BossOffset{-120, -120};
constexpr float HalfTurn = 3.14f;

// Two entries share kind 3, so that fall shows two effects at once. A kind without an entry, such
// as FallPlain, shows none.
constexpr struct {
    int fallKind;
    const wchar_t* name;
    SLocation scale;
    SLocation offset;
} Deaths[] = {
    {0, L"animation/skill/dead_blood/dead_blood_00", {1, 1}, {0, 0}},
    {1, L"animation/skill/dead_fire/dead_fire_00", {0.95f, 1.15f}, {5, 0}},
    {2, L"animation/skill/dead_ice/dead_ice_00", {1.1f, 1.25f}, {0, 0}},
    {3, L"animation/skill/dead_thunder/dead_thunder_01", {1.1f, 1.25f}, {0, 0}},
    {3, L"animation/skill/dead_thunder/dead_thunder_02", {1.1f, 1.25f}, {0, 0}},
};

bool IsEntry(enumActions kind) {
    return kind == eActionEnterDrop || kind == eActionEnterDropTurn || kind == eActionEnterFade;
}

bool IsExit(enumActions kind) {
    return kind == eActionFadeOut || kind == eActionHitFly;
}

void TakePose(CPicture& frame, const SPicturePose& figure) {
    frame.SetScale(figure.scale);
    frame.SetAlpha(figure.alpha);
    frame.SetRotate(figure.rotationCentre, figure.rotation);
}

}  // namespace

std::vector<std::wstring> CBattler::DeathEffects(int fallKind) {
    std::vector<std::wstring> names;
    for (const auto& death : Deaths)
        if (death.fallKind == fallKind) names.emplace_back(death.name);
    return names;
}

std::wstring CBattler::getBattleCount() const {
    return L"回合数：" + std::to_wstring(m_round) + L"/30";
}

// Without a maximum the result is 0, which also avoids a division by zero. The clamp is needed
// because m_strength itself may drop below 0 or rise above the maximum.
float CBattler::StrengthRatio() const {
    return m_maxStrength <= 0 ? 0 : std::clamp(float(m_strength) / float(m_maxStrength), 0.f, 1.f);
}

// --- Its row, its side and its opponents

bool CBattler::IsFriendSide() const {
    return m_position < Position::Opposing;
}

// With three positions to a row, position 5 gives (5 - 1) / 3 + 1 = 2 and position 7 gives 3.
int CBattler::GetHorizonFightPos() const {
    return Position::IsOnField(m_position) ? (m_position - 1) / Position::PerRow + 1 : -1;
}

bool CBattler::isHorizon1Alive() const {
    const int first = Position::FirstOfSide(IsFriendSide());
    return m_field.IsAnyAlive({first, first + 1, first + 2});
}

bool CBattler::isHorizon2Alive() const {
    const int first = Position::FirstOfSide(IsFriendSide()) + Position::PerRow;
    return m_field.IsAnyAlive({first, first + 1, first + 2});
}

bool CBattler::isAllAlive() const {
    return isHorizon1Alive() || isHorizon2Alive();
}

// Opponents are paired by index and not by position. If this fighter is not in its side's list, or
// the other list is too short, there is no target.
CBattler* CBattler::GetTarget() const {
    const std::vector<CBattler*> own = m_field.GetSide(IsFriendSide());
    const std::vector<CBattler*> other = m_field.GetSide(!IsFriendSide());
    const size_t index = std::find(own.begin(), own.end(), this) - own.begin();
    return index < own.size() && index < other.size() ? other[index] : nullptr;
}

// Faction 1 beats 2, 2 beats 3, and 3 beats 1.
int CBattler::IsLight(const CBattler* other) const {
    if (!other || other->m_faction == 0 || other->m_faction == m_faction) return 0;
    // The cycle closes with the remainder: 3 % 3 + 1 = 1, so 3 beats 1, while 2 % 3 + 1 = 3.
    return m_faction % 3 + 1 == other->m_faction ? 1 : -1;
}

CBattler* CBattler::GetSingleTarget() const {
    return m_field.GetBattler(m_singleTargetId);
}

// --- Where it is

SLocation CBattler::GetRelocationStart() const {
    return m_isBoss ? BossOffset : SLocation();
}

// For a boss with the target (300, 400) this is (180, 280). Half of its 260 pixels further on, the
// centre is (310, 410).
SLocation CBattler::GetLocation() const {
    return m_isBoss ? m_targetLocation + BossOffset : m_targetLocation;
}

SSize CBattler::GetSize() const {
    return m_isBoss ? BossSize : HeroSize;
}

Vendrake::FRECT CBattler::GetRect() const {
    const auto [x, y] = GetLocation();
    return {x, y, x + GetSize().width, y + GetSize().height};
}

Vendrake::FRECT CBattler::GetScaledRect() const {
    const SLocation half = GetSize().Half() * (m_figure ? m_figure->GetScale() : 1);
    const auto [x, y] = GetCenter();
    return {x - half.x, y - half.y, x + half.x, y + half.y};
}

SLocation CBattler::GetTrueLocation() const {
    return m_figure ? m_figure->GetLocation() : SLocation();
}

void CBattler::SetTrueLocation(const SLocation& location) {
    if (m_figure) m_figure->SetLocation(location);
}

// --- Actions

void CBattler::PlayAction(enumActions kind, int now, int delay, int beginDelay) {
    m_action = CActionManager::CreateAction(kind, this);
    m_actionKind = m_action ? kind : eActionNone;
    // The fighter may have faded out before.
    for (const CPictureRef* picture : {&m_figure, &m_frame, &m_bossCover})
        if (*picture) (*picture)->SetAlpha(1);
    if (m_action) m_action->Start(now, delay, beginDelay);
}

void CBattler::OnActionBegin(CPictureAction*) {
    if (m_isTarget) OnHit();
}

// An action may leave the picture enlarged or turned, for example when a long frame skips the steps
// that turn it back.
void CBattler::OnActionEnd(CPictureAction*) {
    m_figure->SetScale(1);
    m_figure->SetRotate(0);
    // The action must be cleared before OnHitEnd, because that may call PlayAction, and a later
    // reset would destroy the new fall action. The target flag is cleared first as well, so that
    // the beginning of the fall does not apply the hit again.
    m_action.reset();
    m_actionKind = eActionNone;
    if (std::exchange(m_isTarget, false)) OnHitEnd();
}

void CBattler::UseSkill(int skillId) {
    LoadSkill(skillId, this, true, 0)->Use(this);
}

void CBattler::Tick(int now, int delta) {
    constexpr double EffectSpeed = 0.8;
    if (!m_figure) return;
    // Both are read before Affect: if that ends the action, OnActionEnd clears the kind, and the
    // frame would miss the figure's latest pose.
    const bool isLeaving = IsExit(m_actionKind);
    const bool isEntering = IsEntry(m_actionKind);
    if (m_action) m_action->Affect(m_figure.get(), now);
    m_figure->Tick(now, delta);
    if (isEntering || isLeaving) TakePose(*m_frame, m_figure->GetPose());
    if (isLeaving && m_bossCover) TakePose(*m_bossCover, m_figure->GetPose());

    // The number gets the full delta because it slows itself; the slowed one would give 0.8 * 0.8
    // = 0.64 of the speed.
    m_number.Tick(now, delta);
    const int slowed = toWhole(delta * EffectSpeed);
    if (m_hitEffect && m_hitEffect->IsPlaying()) m_hitEffect->Update(slowed);
    for (CEffect& effect : m_deathEffects) effect.Update(slowed);
    m_blood.Update(delta);
}

// --- A hit

void CBattler::SetHit(int value, bool falls, const CBattler& attacker) {
    m_hitValue = value;
    m_hitFells = falls;
    m_attackerId = attacker.m_id;
}

// Starts no action. It only stores the two centres for GetKnockBack(); the flight begins in
// OnHitEnd when the fall kind is FallKnockedFlying.
void CBattler::playHitFlyAction(const SLocation& attacker, const SLocation& target) {
    m_knockBack = {attacker, target};
}

// A name that ends in "_" stands for two effects, one for each side.
void CBattler::SetOnhitEffect(std::wstring name, int fallKind, bool isArea, bool flips) {
    m_hitEffect.reset();
    if (name.empty()) return;
    if (name.back() == L'_') name += SideDigit(IsFriendSide());
    m_fallKind = fallKind;
    if (!isArea) {
        m_hitEffect.emplace(name);
        return PlaceSingleHitEffect();
    }
    // The place is worked out now and not when the hit lands, so SetAreaKind must come before this
    // call, and for a column SetHit as well, since it supplies the attacker.
    const std::optional<SLocation> location = AreaLocation();
    if (!location) return;
    m_hitEffect.emplace(name).SetLocation(*location);
    if (flips && IsFriendSide()) m_hitEffect->SetRotateRadian(HalfTurn);
}

void CBattler::SetOnSkillEffect(const std::wstring& flyEffect, int fallKind) {
    if (!flyEffect.empty()) m_hitEffect.reset();
    m_fallKind = fallKind;
}

// The effect lies near the edge that faces the enemy: the lower edge of an opponent's card, or the
// upper edge of a player's card, where it is turned round. On an opposing boss it lies in the
// middle.
void CBattler::PlaceSingleHitEffect() {
    constexpr int Life = 600;
    const SLocation home = CBattleField::GetBattleLocation(m_position);
    if (!IsFriendSide())
        return m_hitEffect->SetLocation(m_isBoss ? CBattleField::BossLocation()
                                                 : home + SLocation{0, 80});
    const SLocation edge = home - SLocation{0, m_isBoss ? 50.f : 100.f};
    // Both ends of the path are the same, so the effect stands still. What being dynamic adds is
    // an end: CEffect::Render stops drawing once more than 600 have elapsed, which at the slowed
    // speed is 750 of Tick's time.
    m_hitEffect->SetDynamic(true);
    m_hitEffect->SetPath(edge, edge);
    m_hitEffect->SetLife(Life);
    m_hitEffect->SetRotateRadian(HalfTurn);
}

// Returns the middle of the area. Returns nothing if no effect is shown, for example for a front
// row in which nobody lives.
std::optional<SLocation> CBattler::AreaLocation() const {
    const auto home = CBattleField::GetBattleLocation;
    const auto across = [](bool isManned, float y) -> std::optional<SLocation> {
        if (!isManned) return std::nullopt;
        return SLocation{GetScreenWidth() / 2.f, y};
    };
    const int first = Position::FirstOfSide(IsFriendSide());
    const float back = home(first + Position::PerRow).y;
    const float middle = (home(first).y + back) / 2;
    // For an opposing boss the front row's effect moves to halfway between the rows: with rows at
    // y = 200 and 400, to 300.
    const float front = m_isBoss && !IsFriendSide() ? middle : home(first).y;

    switch (m_areaKind) {
        case AreaFrontRow:
            return across(isHorizon1Alive(), front);
        case AreaBackRow:
            return across(isHorizon2Alive(), back);
        case AreaSide:
            return across(isAllAlive(), middle);
        case AreaOwnRow:
            return across(GetHorizonFightPos() != -1, GetHorizonFightPos() % 2 ? front : back);
        case AreaColumn: {
            const int column = m_field.GetVerticalFightPos(m_field.GetBattler(m_attackerId));
            if (column == -1) return std::nullopt;
            // Columns above 3 belong to the opponents, whose front row starts three positions
            // later: column 5 gives head 8, and the effect lies between positions 8 and 11. Column
            // 2 stays 2 and lies between 2 and 5.
            const int head = column > Position::PerRow ? column + Position::PerRow : column;
            return (home(head) + home(head + Position::PerRow)) * 0.5f;
        }
        case AreaSingle:
            break;
    }
    return GetCenter();
}

void CBattler::OnHit() {
    constexpr float DrainFrames = 10;
    m_blood.Load(BloodEffect);
    PlaceBlood();
    if (m_hitEffect) m_hitEffect->SetPlaying(true);
    m_number.SetNumber(m_hitValue);
    PlaceNumber();

    // The middle fill keeps the ratio from before the hit and the top fill gets the new one, so
    // the order matters. With 800 of 1000 and a hit of -300 they are 0.8 and 0.5, and the step is
    // 0.03 a frame. After a positive value the step is 0.
    m_bar.middleFill = StrengthRatio();
    m_strength = toWhole(double(m_strength) + m_hitValue);
    m_bar.topFill = StrengthRatio();
    m_barStep = std::max(m_bar.middleFill - m_bar.topFill, 0.f) / DrainFrames;
}

void CBattler::OnHitEnd() {
    if (!m_hitFells) {
        m_fallKind = FallPlain;
        return;
    }
    m_figure->setLastPose(m_figure->GetPose());
    const int now = m_field.GetTime();
    // Kinds -1 to 3 share one death action, and the kind is kept for setPlayDeadEffect. Any other
    // unlisted value, such as 7, starts nothing. Death() only strips the bar and the badges;
    // m_isDead is set in Fall().
    switch (m_fallKind) {
        case FallKnockedFlying:
            Death();
            return PlayAction(eActionHitFly, now);
        case FallInHalves:
            Death();
            return PlayAction(eActionSplitDeath, now);
        case FallInQuarters:
            Death();
            return PlayAction(eActionSplitDeathLong, now);
        case FallStanding:
            return Death();
        default:
            if (m_fallKind >= FallPlain && m_fallKind < FallKnockedFlying)
                PlayAction(eActionDie, now);
    }
}

// --- Its fall

void CBattler::Death() {
    for (CPictureRef& badge : m_badges) badge = {};
    m_bar.SetAlpha(0);
}

// Only false has an effect, so a fallen fighter is not brought back this way. The stamp count
// starts at -40, and IsStamped() holds from 0 on.
void CBattler::setHeroNormalVisible(bool visible) {
    constexpr int FramesBeforeStamp = 40;
    if (visible) return;
    Death();
    Fall(FramesBeforeStamp);
}

void CBattler::setHeroVisible(bool visible) {
    if (!visible) Fall(0);
}

// When the fighter has fallen already, the wait for its stamp does not start again.
void CBattler::Fall(int stampDelay) {
    if (!std::exchange(m_isDead, true)) m_stampFrames = -stampDelay;
    // An effect over the card has to be started before this, since setPlayDeadEffect finds no
    // entry for FallPlain.
    m_fallKind = FallPlain;
}

// The action calls this repeatedly, but the effects start only once.
void CBattler::setPlayDeadEffect(bool play) {
    if (!play || !m_deathEffects.empty()) return;
    for (const auto& death : Deaths) {
        if (death.fallKind != m_fallKind) continue;
        CEffect& effect = m_deathEffects.emplace_back(death.name);
        effect.SetScale(death.scale.x, death.scale.y);
        effect.SetLocation(GetCenter() + death.offset);
    }
}
