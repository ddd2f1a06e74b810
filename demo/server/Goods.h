// What every rule does with a role: it checks, gives and takes, and the client hears of it at once.
// What cannot be taken refuses the request before anything changes. A rule that takes two things
// requires the second before it takes the first.
#pragma once

#include <vector>

#include "config/Numbers.h"
#include "demo/server/Tables.h"
#include "demo/server/World.h"
#include "protocols/Item.h"
#include "protocols/Role.h"

namespace server {

// --- Money and strength. A negative amount is refused.

enum class Currency { Silver, Gold, Stamina, Vigour, Souls, LadderScore };

int64_t balance(const Player& player, Currency currency);
void requireAmount(const Player& player, Currency currency, int64_t amount);
void give(Player& player, Currency currency, int64_t amount);  // up to what its message holds
void take(Player& player, Currency currency, int64_t amount);

// All that was ever taken of each: player.state<Spending>().
struct Spending {
    std::map<Currency, int64_t> total;
};

// --- Levels

void giveExperience(Player& player, int64_t amount);
void requireLevel(const Player& player, int level);
bool hasFeature(const Player& player, Feature feature);
void requireFeature(const Player& player, Feature feature);
void requireVip(const Player& player, int level);

// --- Items. A reference to one is good until its bag changes.

struct Lot {
    int id = 0;
    int count = 0;
};
using Gains = std::vector<item::ShowItemData>;

bool isHeroId(int id);
int bagOf(int itemId);  // one of item::BagTypes, or 0
std::wstring nameOf(int itemOrHeroId);
Item* findItem(Player& player, int bag, int key);  // null for none
Item& ownItem(Player& player, int bag, int key);   // or refuses
bool isWorn(const Player& player, int itemKey);    // equipment or a skill, in the troop
int countItems(const Player& player, int itemId);  // that nobody wears
void requireItems(const Player& player, int itemId, int count);
// For what a player can ask for again and again: a role that outgrows SEnterWorld cannot enter the
// world any more.
void requireRoom(const Player& player);

// Any reward of the tables: an item, which fills its stacks first, a hero, or what stands for a
// camp's variant (see variantFor). Answers what it has become, with the key of the last one.
item::ShowItemData giveItem(Player& player, int id, int count = 1, int variant = 1);
void takeItems(Player& player, int itemId, int count);           // of those that nobody wears
void takeItem(Player& player, int bag, int key, int count = 1);  // refuses one that is worn

std::vector<Lot> packContents(int itemId);  // nothing when it is no pack
Gains openPacks(Player& player, int key, int count = 1);
void showGains(const Player& player, const Gains& gains);  // in the reward display

item::EquipItemData equipDataOf(const Item& equipment);
item::SkillItemData skillDataOf(const ZERU::Octets& tips);  // of an item, or a hero's own
ZERU::Octets tipsOf(const item::EquipItemData& data);
ZERU::Octets tipsOf(const item::SkillItemData& data);
void refreshItem(Player& player, const Item& changed);  // and the troop, if it is worn

// --- Heroes and the troop

Hero* findHero(Player& player, int key);            // null for none
Hero& ownHero(Player& player, int key);             // or refuses
bool isInTroop(const Player& player, int heroKey);  // also as a vice hero
Hero& giveHero(Player& player, int heroId);
// Refuses a key that is there twice, and a hero of the troop.
void takeHeroes(Player& player, const std::list<int32_t>& keys);
void refreshHero(Player& player, const Hero& changed);  // and the troop, if it is in there
void refreshTroops(Player& player);                     // with new battle values

// Every hero that was ever given: player.state<KnownHeroes>().
struct KnownHeroes {
    std::set<int> ids;
};

// --- Marks for what is new, and an answer without news

void setNews(Player& player, int id, bool isNew = true);  // one of NewsIds
void sendNews(Player& player);
// Ends the wait of a request that takes any reply.
void acknowledge(const Player& player);

}  // namespace server
