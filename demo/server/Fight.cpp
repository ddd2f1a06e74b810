#include "demo/server/Fight.h"

#include <algorithm>
#include <array>
#include <deque>
#include <tuple>
#include <utility>

#include "config/item.h"
#include "config/Numbers.h"
#include "config/task.h"
#include "demo/server/Tables.h"
#include "util/WholeNumber.h"

namespace server {
namespace {

using Records = std::list<fight::BattleDemo>;

constexpr int Columns = 3;
constexpr int FirstReserve = 2 * SlotCount + 1;
constexpr size_t MostWaves = 3;
constexpr size_t MostFighters = 100;  // keeps each position within a byte
constexpr int MostRounds = 30;        // the game counts no further

constexpr int SkillChance = 35;
constexpr double WeakestSkill = 60;  // percent; weaker skills count as this
constexpr double Force = 3;          // multiplies the damage; equal fighters fall after a few blows
constexpr int Luck = 10;             // the damage varies by up to this many per cent

constexpr int RoutSkill = 5099;
// A fighter with less than a tenth of its army flees from a plain blow.
constexpr int RoutShare = 10;

// A fighter during the battle. The battle's script identifies it by `position`, which never
// changes.
struct Unit {
    const Fighter* fighter;
    uint8_t position;
    // Its slot on the field. While the fighter waits, the slot that it wants; 0: any.
    int slot;
    int army;
    bool hasShownPicture = false;

    bool isAlive() const { return army > 0; }
    int row() const { return (slot - 1) / Columns; }
    int column() const { return (slot - 1) % Columns; }
};
using Units = std::vector<Unit*>;

struct Team {
    Units field;  // the fallen too, until they are replaced or the wave ends
    Units waiting;

    Units living() const {
        Units units;
        std::copy_if(field.begin(), field.end(), std::back_inserter(units),
                     [](const Unit* unit) { return unit->isAlive(); });
        return units;
    }
    bool isBeaten() const { return waiting.empty() && living().empty(); }
};

// --- Blows

// The enemies that a blow hits. The front row shields the back row, except from skills that aim at
// the back row, at a column or at everybody. Within a row, the enemy straight ahead comes first. A
// blow at a column hits the column on which the game shows it: the attacker's own or, if no enemy
// is there, the rightmost column with an enemy.
Units targetsOf(const Unit& attacker, int aim, Units enemies) {
    const auto distance = [&](const Unit* unit) {
        if (aim == SkillAims::OneColumn)
            return std::tuple(int(unit->column() != attacker.column()), -unit->column(),
                              unit->slot);
        return std::tuple(aim == SkillAims::BackRow ? -unit->row() : unit->row(),
                          std::abs(unit->column() - attacker.column()), unit->slot);
    };
    std::sort(enemies.begin(), enemies.end(),
              [&](const Unit* a, const Unit* b) { return distance(a) < distance(b); });
    const Unit& first = *enemies.front();
    const auto isSpared = [&](const Unit* unit) {
        if (aim == SkillAims::Everybody) return false;
        if (aim == SkillAims::OneColumn) return unit->column() != first.column();
        if (aim >= SkillAims::FrontRow && aim <= SkillAims::OneRow)
            return unit->row() != first.row();
        return unit != &first;
    };
    enemies.erase(std::remove_if(enemies.begin(), enemies.end(), isSpared), enemies.end());
    return enemies;
}

// A skill that aims at the front or the back row needs an enemy there, since the game shows the
// blow on that row.
bool canUse(const item::cskillconfig& skill, const Units& enemies) {
    if (skill.id == -1 || skill.aimTypes == SkillAims::Passive) return false;
    if (skill.aimTypes != SkillAims::FrontRow && skill.aimTypes != SkillAims::BackRow) return true;
    return std::any_of(enemies.begin(), enemies.end(), [&](const Unit* unit) {
        return unit->row() == (skill.aimTypes == SkillAims::BackRow);
    });
}

// Wisdom counts as much as attack for the power of a skill.
double powerOf(const Stats& stats, const item::cskillconfig& skill, int level) {
    const double percent = skill.skillstrength + skill.skillstrengthgrow * level;
    return (stats.attack + stats.wisdom) / 2 * std::max(percent, WeakestSkill) / 100;
}

int damageOf(double power, const Unit& target, Dice& dice) {
    const double through = power / std::max(power + target.fighter->stats.defence, 1.0);
    const double damage = Force * power * through * (100 + dice.between(-Luck, Luck)) / 100;
    return std::clamp(toWhole<int>(damage), 1, target.army);
}

// --- Replacements

// Waiting fighters replace the fallen. Those who want the slot of a fallen fighter get it first;
// then the others take any slot that is left.
fight::BattleDemo replaceFallen(Team& team) {
    fight::BattleDemo record;
    for (const bool anyPlace : {false, true}) {
        for (Unit*& fallen : team.field) {
            const auto next =
                std::find_if(team.waiting.begin(), team.waiting.end(),
                             [&](Unit* unit) { return anyPlace || unit->slot == fallen->slot; });
            if (fallen->isAlive() || next == team.waiting.end()) continue;
            record.targets.push_back({fallen->position, (*next)->position, 0});
            (*next)->slot = fallen->slot;
            fallen = *next;
            team.waiting.erase(next);
        }
    }
    return record;
}

// Removes the fallen, so that nobody can take their slots any more. The game does the same between
// two waves.
void clearFallen(Team& team) {
    team.field = team.living();
}

class Fight {
public:
    Fight(const Battle& battle, Dice& dice) : battle_(battle), dice_(dice) {
        require(!battle.waves.empty() && battle.waves.size() <= MostWaves);
        own_ = enlist(battle.own, 0);
        enemy_ = enlist(battle.waves.front(), SlotCount);
        for (size_t wave = 1; wave < battle.waves.size(); ++wave)
            laterWaves_.push_back(enlistLater(battle.waves[wave]));
    }

    Outcome run() {
        while (!own_.isBeaten() && !enemy_.isBeaten() &&
               outcome_.rounds < std::min(battle_.maxRounds, MostRounds)) {
            playRound();
            if (own_.isBeaten()) break;
            bringReserves(own_);
            bringReserves(enemy_);
            if (enemy_.isBeaten() && wave_ < laterWaves_.size()) bringNextWave();
        }
        judge();
        return std::move(outcome_);
    }

private:
    Unit* enlist(const Fighter& fighter, int position, int slot) {
        require(units_.size() < MostFighters);
        const int full = std::max(toWhole<int>(fighter.stats.army), 1);
        const int army = fighter.armyLeft > 0 ? std::min(fighter.armyLeft, full) : full;
        fight::FighterInfo& info = outcome_.script.fighters[position];
        info.pos = static_cast<uint8_t>(position);
        info.maxArmy = full;
        info.army = army < full ? army : 0;
        info.heroId = fighter.id;
        info.quality = static_cast<uint8_t>(fighter.color << 4 | (fighter.grade & 15));
        info.picLinkId = static_cast<int16_t>(fighter.picture);
        return &units_.emplace_back(Unit{&fighter, info.pos, slot, army});
    }

    Team enlist(const Side& side, int positionsBefore) {
        require(!side.slots.empty());
        Team team;
        for (const auto& [slot, fighter] : side.slots) {
            require(slot >= 1 && slot <= SlotCount);
            team.field.push_back(enlist(fighter, positionsBefore + slot, slot));
        }
        for (const Fighter& fighter : side.reserves)
            team.waiting.push_back(enlist(fighter, nextReserve_++, 0));
        return team;
    }

    Units enlistLater(const Side& side) {
        require(!side.slots.empty());
        Units units;
        for (const auto& [slot, fighter] : side.slots)
            units.push_back(enlist(fighter, nextReserve_++, slot));
        for (const Fighter& fighter : side.reserves)
            units.push_back(enlist(fighter, nextReserve_++, 0));
        return units;
    }

    Records& records() {
        auto& script = outcome_.script;
        return *std::array{&script.demos1, &script.demos2, &script.demos3}[wave_];
    }

    void playRound() {
        ++outcome_.rounds;
        Units order = own_.living();
        const Units enemies = enemy_.living();
        order.insert(order.end(), enemies.begin(), enemies.end());
        std::stable_sort(order.begin(), order.end(), [](const Unit* a, const Unit* b) {
            return a->fighter->stats.speed > b->fighter->stats.speed;
        });
        for (Unit* const unit : order) {
            const bool isOwn = std::count(enemies.begin(), enemies.end(), unit) == 0;
            const Units targets = (isOwn ? enemy_ : own_).living();
            if (!unit->isAlive() || targets.empty()) continue;
            const int64_t damage = strike(*unit, targets);
            if (isOwn) outcome_.damage += damage;
        }
    }

    const Skill* chooseSkill(const Fighter& fighter, const Units& enemies) {
        for (const Skill& skill : fighter.skills)
            if (canUse(skills_.getRecorder(skill.id), enemies) && dice_.chance(SkillChance))
                return &skill;
        return nullptr;
    }

    // A hero's picture is shown before the first use of its own skill. The game can do so only
    // during the first wave, and only for a skill that shows its name (`namevpk`).
    bool opensWithPicture(Unit& unit, const Skill* skill) const {
        if (wave_ > 0 || !skill || skill != unit.fighter->skills.data()) return false;
        const bool isHero = item::GetcheroconfigTableInstance().hasRecorder(unit.fighter->id);
        return isHero && !skills_.getRecorder(skill->id).namevpk.empty() &&
               !std::exchange(unit.hasShownPicture, true);
    }

    int64_t strike(Unit& attacker, const Units& enemies) {
        const Stats& stats = attacker.fighter->stats;
        const Skill* const skill = chooseSkill(*attacker.fighter, enemies);
        const item::cskillconfig& used = skills_.getRecorder(skill ? skill->id : plainBlow_);
        const double power = skill ? powerOf(stats, used, skill->level) : stats.attack;

        fight::BattleDemo& record = records().emplace_back();
        record.attacker = attacker.position;
        record.flag = opensWithPicture(attacker, skill) ? fight::BattleDemo::OpensWithPicture : 0;
        record.skillId = static_cast<int16_t>(used.id);
        record.round = outcome_.rounds;
        int64_t total = 0;
        for (Unit* const target : targetsOf(attacker, used.aimTypes, enemies)) {
            const bool runs =
                !skill && target->army < toWhole(target->fighter->stats.army) / RoutShare;
            if (runs) record.skillId = RoutSkill;
            const int damage = runs ? target->army : damageOf(power, *target, dice_);
            target->army -= damage;
            total += damage;
            record.targets.push_back({target->position, -damage,
                                      target->isAlive() ? uint8_t{} : fight::TargetDemo::Falls});
        }
        return total;
    }

    void addReplacement(fight::BattleDemo record) {
        record.round = outcome_.rounds;
        if (!record.targets.empty()) records().push_back(std::move(record));
    }

    void bringReserves(Team& team) { addReplacement(replaceFallen(team)); }

    // The last record of a wave brings in the next wave, whose fighters replace the fallen.
    void bringNextWave() {
        enemy_.waiting = laterWaves_[wave_];
        fight::BattleDemo record = replaceFallen(enemy_);
        for (const Unit* unit : enemy_.field)
            if (!unit->isAlive())
                record.targets.push_back({unit->position, fight::TargetDemo::NobodyStepsIn, 0});
        addReplacement(std::move(record));
        clearFallen(own_);
        clearFallen(enemy_);
        ++wave_;
    }

    void judge() {
        const auto losses = std::count_if(
            units_.begin(), units_.begin() + battle_.own.slots.size() + battle_.own.reserves.size(),
            [](const Unit& unit) { return !unit.isAlive(); });
        outcome_.won = enemy_.isBeaten();
        outcome_.stars = outcome_.won ? 3 - std::min<int>(losses, 2) : 0;

        auto& script = outcome_.script;
        script.battleNo = static_cast<int16_t>(battle_.number);
        script.battleName = battle_.name;
        script.skipSeconds = static_cast<uint8_t>(battle_.skipSeconds);
        script.battleKind = static_cast<uint8_t>(battle_.kind);
        script.result.stars = static_cast<uint8_t>(outcome_.stars);
        script.result.outcome =
            static_cast<int8_t>(outcome_.won ? outcome_.rounds : -outcome_.rounds);
    }

    const Battle& battle_;
    Dice& dice_;
    const item::cskillconfigTable& skills_ = item::GetcskillconfigTableInstance();
    const int plainBlow_ = task::GetcbasedatacfgTableInstance().getRecorder(1).putugongjiid;
    std::deque<Unit> units_;  // the units of the own side come first
    Team own_;
    Team enemy_;
    std::vector<Units> laterWaves_;
    size_t wave_ = 0;
    int nextReserve_ = FirstReserve;
    Outcome outcome_;
};

}  // namespace

Outcome runBattle(const Battle& battle, Dice& dice) {
    return Fight(battle, dice).run();
}

}  // namespace server
