/*
 * Keeps the roles of all accounts in memory and equips new ones so that much of the game can be
 * tried at once. of() returns an account's list and fills it for two demo accounts on first use.
 * create() checks the name and hero, takes the camp from the hero, and then has the helpers above
 * it add items, heroes, a line-up and stages to suit that camp.
 */
#include "demo/server/Roles.h"

#include <ctime>

#include "config/attr.h"
#include "config/item.h"
#include "protocols/Item.h"

using namespace dravel::gsp;

namespace {

constexpr int Level = 30;  // where most of the game is open
// Items with this camp number go to roles of every camp.
constexpr int NoCamp = 7;
constexpr size_t PlacesInLineUp = 5;
constexpr int WonStages = 3;

template <class Record> std::vector<int> idsOf(const XMLCONFIG::CTable<Record>& table) {
    std::vector<int> ids;
    table.getAllID(ids);
    return ids;
}

// The thousands digit chooses the bag, except for fragments, which are sorted out first: 4050 is
// equipment, but 4051 is a fragment, as is everything from 7000 up. An id below 3000 has no row,
// so at() throws.
int bagOf(int itemId) {
    const bool isFragment =
        itemId >= 7000 || (itemId >= 4000 && itemId < 6000 && itemId % 100 > 50);
    if (isFragment) return item::BagTypes::Fragments;
    static const std::map<int, int> bags = {{3, item::BagTypes::Items},
                                            {4, item::BagTypes::Equipment},
                                            {5, item::BagTypes::Skills},
                                            {6, item::BagTypes::Souls}};
    return bags.at(itemId / 1000);
}

template <class Data> ZERU::Octets packed(const Data& data) {
    ZERU::Marshal::OctetsStream stream;
    stream.writeFields(data);
    return stream;
}

// One of everything that the camp can use.
void addItems(RoleDetail& role) {
    // Keys run on across the bags, so no two items of the new role share one.
    int key = 0;
    for (const int id : idsOf(item::GetcitemattrTableInstance())) {
        const auto& record = item::GetcitemattrTableInstance().getRecorder(id);
        if (record.camp != role.camp && record.camp != NoCamp) continue;
        Item made;
        made.itemId = int16_t(id);
        made.itemKey = ++key;
        const int bag = bagOf(id);
        // Equipment and skills carry data of their own in tips, so each entry is a single piece;
        // other items come as a stack of ten.
        made.itemNum = bag == item::BagTypes::Equipment || bag == item::BagTypes::Skills ? 1 : 10;
        if (bag == item::BagTypes::Equipment) made.tips = packed(item::EquipItemData{1, 0, 0});
        if (bag == item::BagTypes::Skills) made.tips = packed(item::SkillItemData{1, 0, 0});
        role.bags[bag].items.push_back(made);
    }
}

// All heroes of the camp; the first of them lead.
void addHeroes(RoleDetail& role, int firstHero) {
    const auto add = [&role](int id) {
        const auto& record = item::GetcheroconfigTableInstance().getRecorder(id);
        Hero hero;
        hero.heroKey = int16_t(role.heroes.size() + 1);
        hero.heroId = int16_t(id);
        hero.baseColor = record.color;
        hero.skillTips = packed(item::SkillItemData{1, 0, 0});
        role.heroes.push_back(hero);
    };
    // The chosen hero goes first and so gets key 1 and becomes captain below. The loop skips it to
    // avoid a second copy.
    add(firstHero);
    // Heroes belong together when their ids agree up to the last two digits: 9106 brings in the
    // others from 9100 to 9199.
    for (const int id : idsOf(item::GetcheroconfigTableInstance()))
        if (id != firstHero && id / 100 == firstHero / 100) add(id);
    for (const Hero& hero : role.heroes) {
        if (role.troops.size() == PlacesInLineUp) break;
        Troop troop;
        troop.heroKey = hero.heroKey;
        troop.isCaptain = role.troops.empty();
        role.troops.push_back(troop);
    }
}

// Gives the won stages with all their battles, then one more with only its first battle, not yet
// won. For camp 2 these are 201 to 203 and 204; the battles of 201 are 2011 to 2019. The battle
// number is the last digit, so a tenth battle would carry into the numbers of the next stage.
std::list<stage::StageInfo> makeStages(int camp) {
    constexpr int battles = 9;
    std::list<stage::StageInfo> stages;
    for (int number = 1; number <= WonStages + 1; ++number) {
        stage::StageInfo stage;
        stage.stageId = camp * 100 + number;
        const bool isWon = number <= WonStages;
        for (int battle = 1; battle <= (isWon ? battles : 1); ++battle)
            stage.battles.push_back(
                {int16_t(stage.stageId * 10 + battle), uint8_t(isWon ? 3 : 0), 0});
        stages.push_back(stage);
    }
    return stages;
}

}  // namespace

std::list<Role>& Roles::of(const std::string& account) {
    // This must be asked before the next line, since operator[] creates the missing entry.
    // create() appends to the same list, so the reference already shows the new roles.
    const bool isNew = accounts_.count(account) == 0;
    std::list<Role>& roles = accounts_[account];
    if (isNew && account == "veteran") create(account, L"Old Tam", 9106);
    if (isNew && account == "captain") {
        create(account, L"Ada", 9106);
        create(account, L"Bea", 9306);
        create(account, L"Cleo", 9506);
    }
    return roles;
}

// Compares with the roles of all accounts, since names are unique across the server. The match is
// exact, so case matters. An empty name is never free.
bool Roles::isFree(const std::wstring& name) const {
    for (const auto& [account, roles] : accounts_)
        for (const Role& role : roles)
            if (role.detail.roleName == name) return false;
    return !name.empty();
}

Role* Roles::create(const std::string& account, const std::wstring& name, int heroId) {
    const auto& hero = item::GetcheroconfigTableInstance().getRecorder(heroId);
    // The record of an unknown hero has the id -1. Checking before anything is changed means that
    // a failed call uses up no role id.
    if (!isFree(name) || hero.id == -1) return nullptr;
    const auto& level = attr::GetclevelconfigTableInstance().getRecorder(Level);
    Role role;
    RoleDetail& detail = role.detail;
    detail.roleId = ++lastId_;
    detail.roleName = name;
    detail.level = Level;
    detail.vipLevel = 3;
    detail.tili = level.tili;
    detail.huoli = int8_t(level.huoli);
    detail.money = 250000;
    detail.yuanbao = 5000;
    detail.soul = 1000;
    detail.serverTime = int64_t(std::time(nullptr)) * 1000;
    // addItems() and makeStages() read the camp, so it has to be set before they run.
    detail.camp = hero.dravel;
    addItems(detail);
    addHeroes(detail, heroId);
    role.stages = makeStages(detail.camp);
    // The list owns the role; the caller gets a pointer to the stored element, not to the local
    // one that was moved from.
    return &accounts_[account].emplace_back(std::move(role));
}
