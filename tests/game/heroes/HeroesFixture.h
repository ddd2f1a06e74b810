#pragma once

#include "game/home/shared/Screens.h"
#include "tests/game/ScreenTest.h"
#include "util/StringCover.h"

// The role of "veteran", which belongs to camp 1. Its only heroes are the five of its troop:
// Tamsel, Pell, Dorrin, Brannoc and Sefa, with the keys 1 to 5.
class HeroesFixture : public ScreenTest {
protected:
    enum : int {
        Brannoc = 9101,  // the hero's colour: orange
        Sefa = 9102,     // orange, and the same hero as OtherSefa
        Oddry = 9103,    // purple, like the next three
        Kelda = 9104,
        Rusk = 9105,
        Tamsel = 9106,
        Iskar = 9301,  // blue
        OtherSefa = 9403,
        GreenHero = 9501,
        WhiteHero = 9601,
        OtherWhiteHero = 9602,
    };
    static constexpr int TamselInTroop = 1;
    static constexpr int SefaInTroop = 5;
    using Keys = std::list<int32_t>;
    using Texts = std::vector<std::string>;

    HeroesFixture() {
        server::Player& role = RoleOf("veteran");
        role.role.heroes.resize(role.role.troops.size());
        Enter("veteran");
    }

    int Give(int heroId, int evolution = 0) {
        dravel::gsp::Hero& hero = server::giveHero(Role(), heroId);
        hero.evolution = static_cast<int8_t>(evolution);
        server::refreshHero(Role(), hero);
        Frames();
        return hero.heroKey;
    }
    void TakeAway(int key) {
        server::takeHeroes(Role(), {key});
        Frames(2);
    }
    static const CHero* HeroOf(int key) { return MainRole().GetHeroColumn().GetHeroByKey(key); }
    static std::string NameOf(int key) { return ws2s(HeroOf(key)->m_strName); }

    // The texts of this window in the rows of a list, from the top. Waits 20 frames first, since
    // lists may add their rows one by one.
    Texts Column(const std::string& window) {
        Frames(20);
        Texts texts;
        while (IsShown(std::to_string(texts.size()) + window))
            texts.push_back(TextOf(std::to_string(texts.size()) + window));
        return texts;
    }
};
