// One attack as it is played: the sound, the motions of attacker and targets, and the effects.
#pragma once

#include <memory>
#include <string>
#include <vector>

class CBattler;

// One fighter whom an attack hits, or whom a reserve replaces.
struct STargetDemo {
    int pos = 0;
    // The change of the fighter's strength. In a replacement: the id of the reserve who steps in,
    // or -1 for nobody.
    int value = 0;
    int flag = 0;
};

// The files that a skill may need when it is played.
struct SSkillFiles {
    std::vector<std::wstring> effects;
    std::string sound;  // empty: none
};

class CSkill {
public:
    virtual ~CSkill() = default;

    void SetTargets(const std::vector<STargetDemo>& targets) { m_targets = targets; }

    virtual void Use(CBattler* attacker) = 0;  // starts the attack; the attacker must outlive *this
    virtual void PlayCGEffect() = 0;  // shows the attacker's large picture and the skill's name
    virtual bool IsFinished() const = 0;
    virtual bool GetNameEffect() const = 0;  // whether it has begun to show its name
    virtual bool IsNameEffectPlaying() const = 0;
    virtual bool IsNameEffectOver() const = 0;

    virtual void Tick(int now, int delta) = 0;
    virtual void Draw() = 0;

protected:
    std::vector<STargetDemo> m_targets;
};

// An unknown skill is played as the plain blow. Without `withCG`, or when the skill has no name
// effect, PlayCGEffect() does nothing.
std::unique_ptr<CSkill> LoadSkill(int skillId, CBattler* attacker, bool withCG, int heroId);
SSkillFiles GetSkillFiles(int skillId, bool withCG, int heroId);

// The last character of an effect's name, when each side has an effect of its own.
inline wchar_t SideDigit(bool isPlayersSide) {
    return isPlayersSide ? L'1' : L'3';
}
