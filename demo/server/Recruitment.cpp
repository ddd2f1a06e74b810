// Recruits heroes: a random one by a draw, or a given one for its souls. Also sends the hero
// catalogue, which marks the heroes that the role has ever had.
#include <algorithm>
#include <array>

#include "config/Camps.h"
#include "config/game.h"
#include "config/item.h"
#include "demo/server/Goods.h"
#include "protocols/Heroes.h"

namespace server {
namespace {

// --- Draws

// A kind of draw. `nearest` and `farthest` limit how far a hero's camp is from the role's
// (camps::Nearness; 0: the same camp). Heroes of near camps have the better colours.
struct Tier {
    int price;
    int64_t pause;  // between two free draws
    int nearest;
    int farthest;
};
enum { Gold, Silver, Copper };
constexpr Tier Tiers[] = {
    {298, 48 * World::Hour, 0, 1}, {98, 24 * World::Hour, 1, 3}, {10, 10 * World::Minute, 3, 5}};
constexpr int TenfoldPrice = 2680;
constexpr int FreeCopperDraws = 5;  // each day

struct FreeDraws {
    std::array<int64_t, std::size(Tiers)> next{};
    uint8_t copperToday = 0;
};

void sendFreeDraws(Player& player) {
    const FreeDraws& free = player.state<FreeDraws>();
    hero::SSendFreeSelectTime message;
    message.goldTime = free.next[Gold];
    message.silverTime = free.next[Silver];
    message.copperTime = free.next[Copper];
    message.copperDraws = free.copperToday;
    player.send(message);
}

void renewCopperDraws(Player& player) {
    player.state<FreeDraws>().copperToday = 0;
    sendFreeDraws(player);
}

void payForDraw(Player& player, int tier) {
    FreeDraws& free = player.state<FreeDraws>();
    const World& world = player.world;
    if (world.now() < free.next[tier]) return take(player, Currency::Gold, Tiers[tier].price);
    const bool lastOfDay = tier == Copper && ++free.copperToday >= FreeCopperDraws;
    free.next[tier] = world.now() + (lastOfDay ? world.untilNext(World::Day) : Tiers[tier].pause);
}

// A role with a single hero never draws a second copy of it, so that its troop can grow.
int drawHero(Player& player, const Tier& tier) {
    const std::list<Hero>& own = player.role.heroes;
    const auto& heroes = item::GetcheroconfigTableInstance();
    std::vector<int> candidates;
    for (const int id : idsOf(heroes)) {
        const int camp = heroes.getRecorder(id).dravel;
        if (!camps::IsCamp(camp) || (own.size() == 1 && own.front().heroId == id)) continue;
        const int nearness = camps::Nearness[player.role.camp - 1][camp - 1];
        if (nearness >= tier.nearest && nearness <= tier.farthest) candidates.push_back(id);
    }
    require(!candidates.empty());
    return giveHero(player, player.world.dice.pick(candidates)).heroKey;
}

void drawTen(Player& player) {
    take(player, Currency::Gold, TenfoldPrice);
    hero::SSelectHero reply;
    while (reply.heroKeys.size() < 10) reply.heroKeys.push_back(drawHero(player, Tiers[Gold]));
    reply.heroKey = reply.heroKeys.back();
    reply.code = hero::DrawCodes::TenGold;
    player.send(reply);
}

void draw(Player& player, const hero::CSelectHero& request) {
    requireRoom(player);
    if (request.kind == hero::DrawKinds::TenGold) return drawTen(player);
    const int tier = request.kind - 1;
    require(tier >= Gold && tier <= Copper);
    payForDraw(player, tier);
    const FreeDraws& free = player.state<FreeDraws>();
    hero::SSelectHero reply;
    reply.heroKey = drawHero(player, Tiers[tier]);
    reply.freeTime = free.next[tier];
    reply.code = free.copperToday;
    if (tier == Gold) reply.code = hero::DrawCodes::Gold;
    if (tier == Silver) reply.code = hero::DrawCodes::Silver;
    player.send(reply);
}

// --- Souls

void summon(Player& player, const hero::CSummonHero& request) {
    requireRoom(player);
    const Item& souls = ownItem(player, item::BagTypes::Souls, request.itemKey);
    const auto& record = recordOf(item::GetcitemattrTableInstance(), souls.itemId);
    // The number of souls that the hero costs, by its colour from white to purple.
    const int needs[] = {record.par6, record.par5, record.par4, record.par2};
    const int color = std::clamp(colorFor(player.role.camp, record.camp, record.color), 1, 4);
    const int heroId = recordOf(item::GetcheroconfigTableInstance(), record.par1).id;
    takeItem(player, item::BagTypes::Souls, request.itemKey, needs[color - 1]);
    hero::SSummonHero reply;
    reply.heroKey = giveHero(player, heroId).heroKey;
    player.send(reply);
}

// --- The catalogue

void sendCatalogue(Player& player, const hero::CTuJianHeros&) {
    const auto& catalogue = game::GetctujianconfigTableInstance();
    const std::set<int>& known = player.state<KnownHeroes>().ids;
    hero::STuJianHeros reply;
    int entry = 0;
    for (const int id : idsOf(catalogue)) {
        const int bit = 31 - entry++ % 32;
        if (bit == 31) reply.collected.push_back(0);
        if (known.count(catalogue.getRecorder(id).heroid))
            reply.collected.back() |= static_cast<int32_t>(1U << bit);
    }
    player.send(reply);
}

}  // namespace

void addRecruitmentRules(Rules& rules) {
    rules.on(draw);
    rules.on(summon);
    rules.on(sendCatalogue);
    rules.entered.push_back(sendFreeDraws);
    rules.newDay.push_back(renewCopperDraws);
}

}  // namespace server
