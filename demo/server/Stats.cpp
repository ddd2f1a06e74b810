/*
 * Builds battle stats in layers. A hero's own stats come from base values, growth by level and
 * evolution; a place adds its equipment and vice heroes to them, and then raises the sum by the
 * percentages from bonusOf(). Stats::add() leaves fractions alone and each() removes them at the
 * end of a layer, so moving a rounding or changing the order of the layers changes the results.
 */
#include "demo/server/Stats.h"

#include <algorithm>
#include <cmath>

#include "config/attr.h"
#include "config/item.h"
#include "config/task.h"
#include "demo/server/Bonds.h"
#include "demo/server/Goods.h"
#include "util/WholeNumber.h"

namespace server {
namespace {

constexpr int PartsOfVice = 5;  // a vice hero adds a fifth of its stats

template <class Record> Stats baseOf(const Record& record) {
    return {double(record.army), double(record.atta), double(record.denf), double(record.wise),
            double(record.speed)};
}

template <class Record> Stats growthOf(const Record& record) {
    return {record.armygrow, record.attagrow, record.denfgrow, record.wisegrow, record.speedgrow};
}

// Makes each stat a whole number, since the game shows and adds whole numbers.
Stats each(const Stats& stats, double (*toWhole)(double)) {
    return {toWhole(stats.army), toWhole(stats.attack), toWhole(stats.defence),
            toWhole(stats.wisdom), toWhole(stats.speed)};
}

// A recasting adds more for every ten levels of the equipment, but always the same amount of speed.
Stats statsOf(const Player& player, const Item& equipment) {
    const auto& record = item::GetcequipconfigTableInstance().getRecorder(equipment.itemId);
    const int camp = item::GetcitemattrTableInstance().getRecorder(equipment.itemId).camp;
    const item::EquipItemData data = equipDataOf(equipment);
    // Whole tens count: at level 25, each recasting adds twice the table's attack value, and below
    // level 10 it adds nothing but speed.
    const int tens = data.level / 10;
    Stats own = baseOf(record);
    own.add(growthOf(record), data.level - 1);
    own.add({record.armyremakegrow * tens, record.attaremakegrow * tens,
             record.denfremakegrow * tens, record.wiseremakegrow * tens, record.speedremakegrow},
            data.refine);
    Stats stats;
    stats.add(own, shareFor(player.role.camp, camp));
    return each(stats, std::round);
}

// Returns what the hero has gained by the steps towards its next evolution. From the second
// evolution on, there are several steps. Each step but the last adds the same whole number to a
// stat, together at most half of the evolution's gain. The last step adds the rest.
Stats partOfEvolution(const Hero& hero, const Stats& whole, double share) {
    // With one step there are no early ones, and the division below would be by zero. With
    // evolution 2, a gain of 100 and a full share, there are 3 early steps of trunc(100 / 2 / 3) =
    // 16 each, so a progress of 3 gives 48. The whole 100 comes through `evolution` in statsOf().
    const int earlySteps = evolutionSteps(hero) - 1;
    if (earlySteps == 0) return {};
    const auto part = [&](double gain) {
        return hero.evoProgress * std::trunc(std::round(gain * share) / 2 / earlySteps);
    };
    return {part(whole.army), part(whole.attack), part(whole.defence), part(whole.wisdom),
            part(whole.speed)};
}

}  // namespace

// The weights are in tenths: a weight of 15 counts a stat one and a half times.
int Stats::score() const {
    const auto& tenths = task::GetcbasedatacfgTableInstance().getRecorder(1);
    return toWhole<int>((army * tenths.xueliangxishu + attack * tenths.gongjixishu +
                         defence * tenths.fangyuxishu + wisdom * tenths.zhilixishu +
                         speed * tenths.suduxishu) /
                        10);
}

void Stats::add(const Stats& other, double times) {
    army += other.army * times;
    attack += other.attack * times;
    defence += other.defence * times;
    wisdom += other.wisdom * times;
    speed += other.speed * times;
}

// Pays for extra levels from the hero's extExp, starting at record 1 whatever the role's level is.
// With 250 points and costs of 100, 120 and 150, two levels are paid and 30 points remain, so a
// role of level 20 has a hero of level 22. The end of the table ends the loop too.
int levelOf(const Player& player, const Hero& hero) {
    int extra = 0;
    for (int exp = hero.extExp;; ++extra) {
        const auto* const next = findRecord(attr::GetclevelconfigTableInstance(), extra + 1);
        if (!next || exp < next->herolevelexp) return player.role.level + extra;
        exp -= next->herolevelexp;
    }
}

// A base colour of 3 becomes 4 at the first evolution and 5 at the fourth.
int colorOf(const Hero& hero) {
    constexpr int Highest = 7;
    return std::min(hero.baseColor + (hero.evolution > 0) + (hero.evolution > 3), Highest);
}

// Gives 1, 2 and 4 steps for evolutions 0, 1 and 2, and 8 from 3 on.
int evolutionSteps(const Hero& hero) {
    return 1 << std::min<int>(hero.evolution, 3);
}

Stats statsOf(const Player& player, const Hero& hero) {
    const auto& record = item::GetcheroconfigTableInstance().getRecorder(hero.heroId);
    Stats own = baseOf(record);
    own.add(growthOf(record), levelOf(player, hero) - 1);
    const Stats evolution{record.evoarmygrow, record.evoattagrow, record.evodenfgrow,
                          record.evowisegrow, record.evospeedgrow};
    own.add(evolution, hero.evolution);
    // The xiulian values count in full, since the camp's share is applied to `own` alone.
    Stats stats{double(hero.xiulianArmy), double(hero.xiulianAttack), double(hero.xiulianDefend),
                double(hero.xiulianWisdom), 0};
    const double share = shareFor(player.role.camp, record.dravel);
    stats.add(own, share);
    stats.add(partOfEvolution(hero, evolution, share));
    return each(stats, std::round);
}

Stats statsOf(Player& player, const Troop& place) {
    const Hero* const hero = findHero(player, place.heroKey);
    if (!hero) return {};
    Stats stats = statsOf(player, *hero);
    for (const int key : {place.weaponKey, place.armourKey, place.horseKey})
        if (const Item* equipment = findItem(player, item::BagTypes::Equipment, key))
            stats.add(statsOf(player, *equipment));
    // Each vice hero is cut to whole numbers before it is added: attacks of 104 and 103 give 20 +
    // 20 = 40, while a fifth of their sum would give 41.
    for (const int key : place.viceHeroKeys)
        if (const Hero* vice = findHero(player, key))
            stats.add(each(statsOf(player, *vice),
                           [](double stat) { return std::trunc(stat / PartsOfVice); }));
    // The percentages apply to the sum of all layers, except for speed. An attack of 1015 raised
    // by 10 percent is 1116.5 and becomes 1116.
    const Stats percents = bonusOf(player, *hero, place);
    const auto raised = [](double stat, double percent) { return stat * (percent / 100 + 1); };
    return each({raised(stats.army, percents.army), raised(stats.attack, percents.attack),
                 raised(stats.defence, percents.defence), raised(stats.wisdom, percents.wisdom),
                 stats.speed},
                std::trunc);
}

// Adds the values kept in the places without computing them anew, so the sum is as recent as they
// are.
int powerOf(const Player& player) {
    int power = 0;
    for (const Troop& place : player.role.troops) power += place.battleValue;
    return power;
}

}  // namespace server
