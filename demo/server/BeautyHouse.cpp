// The Lantern House: evenings with the companions who have joined the role, and their costumes.
#include "demo/server/BeautyHouse.h"

#include <algorithm>

#include "config/task.h"
#include "demo/server/Goods.h"
#include "protocols/Heroes.h"
#include "util/TimeText.h"

namespace server {
namespace {

// The shortest time between two visits, measured from the last one, whichever companion it was
// with.
constexpr int64_t Pause = 5 * World::Minute;
// A companion's favour fills a bar. When it is full, the next bar is longer by BarStep, up to
// LongestBar.
constexpr int BarStep = 30, LongestBar = 120;
// The favour gained by one visit. It doubles on the companion's day of the week.
constexpr int LeastFavour = 6, MostFavour = 14;
constexpr int Invitation = 3263;  // an item that opens the house, since no button does
constexpr int NobodyToVisit = 629;
constexpr int SilkForFullBar = 5;
constexpr int GoldForSharing = 20;  // given once for each costume

// What the house remembers for one role. The entries of beauties and skins arise on first use,
// through wonBeauties and skinsOf, so a missing entry does not mean that the companion has not
// joined.
struct HouseState {
    std::map<int, hero::BeautyState> beauties;
    std::map<int32_t, hero::BeautySkinInfo> skins;
    std::set<int> sharedSkins;
    hero::SSendBeautyStatus status;
};

const task::cmeirenconfig& beautyRecord(int id) {
    return recordOf(task::GetcmeirenconfigTableInstance(), id);
}

// Returns the companions who have joined the role: those whose record names a hero that the role
// has ever got.
std::map<int, hero::BeautyState>& wonBeauties(Player& player) {
    auto& beauties = player.state<HouseState>().beauties;
    const std::set<int>& known = player.state<KnownHeroes>().ids;
    // The map is brought up to date on each call. emplace leaves an existing entry as it is, so
    // favour already gained survives; a new companion begins with 10 of 30.
    for (const int id : idsOf(task::GetcmeirenconfigTableInstance()))
        if (known.count(beautyRecord(id).heroid) || known.count(beautyRecord(id).heroid1))
            beauties.emplace(id, hero::BeautyState{static_cast<uint8_t>(id), BarStep / 3, BarStep});
    return beauties;
}

void enterHouse(Player& player, const hero::CEnterBeautyHouse&) {
    hero::SEnterBeautyHouse reply;
    for (const auto& [id, beauty] : wonBeauties(player)) reply.beauties.push_back(beauty);
    player.send(reply);
}

// Returns the new favour. When that fills the bar, returns the length of the next bar, negated.
int8_t raiseFavour(hero::BeautyState& beauty, int gain) {
    // With 25 of 30 and a gain of 10, the bar is full: the next has length 60, favour restarts at
    // 20 and the result is -60. The surplus of 5 is lost. LongestBar keeps the result between -120
    // and 119, within int8_t.
    beauty.favour += gain;
    if (beauty.favour < beauty.maxFavour) return static_cast<int8_t>(beauty.favour);
    beauty.maxFavour = static_cast<uint8_t>(std::min(beauty.maxFavour + BarStep, LongestBar));
    beauty.favour = beauty.maxFavour / 3;
    return static_cast<int8_t>(-beauty.maxFavour);
}

// Visits a companion. Her friends gain a point of favour too.
void rest(Player& player, const hero::CSleepWithBeauty& request) {
    auto& beauties = wonBeauties(player);
    hero::SSendBeautyStatus& status = player.state<HouseState>().status;
    const int64_t now = player.world.now();
    // All checks come before the first change, so a refused visit costs neither a visit nor the
    // pause.
    require(beauties.count(request.beautyId) > 0, refusal::NotOwned);
    require(status.visits < (player.role.vipLevel > 3 ? 5 : 4), refusal::NoMoreToday);
    require(now - status.lastVisit >= Pause);

    const task::cmeirenconfig& record = beautyRecord(request.beautyId);
    const bool countsDouble = record.date == BWLD_UTILS::GetCurrentWeekday(now, 0);
    const int gain = player.world.dice.between(LeastFavour, MostFavour) * (countsDouble ? 2 : 1);
    hero::SSleepWithBeauty reply;
    reply.beautyId = request.beautyId;
    // Only companions who have joined are in this map, so a friend who has not joined gains
    // nothing. The list bonus is indexed by companion id less one; the cast to size_t makes an id
    // below 1 fail the size check too.
    for (auto& [id, beauty] : beauties) {
        const bool isFriend = size_t(id - 1) < record.bonus.size() && record.bonus[id - 1] > 0;
        if (id == record.id || isFriend)
            reply.favours[beauty.beautyId] = raiseFavour(beauty, id == record.id ? gain : 1);
    }
    // A negative favour marks a full bar. Only the visited companion's bar earns silk; a friend's
    // bar that fills by her single point does not.
    if (reply.favours[request.beautyId] < 0)
        reply.reward = giveItem(player, KnownItems::Silk, SilkForFullBar);
    status.lastVisit = now;
    ++status.visits;
    player.send(status);
    player.send(reply);
}

bool owns(const hero::BeautySkinInfo& skins, int skin) {
    return std::count(skins.ownedSkins.begin(), skins.ownedSkins.end(), skin) > 0;
}

hero::BeautySkinInfo& skinsOf(Player& player, uint8_t beautyId) {
    // Checked before the map is touched, so no entry is made for a companion who has not joined.
    require(wonBeauties(player).count(beautyId) > 0, refusal::NotOwned);
    hero::BeautySkinInfo& skins = player.state<HouseState>().skins[beautyId];
    skins.beautyId = beautyId;
    return skins;
}

// Does not check that the costume is owned; callers must do so first.
void wear(Player& player, hero::BeautySkinInfo& skins, int skin) {
    skins.wornSkin = skin;
    hero::SSkinInfo message;
    message.skins = skins;
    player.send(message);
}

void buySkin(Player& player, const hero::CBuySkin& request) {
    hero::BeautySkinInfo& skins = skinsOf(player, request.beautyId);
    const std::vector<int>& hers = beautyRecord(request.beautyId).skin;
    require(std::count(hers.begin(), hers.end(), request.skinId) > 0);
    require(!owns(skins, request.skinId), refusal::AlreadyTaken);
    // The payment comes before the costume is added, so that a refusal here leaves it unowned.
    takeItems(player, KnownItems::Silk,
              recordOf(task::GetccosplayTableInstance(), request.skinId).number);
    skins.ownedSkins.push_back(request.skinId);
    wear(player, skins, request.skinId);
}

void changeSkin(Player& player, const hero::CChangeSkin& request) {
    hero::BeautySkinInfo& skins = skinsOf(player, request.beautyId);
    // Costume 0 stands for wearing none and needs no ownership.
    require(request.skinId == 0 || owns(skins, request.skinId), refusal::NotOwned);
    wear(player, skins, request.skinId);
}

// The request names only the costume, so all companions are searched. Ownership is tested before
// the insert, so an unowned costume is not marked as shared. The insert succeeds once per costume,
// which limits the gold; other requests are ignored without a refusal.
void shareSkin(Player& player, const hero::CShareSkin& request) {
    auto& house = player.state<HouseState>();
    for (const auto& [beauty, skins] : house.skins)
        if (owns(skins, request.skinId) && house.sharedSkins.insert(request.skinId).second)
            give(player, Currency::Gold, GoldForSharing);
}

void sendHouse(Player& player) {
    const auto& house = player.state<HouseState>();
    player.send(house.status);
    hero::SSkinInfos message;
    message.skins = house.skins;
    player.send(message);
}

// Only the count of visits starts anew. The time of the last visit stays, so the pause also holds
// across midnight.
void forgetEvenings(Player& player) {
    hero::SSendBeautyStatus& status = player.state<HouseState>().status;
    status.visits = 0;
    player.send(status);
}

}  // namespace

void openHouseInCostume(Player& player) {
    // skinsOf calls wonBeauties again inside this loop. That is harmless, since adding to a
    // std::map keeps its iterators valid.
    for (const auto& [id, beauty] : wonBeauties(player)) {
        hero::BeautySkinInfo& skins = skinsOf(player, beauty.beautyId);
        // at() throws when a companion's record lists no costume.
        const int first = beautyRecord(id).skin.at(0);
        if (!owns(skins, first)) skins.ownedSkins.push_back(first);
        wear(player, skins, first);
    }
    enterHouse(player, {});
}

void addBeautyHouseRules(Rules& rules) {
    rules.on(enterHouse);
    rules.on(rest);
    rules.on(buySkin);
    rules.on(changeSkin);
    rules.on(shareSkin);
    rules.uses[Invitation] = [](Player& player) {
        // useItem takes the item only after this function returns, so a refusal here keeps the
        // invitation.
        require(!wonBeauties(player).empty(), NobodyToVisit);
        enterHouse(player, {});
    };
    rules.entered.push_back(sendHouse);
    rules.newDay.push_back(forgetEvenings);
}

}  // namespace server
