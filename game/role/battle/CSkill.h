// One attack as it is played: the sound, the motions of attacker and targets, and the effects.
#pragma once

#include <memory>
#include <string>
#include <vector>

class CBattler;

// One fighter whom an attack hits.
struct STargetDemo {
    int pos = 0;
    int value = 0;  // added to its strength
    int flag = 0;
};

// The files that playing a skill may ask for.
struct SSkillFiles {
    std::vector<std::wstring> effects;
    std::string sound;  // empty: none
};

class CSkill {
public:
    virtual ~CSkill() = default;

    void SetTargets(const std::vector<STargetDemo>& targets) { m_targets = targets; }

    virtual void Use(CBattler* attacker) = 0;  // starts all of it; the attacker must outlive it
    virtual void PlayCGEffect() = 0;           // the attacker's large picture, and the name
    virtual bool IsFinished() const = 0;
    virtual bool GetNameEffect() const = 0;  // whether it shows its name
    virtual bool IsNameEffectPlaying() const = 0;
    virtual bool IsNameEffectOver() const = 0;

    virtual void Tick(int now, int delta) = 0;
    virtual void Draw() = 0;

protected:
    std::vector<STargetDemo> m_targets;
};

// A skill that the table lacks is played as the plain blow. Only one with a name effect opens with
// the picture of its hero.
std::unique_ptr<CSkill> LoadSkill(int skillId, CBattler* attacker, bool withCG, int heroId);
SSkillFiles GetSkillFiles(int skillId, bool withCG, int heroId);

// What ends the name of an effect that is drawn once for each side.
inline wchar_t SideDigit(bool isPlayersSide) {
    return isPlayersSide ? L'1' : L'3';
}
