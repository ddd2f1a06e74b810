// Checks, gives and takes what a role has, and tells the client at once. Taking something that the
// role lacks refuses the request before anything changes. A rule that takes two things therefore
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
// A balance stops at the highest number that its field can hold. Silver stops at the highest number
// of 32 bits, although its field has 64.
void give(Player& player, Currency currency, int64_t amount);
void take(Player& player, Currency currency, int64_t amount);

// What a player has spent so far, by currency. Read it with player.state<Spending>().
struct Spending {
    std::map<Currency, int64_t> total;
};

// --- Levels

void giveExperience(Player& player, int64_t amount);
void requireLevel(const Player& player, int level);
bool hasFeature(const Player& player, Feature feature);
void requireFeature(const Player& player, Feature feature);
void requireVip(const Player& player, int level);

// --- Items. A reference to an item is valid until its bag changes.

struct Lot {
    int id = 0;
    int count = 0;
};
using Gains = std::vector<item::ShowItemData>;

bool isHeroId(int id);
int bagOf(int itemId);  // one of item::BagTypes; 0 when no bag takes the item
std::wstring nameOf(int itemOrHeroId);
Item* findItem(Player& player, int bag, int key);  // null for none
Item& ownItem(Player& player, int bag, int key);   // refuses the request when there is none
bool isWorn(const Player& player, int itemKey);    // whether the troop wears it
int countItems(const Player& player, int itemId);  // without the items that the troop wears
void requireItems(const Player& player, int itemId, int count);
// Refuses the request when the role is nearly too large for SEnterWorld, with which it enters the
// world. Call this before you give anything that a player can request without limit.
void requireRoom(const Player& player);

// Gives an item or a hero. For a reward that depends on the camp, variantFor() chooses the item.
// Items fill existing stacks first. Returns what the role has got, with the key of the last stack
// or hero.
item::ShowItemData giveItem(Player& player, int id, int count = 1, int variant = 1);
void takeItems(Player& player, int itemId, int count);  // spares the items that the troop wears
void takeItem(Player& player, int bag, int key, int count = 1);  // refuses one that is worn

std::vector<Lot> packContents(int itemId);  // empty when the item is no pack
Gains openPacks(Player& player, int key, int count = 1);
void showGains(const Player& player, const Gains& gains);  // the client shows only the first

item::EquipItemData equipDataOf(const Item& equipment);
// `tips`: of a skill item, or of a hero's own skill
item::SkillItemData skillDataOf(const ZERU::Octets& tips);
ZERU::Octets tipsOf(const item::EquipItemData& data);
ZERU::Octets tipsOf(const item::SkillItemData& data);
// Sends the item, and the troop if the item is worn.
void refreshItem(Player& player, const Item& changed);

// --- Heroes and the troop

Hero* findHero(Player& player, int key);            // null for none
Hero& ownHero(Player& player, int key);             // refuses the request when there is none
bool isInTroop(const Player& player, int heroKey);  // vice heroes count too
Hero& giveHero(Player& player, int heroId);
// Refuses the whole request if a key is repeated or a hero is in the troop.
void takeHeroes(Player& player, const std::list<int32_t>& keys);
// Sends the hero, and the troop if the hero is in it.
void refreshHero(Player& player, const Hero& changed);
void refreshTroops(Player& player);  // sends the troop with its new battle values

// The ids of all heroes that a player has ever had. Read them with player.state<KnownHeroes>().
struct KnownHeroes {
    std::set<int> ids;
};

// --- Marks for news, and the server's time

void setNews(Player& player, int id, bool isNew = true);  // `id`: one of NewsIds
void sendNews(Player& player);
// Answers the client's request for the server's time.
void acknowledge(const Player& player);

}  // namespace server
