/*
 * Builds battle scripts from a seeded generator, for tests that feed a battle odd input. Make
 * draws the header, the fighters, three waves of records and the result in a fixed order from one
 * generator, so a seed repeats the same scripts as long as no draw is added or moved.
 */
#pragma once

#include <climits>
#include <random>

#include "game/role/battle/CBattleManager.h"

// Makes random battles that no server would send. Most positions are from a small range, so that
// the fighters meet; now and then one is any number.
class RandomScript {
public:
    explicit RandomScript(unsigned seed, int firstSkill = 0)
        : m_dice(seed), m_firstSkill(firstSkill) {}

    CBattleManager::Script Make() {
        CBattleManager::Script script;
        script.skipSeconds = 255;
        script.battleKind = uint8_t(Below(4));
        // The keys run down from at most 19 to 1, so 0 is not used.
        for (int key = Below(20); key > 0; --key) {
            const int who[] = {9101, 11011, 11014, Any()};
            script.fighters[key] = {Place(), Any(), Any(), who[Below(4)], uint8_t(Any())};
        }
        for (auto* wave : {&script.demos1, &script.demos2, &script.demos3})
            for (int count = Below(8); count > 0; --count) wave->push_back(Record());
        const int item[] = {0, 3001, 4151, 6101, Any()};
        script.result.outcome = int8_t(Below(256));
        script.result.stars = uint8_t(Any());
        script.result.money = Any();
        script.result.itemId = int16_t(item[Below(5)]);
        script.result.itemKey = Any();
        script.result.itemNum = Any();
        return script;
    }

    // The limit must be above 0, as it is a divisor.
    int Below(int limit) { return int(m_dice() % unsigned(limit)); }
    int Any() {
        const int values[] = {0, -1, INT_MIN, INT_MAX, Below(2000) - 1000};
        return values[Below(5)];
    }

private:
    // One place in eight is drawn from 0 to 255, the others from 0 to 15.
    uint8_t Place() { return uint8_t(Below(Below(8) ? 16 : 256)); }

    dravel::gsp::fight::BattleDemo Record() {
        // A quarter of the records have attacker 0 and carry places where the others carry
        // numbers.
        const bool replaces = Below(4) == 0;
        dravel::gsp::fight::BattleDemo record{
            replaces ? uint8_t{} : Place(), Below(2), int16_t(m_firstSkill + Below(70)), Any(), {}};
        for (int count = Below(7); count > 0; --count)
            record.targets.push_back({Place(), replaces ? Place() : Any(), uint8_t(Below(3))});
        return record;
    }

    std::mt19937 m_dice;
    int m_firstSkill;
};
