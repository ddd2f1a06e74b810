/*
 * Plays one use of a skill from its table record. LoadSkill() only prepares the object; Use()
 * starts the sound, the targets' and the attacker's actions and the missiles, working from the
 * hits in m_targets. After that Tick() advances the skill's own effects and Draw() shows them: the
 * hero's picture and the name directly, the missiles through the battle field. The skill is
 * finished when the battlers are idle, whatever its effects still do. GetSkillFiles() builds its
 * paths with the same helpers as the playing code, so the two agree.
 */
#include "game/role/battle/CSkill.h"

#include <algorithm>
#include <cmath>

#include "config/item.h"
#include "config/Numbers.h"
#include "game/role/battle/BattleParameters.h"
#include "game/role/battle/CBattleField.h"
#include "game/role/battle/CBattler.h"
#include "game/shell/CSoundManager.h"
#include "protocols/Fight.h"
#include "util/StringCover.h"
#include "util/WholeNumber.h"

namespace {

using dravel::gsp::SkillAims;
using Record = dravel::gsp::item::cskillconfig;

constexpr int PlainBlow = 5100;
constexpr int FirstHero = 9000;
constexpr SLocation NamePlace{GetScreenWidth() / 2 + 15, GetScreenHeight() / 2};
constexpr SLocation CGPlace{GetScreenWidth() / 2 - 70, GetScreenHeight() / 2};

// These values are compared with the table's effecttype, so their order is part of the data: 0, 1,
// 2.
enum EffectType { OnEachTarget, OverArea, Flying };

// The area that an effect covers, for the values of SkillAims from FrontRow to Another.
constexpr CBattler::AreaKind Areas[] = {
    CBattler::AreaFrontRow, CBattler::AreaBackRow, CBattler::AreaOwnRow, CBattler::AreaColumn,
    CBattler::AreaSingle,   CBattler::AreaSide,    CBattler::AreaSingle};

// An id of -1 marks the record that the table returns for an unknown skill; such a skill is played
// as the plain blow.
const Record& RecordOf(int skillId) {
    const auto& skills = dravel::gsp::item::GetcskillconfigTableInstance();
    const Record& record = skills.getRecorder(skillId);
    return record.id == -1 ? skills.getRecorder(PlainBlow) : record;
}

// A name that ends in "_" stands for two effects, one for each side: the side's digit is added to
// it later. The name of their folder lacks the "_".
std::wstring EffectPath(const Record& skill) {
    const std::wstring& name = skill.vpk2;
    if (name.empty()) return {};
    // The comparison counts as 1 or 0, so "abc_" gives geffect/skill/abc/abc_ and "abc" gives
    // geffect/skill/abc/abc.
    return L"geffect/skill/" + name.substr(0, name.size() - (name.back() == L'_')) + L"/" + name;
}

std::wstring NamePath(const Record& skill) {
    return skill.namevpk.empty() ? L"" : L"geffect/skill/skillname/" + skill.namevpk;
}

std::wstring CGPath(const Record& skill, bool withCG, int heroId) {
    if (!withCG || skill.namevpk.empty()) return {};
    // Hero 9003 gives cg3. The wider type keeps the subtraction from overflowing for any id.
    return L"geffect/cg/cg" + std::to_wstring(int64_t{heroId} - FirstHero);
}

std::string SoundPath(const Record& skill) {
    return skill.battlesound.empty() ? "" : "sound/battle/" + ws2s(skill.battlesound) + ".mp3";
}

// Where a missile starts, and by how many radians its picture is turned.
struct Launch {
    SLocation from;
    float angle;
};

// Returns the angle to add to the slant of a missile that flies down and to the right by `way`.
float SlantCorrection(const SLocation& way) {
    constexpr float Any = INFINITY, Near = 210, Far = 300;
    static constexpr struct {
        float leastDown, mostDown;
        float ifNear, ifFar;
    } Corrections[] = {{-Any, 400, 1.8849f, 1.2566f},
                       {450, 500, 2.3561f, 1.8849f},
                       {450, 560, 2.3561f, 0},
                       {650, Any, 2.5132f, 2.0943f}};
    // The first matching row wins and the bounds are exclusive, so the third row serves only from
    // 500 to below 560. A way of {100, 520} gives 2.3561. Between 210 and 300 to the right, and at
    // heights that no row covers, the correction is 0.
    for (const auto& row : Corrections)
        if (way.y > row.leastDown && way.y < row.mostDown)
            return way.x < Near ? row.ifNear : way.x > Far ? row.ifFar : 0;
    return 0;
}

// The two sides measure their angle from different directions, with y downward. From the players'
// side it is 0 for straight up and grows clockwise, so {100, 0} gives a quarter turn. From the
// other side it is 0 for straight down and ignores left and right, so {100, 100} and {-100, 100}
// both give an eighth; only `flips` then tells them apart.
Launch Aimed(const SLocation& from, const SLocation& to, bool isFromPlayersSide, bool flips) {
    constexpr float HalfTurn = 3.1415f;
    const SLocation way = to - from;
    if (isFromPlayersSide) return {from, std::atan2(way.x, -way.y)};
    const float slant = std::atan2(std::abs(way.x), way.y);
    if (!flips) return {from, slant};
    if (way.x <= 0) return {from, slant + HalfTurn};
    // A flipped missile to the right starts 20 pixels further right and 40 lower, and its
    // correction is looked up by the way from there.
    const SLocation moved = from + SLocation{20, 40};
    return {moved, slant + SlantCorrection(to - moved)};
}

// A skill that is played as its table record says.
class CNormalSkill : public CSkill {
public:
    CNormalSkill(Record record, CBattler* attacker, bool withCG, int heroId)
        : m_record(std::move(record)),
          m_attacker(attacker),
          m_cgPath(CGPath(m_record, withCG, heroId)) {}

    void Use(CBattler* attacker) override {
        // This has to come first, because Field() and Find() work through m_attacker.
        m_attacker = attacker;
        const std::string sound = SoundPath(m_record);
        CSoundManager* const sounds = CSoundManager::GetInstance();
        if (sounds && !sound.empty()) sounds->PlayEffect(sound);

        // Stays true until a target is really found, so a hit on an empty place does not use up
        // the first turn.
        bool isFirst = true;
        for (const STargetDemo& hit : m_targets)
            if (CBattler* target = Find(hit)) Strike(*target, hit, std::exchange(isFirst, false));
        attacker->SetSingleTarget(m_targets.size() == 1 ? Find(m_targets[0]) : nullptr);
        attacker->PlayAction(enumActions(m_record.action1), Field().GetTime());
        // Strike() marks its targets, so this comes after the loop: an attacker that is among its
        // own targets ends up unmarked.
        attacker->SetIsTarget(false);

        if (m_record.effecttype == Flying && m_record.aimTypes != SkillAims::Passive)
            for (const STargetDemo& hit : m_targets)
                if (CBattler* target = Find(hit)) Shoot(*target);
        // With a CG effect the name waits for PlayCGEffect(), which shows both together.
        if (m_cgPath.empty() && !Field().IsCGPauseActive()) ShowName();
    }

    void PlayCGEffect() override {
        if (m_cgPath.empty()) return;
        m_cg.emplace(m_cgPath).SetLocation(CGPlace);
        ShowName();
    }

    // A target that is no longer on the stage counts as idle; otherwise the skill could never
    // finish.
    bool IsFinished() const override {
        return m_attacker->IsIdle() &&
               std::all_of(m_targets.begin(), m_targets.end(), [this](const STargetDemo& hit) {
                   const CBattler* const target = Find(hit);
                   return !target || target->IsIdle();
               });
    }

    bool GetNameEffect() const override { return m_name.has_value(); }
    bool IsNameEffectPlaying() const override { return IsName(Vendrake::EFFECT_PLAYING); }
    bool IsNameEffectOver() const override { return IsName(Vendrake::EFFECT_STOPPED); }

    void Tick(int, int delta) override {
        constexpr double MissileSpeed = 0.65;
        // Missiles run at 0.65 of the battle's speed: 20 ms count as 13, so a life of 500 lasts
        // about 770 ms.
        for (CEffect& missile : m_missiles) missile.Update(toWhole(delta * MissileSpeed));
        if (m_cg) m_cg->Update(delta);
        if (m_name) m_name->Update(delta);
    }

    void Draw() override {
        if (m_cg) m_cg->Render();
        if (m_name) m_name->Render();
        for (CEffect& missile : m_missiles)
            Field().RegistRenderItem(CBattleField::EffectLayer, &missile);
    }

private:
    CBattleField& Field() const { return m_attacker->GetField(); }
    CBattler* Find(const STargetDemo& hit) const { return Field().GetStageBattler(hit.pos); }
    // Without a name this is false for every state, so a skill that shows none is neither playing
    // nor over. Callers tell that case by GetNameEffect().
    bool IsName(Vendrake::VKEffectState state) const {
        return m_name && m_name->GetPlayState() == state;
    }
    // Strike() needs this test before it uses the distance from FrontRow as an index into Areas.
    bool IsAimed() const {
        return m_record.aimTypes >= SkillAims::FrontRow && m_record.aimTypes < SkillAims::Passive;
    }
    bool Flips() const { return m_record.fanzhuan == 1; }

    void Strike(CBattler& target, const STargetDemo& hit, bool isFirst) const {
        target.PlayAction(enumActions(m_record.action2), Field().GetTime(), m_record.waittime,
                          m_record.attackwaittime);
        target.SetHit(hit.value, hit.flag == dravel::gsp::fight::TargetDemo::Falls, *m_attacker);
        target.SetIsTarget(true);
        if (m_record.deadTypes == CBattler::FallKnockedFlying)
            target.playHitFlyAction(m_attacker->GetCenter(), target.GetCenter());

        const bool isArea = m_record.effecttype == OverArea;
        // A flying skill stops here; Shoot() gives the target its effect instead.
        if (!isArea && m_record.effecttype != OnEachTarget) return;
        if (isArea && IsAimed()) target.SetAreaKind(Areas[m_record.aimTypes - SkillAims::FrontRow]);
        // The path is passed on with its final "_", if it has one; only Shoot() adds the digit
        // itself.
        target.SetOnhitEffect(EffectPath(m_record), m_record.deadTypes, isArea, Flips());
        const bool coversAll = isArea && m_record.aimTypes != SkillAims::One &&
                               m_record.aimTypes != SkillAims::Another;
        // An effect over a row, column or side is meant for the whole group, so only the first
        // target keeps it. With three targets, the second and third are cleaned, which has to
        // follow SetOnhitEffect(). Skills for One or Another leave each target its own effect.
        if (coversAll && !isFirst) target.cleanHitEffect();
    }

    void Shoot(CBattler& target) {
        constexpr int Life = 500;
        std::wstring path = EffectPath(m_record);
        if (path.empty()) return;
        // The digit is that of the attacker's side, not the target's.
        if (path.back() == L'_') path += SideDigit(m_attacker->IsFriendSide());
        target.SetOnSkillEffect(path, m_record.deadTypes);
        const SLocation to = IsAimed() ? target.GetCenter() : SLocation();
        const Launch launch =
            Aimed(m_attacker->GetCenter(), to, m_attacker->IsFriendSide(), Flips());
        CEffect& missile = m_missiles.emplace_back(path);
        missile.SetDynamic(true);
        missile.SetLife(Life);
        // The path starts at launch.from, not at the attacker's centre, because Aimed() may have
        // moved the start to suit the angle.
        missile.SetPath(launch.from, to);
        missile.SetRotateRadian(launch.angle);
        missile.SetScale(1.5f);
    }

    void ShowName() {
        if (!m_record.namevpk.empty()) m_name.emplace(NamePath(m_record)).SetLocation(NamePlace);
    }

    // Has to be declared before m_cgPath, which the constructor computes from it: members are
    // initialised in the order of their declaration.
    const Record m_record;
    CBattler* m_attacker;
    const std::wstring m_cgPath;  // the effect that shows the hero's large picture; empty: none
    // A list, because a CEffect can be neither copied nor moved and Draw() hands out pointers to
    // the elements. Missiles stay in it until the skill is destroyed.
    std::list<CEffect> m_missiles;
    std::optional<CEffect> m_name;
    std::optional<CEffect> m_cg;
};

}  // namespace

std::unique_ptr<CSkill> LoadSkill(int skillId, CBattler* attacker, bool withCG, int heroId) {
    return std::make_unique<CNormalSkill>(RecordOf(skillId), attacker, withCG, heroId);
}

// Lists what a skill may need before anyone uses it. An unknown id gives the files of the plain
// blow, just as LoadSkill() would play it.
SSkillFiles GetSkillFiles(int skillId, bool withCG, int heroId) {
    const Record& skill = RecordOf(skillId);
    SSkillFiles files{CBattler::DeathEffects(skill.deadTypes), SoundPath(skill)};
    const auto add = [&files](const std::wstring& effect) {
        if (!effect.empty()) files.effects.push_back(effect);
    };
    add(NamePath(skill));
    add(CGPath(skill, withCG, heroId));
    const std::wstring effect = EffectPath(skill);
    // The attacker's side is not known here, so a name such as "abc_" adds the effects of both
    // sides.
    if (!effect.empty() && effect.back() == L'_') {
        for (const bool side : {true, false}) add(effect + SideDigit(side));
    } else {
        add(effect);
    }
    return files;
}
