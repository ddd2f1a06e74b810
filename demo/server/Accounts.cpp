/*
 * Creates the roles in the server's world and gives them their first goods. Newcomers, prepared
 * roles and rivals all go through create(), which returns null when add() is refused. add() checks
 * its input, puts the player into the world and sets the role's values; then addGoods() fills the
 * troop and the bags, and the rules for a created role run last. This order matters, because the
 * goods depend on the role's camp and level.
 */
#include "demo/server/Accounts.h"

#include <algorithm>

#include "config/attr.h"
#include "config/Camps.h"
#include "config/game.h"
#include "config/item.h"
#include "demo/server/Goods.h"

namespace server {
namespace {

using item::BagTypes;

// The values a role begins with. Level and VIP level are also ids in tables, from which add()
// takes further values. Silver, gold and souls become the role's money, yuanbao and soul.
struct Start {
    int level;
    int vipLevel;
    int silver;
    int gold;
    int souls;
};
constexpr Start NewcomerStart{1, 1, 2000, 100, 0};
constexpr Start VeteranStart{30, 3, 2'500'000, 20'000, 5000};
constexpr Start MasterStart{60, 12, 90'000'000, 900'000, 90'000};

// An account can have several rows: captain gets three roles. Kind and start are independent, so
// the role of novice gets a full troop and spares like a veteran, but at level 1.
constexpr struct {
    const char* account;
    const wchar_t* name;
    int heroId;
    Player::Kind kind;
    Start start;
} PreparedRoles[] = {
    {"veteran", L"Old Tam", 9106, Player::Veteran, VeteranStart},
    {"captain", L"Ada", 9106, Player::Veteran, VeteranStart},
    {"captain", L"Bea", 9306, Player::Veteran, VeteranStart},
    {"captain", L"Cleo", 9506, Player::Veteran, VeteranStart},
    {"novice", L"Rash Wat", 9106, Player::Veteran, NewcomerStart},
    {"master", L"The Warden", 9106, Player::Master, MasterStart},
};

// The names have to differ, since add() refuses a name that is taken. With 48 names, each of the
// six camps gets eight rivals, one for each of its heroes.
constexpr const wchar_t* RivalNames[] = {
    L"Alder", L"Birgit",  L"Cask",   L"Dunya",  L"Eskil", L"Fern",  L"Gorse",  L"Hedda",
    L"Ivo",   L"Juniper", L"Knut",   L"Linnet", L"Marl",  L"Nessa", L"Osk",    L"Perrin",
    L"Quill", L"Rowan",   L"Sedge",  L"Tilda",  L"Ulf",   L"Vesna", L"Wick",   L"Yarrow",
    L"Zoran", L"Ansa",    L"Brock",  L"Cinder", L"Dagny", L"Ember", L"Flint",  L"Greta",
    L"Holt",  L"Ilka",    L"Jory",   L"Kirsa",  L"Lorne", L"Mabry", L"Norrin", L"Orla",
    L"Pike",  L"Runa",    L"Sorrel", L"Thorn",  L"Una",   L"Varek", L"Willa",  L"Yorick"};
constexpr int HighestRivalLevel = 70;

constexpr int64_t FirstRoleId = 100'001;
constexpr int HeroesOfCamp = 8;
constexpr int FirstBundle = 3801;
constexpr size_t MastersHeroes = 300;
constexpr size_t MastersStacks = 500;
// The most items that addHoard() gives. Without this limit, its loop would never end if all of them
// joined existing stacks.
constexpr size_t MostGifts = 100 * MastersStacks;

// The hundreds digit of a hero's id is its camp.
int heroOf(int camp, int place) {
    // The place counts from 0 and wraps around: camp 1 and place 5 give 9106, and place 8 gives
    // 9101 again.
    return 9000 + 100 * camp + place % HeroesOfCamp + 1;
}

int equipmentOf(int camp, int make, int slot) {
    // Make runs from 0 to 2 and slot from 1 to 3: camp 1, make 2 and slot 3 give 4109.
    return 4000 + 100 * camp + 3 * make + slot;
}

int bookOf(int camp, int place) {
    constexpr int Books = 6;
    // Camp 1 has the books 5121 to 5126. Place 7 wraps around to 5122.
    return 5021 + 100 * camp + place % Books;
}

void join(Player& player, int heroId) {
    Troop place;
    place.heroKey = giveHero(player, heroId).heroKey;
    // The first hero to join is the captain, so this has to be tested before the hero is added to
    // the troop.
    place.isCaptain = player.role.troops.empty();
    player.role.troops.push_back(place);
}

// --- The goods of new roles

int16_t giveEquipment(Player& player, int id) {
    const int key = giveItem(player, id).itemKey;
    // Half the role's level, but at least 1: a role of level 30 gets equipment of level 15, and
    // one of level 1 gets level 1.
    const auto level = static_cast<int16_t>(std::max(player.role.level / 2, 1));
    ownItem(player, BagTypes::Equipment, key).tips = tipsOf(item::EquipItemData{level, 0, 0});
    return static_cast<int16_t>(key);
}

// Fills the troop with as many heroes as the level allows, and gives each hero equipment and a
// skill book.
void fillTroop(Player& player, int firstHero) {
    RoleDetail& role = player.role;
    const int places = attr::GetclevelconfigTableInstance().getRecorder(role.level).canzhan;
    // Starts at 1 because the first hero has joined already. The remainder minus 1 is that hero's
    // place in the camp: after 9106 come 9107 and 9108, then 9101.
    for (int place = 1; place < places; ++place)
        join(player, heroOf(role.camp, firstHero % 100 - 1 + place));
    // Level 1 gives make 0, level 30 make 1, and levels from 50 on make 2.
    const int make = std::min(role.level / 25, 2);
    // Runs after all heroes have joined, so the first one gets equipment too.
    for (Troop& place : role.troops) {
        place.weaponKey = giveEquipment(player, equipmentOf(role.camp, make, 1));
        place.armourKey = giveEquipment(player, equipmentOf(role.camp, make, 2));
        place.horseKey = giveEquipment(player, equipmentOf(role.camp, make, 3));
        place.skillKeys = {giveItem(player, bookOf(role.camp, place.heroKey)).itemKey};
    }
}

// Adds every hero of the role's camp, two heroes of each other camp, and the items that belong to
// the role's camp or to none.
void addSpares(Player& player) {
    const int own = player.role.camp;
    for (int camp = 1; camp <= camps::Count; ++camp)
        for (int place = 0; place < (camp == own ? HeroesOfCamp : 2); ++place)
            giveHero(player, heroOf(camp, place));

    // How many of an item to give, by the bag it belongs in. Items of other bags are left out.
    const std::map<int, int> counts = {{BagTypes::Items, 50},
                                       {BagTypes::Skills, 1},
                                       {BagTypes::Equipment, 2},
                                       {BagTypes::Souls, 100},
                                       {BagTypes::Fragments, 7}};
    const auto& items = item::GetcitemattrTableInstance();
    for (const int id : idsOf(items)) {
        const int camp = items.getRecorder(id).camp;
        const auto count = counts.find(bagOf(id));
        // A camp number above 6 means that the item belongs to no camp.
        if (count != counts.end() && (camp == own || camp > camps::Count))
            giveItem(player, id, count->second);
    }
}

size_t countStacks(const RoleDetail& role) {
    size_t stacks = 0;
    for (const auto& [type, bag] : role.bags) stacks += bag.items.size();
    return stacks;
}

void addHoard(Player& player) {
    const std::vector<int> heroes = choiceOf(item::GetcheroconfigTableInstance());
    // Goes through the list of heroes repeatedly until the role has enough, so the same hero can
    // be given several times.
    for (size_t i = 0; player.role.heroes.size() < MastersHeroes; ++i)
        giveHero(player, heroes[i % heroes.size()]);

    const auto& items = item::GetcitemattrTableInstance();
    const std::vector<int> ids = choiceOf(items);
    for (size_t i = 0; i < MostGifts && countStacks(player.role) < MastersStacks; ++i) {
        const int id = ids[i % ids.size()];
        // Leaves out items that belong to no camp. They still use up one of the 50,000 passes.
        if (camps::IsCamp(items.getRecorder(id).camp)) giveItem(player, id);
    }
}

void addGoods(Player& player, int firstHero) {
    // The index operator creates the bags, so the role has all five even if nothing is put into
    // them.
    for (const int bag : {BagTypes::Items, BagTypes::Skills, BagTypes::Equipment, BagTypes::Souls,
                          BagTypes::Fragments})
        player.role.bags[bag];
    // Comes before fillTroop(), which expects the first hero in the troop and adds the others
    // after it.
    join(player, firstHero);
    const bool isPrepared = player.kind == Player::Veteran || player.kind == Player::Master;
    // The steps are wrapped one by one, so a refusal in one does not prevent the next. Rivals get
    // a full troop here, but neither spares nor a hoard.
    unlessRefused([&] {
        if (player.kind == Player::Newcomer)
            giveItem(player, FirstBundle);
        else
            fillTroop(player, firstHero);
    });
    if (isPrepared) unlessRefused([&] { addSpares(player); });
    if (player.kind == Player::Master) unlessRefused([&] { addHoard(player); });
    // Comes last, when the troop and its equipment are complete.
    refreshTroops(player);
}

Player& add(World& world, const std::string& account, const std::wstring& name, int heroId,
            Player::Kind kind, const Start& start) {
    // The name, hero and level are checked before the player is added, so a refusal here leaves
    // nothing behind in the world.
    require(world.isFreeName(name));
    const auto& hero = recordOf(item::GetcheroconfigTableInstance(), heroId);
    const auto& level = recordOf(attr::GetclevelconfigTableInstance(), start.level);
    // Counts the players before the new one is added: the first gets 100001, the next 100002. The
    // ids stay unique as long as no player is removed.
    const int64_t id = FirstRoleId + static_cast<int64_t>(world.players().size());

    // Pointers to players are handed out by rolesOf() and createRole(), so the container must not
    // move its elements when it grows.
    Player& player = world.players().emplace_back(world, account, kind);
    RoleDetail& role = player.role;
    role.roleId = id;
    role.roleName = name;
    role.shieldState = kind == Player::Master ? ShieldStates::GameMaster : 0;
    role.camp = hero.dravel;
    role.level = static_cast<int16_t>(start.level);
    role.vipLevel = static_cast<int8_t>(start.vipLevel);
    // Matches the sum of charges to the VIP level the role starts with.
    role.chargeSum = game::GetcvipconfigTableInstance().getRecorder(start.vipLevel).rmb;
    role.tili = level.tili;
    role.huoli = static_cast<int8_t>(level.huoli);
    role.money = start.silver;
    role.yuanbao = start.gold;
    role.soul = start.souls;
    addGoods(player, heroId);
    run(world.rules.created, player);
    return player;
}

// The pointer is set only when add() returns, so it stays null after a refusal.
Player* create(World& world, const std::string& account, const std::wstring& name, int heroId,
               Player::Kind kind, const Start& start) {
    Player* player = nullptr;
    unlessRefused([&] { player = &add(world, account, name, heroId, kind, start); });
    return player;
}

}  // namespace

// Creates the prepared roles when an account without roles is first asked for; later calls find
// them in the world. An account that already has a role gets no prepared ones. Rivals are left out
// by their kind, since an empty account name would match them.
std::vector<Player*> rolesOf(World& world, const std::string& account) {
    std::vector<Player*> roles;
    for (Player& player : world.players())
        if (player.kind != Player::Rival && player.account == account) roles.push_back(&player);
    if (!roles.empty()) return roles;

    for (const auto& role : PreparedRoles) {
        if (role.account != account) continue;
        Player* const player =
            create(world, account, role.name, role.heroId, role.kind, role.start);
        // A role can be refused, for example when its name is taken. The others are still
        // returned.
        if (player) roles.push_back(player);
    }
    return roles;
}

Player* createRole(World& world, const std::string& account, const std::wstring& name, int heroId) {
    return create(world, account, name, heroId, Player::Newcomer, NewcomerStart);
}

void createRivals(World& world) {
    constexpr int Rivals = std::size(RivalNames);
    for (int i = 0; i < Rivals; ++i) {
        // Spreads the levels evenly from 1 to 70: rival 0 has level 1, rival 10 has 1 + 690 / 47 =
        // 15, and rival 47 has 70.
        const int level = 1 + i * (HighestRivalLevel - 1) / (Rivals - 1);
        // Goes through the camps in turn and moves on to the next hero after six rivals: rival 10
        // gets camp 5 and place 1, which is hero 9502. VIP levels repeat from 1 to 5.
        create(world, "", RivalNames[i], heroOf(i % camps::Count + 1, i / camps::Count),
               Player::Rival, {level, 1 + i % 5, 0, 0, 0});
    }
}

}  // namespace server
