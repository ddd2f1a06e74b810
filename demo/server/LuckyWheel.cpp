// The lucky wheels. Each gives one free draw a day. The ordinary wheel sells more draws for silver;
// each of the others requires a certain VIP level. When all prizes of a wheel are won, the next
// visit offers them anew.
#include "demo/server/LuckyWheel.h"

#include <algorithm>
#include <array>
#include <utility>

#include "config/game.h"
#include "demo/server/Goods.h"
#include "protocols/Turntable.h"

namespace server {
namespace {

using namespace play::turntable;

constexpr int Places = 8;
constexpr int SmallPrizes = 3;             // the places 1 to 3 have small prizes
constexpr int VipLevels[] = {0, 2, 5, 8};  // the level that each wheel requires
constexpr int Marks[] = {NewsIds::Wheel, NewsIds::FirstExtraWheel, NewsIds::FirstExtraWheel + 1,
                         NewsIds::FirstExtraWheel + 2};
constexpr int Wheels = std::size(VipLevels);
constexpr int ReshuffleSilver = 50'000;
constexpr int BoardIsNew = 631;

struct Board {
    std::set<int> won;
    // hasDrawnFree and wasSeen are reset each day.
    bool hasDrawnFree = false;
    bool wasSeen = false;  // the player has seen that a free draw waits
};
using Boards = std::array<Board, Wheels>;

struct WheelOffer {
    int vipLevel = 0;  // at the last offerNewWheels(), or when the role was created
};

Board& boardOf(Player& player, int wheel) {
    require(wheel >= 1 && wheel <= Wheels);
    return player.state<Boards>()[wheel - 1];
}

bool hasFreeDraw(Player& player, int wheel) {
    return !boardOf(player, wheel).hasDrawnFree && player.role.vipLevel >= VipLevels[wheel - 1];
}

void sendBoard(Player& player, const CMainView& request) {
    Board& board = boardOf(player, request.wheel);
    if (board.won.size() == Places) board.won.clear();
    SMainView view;
    view.freeDraw = hasFreeDraw(player, request.wheel);
    board.wasSeen = view.freeDraw;
    markFreeDraws(player);
    view.tableId = request.wheel;
    view.openPlaces = 0xFF;
    for (const int place : board.won) view.openPlaces ^= 1 << (Places - place);
    player.send(view);
}

template <class Record, class Test>
const Record& findOfWheel(const XMLCONFIG::CTable<Record>& table, int wheel, Test test) {
    for (const int id : idsOf(table))
        if (const Record& record = table.getRecorder(id); record.tableid == wheel && test(record))
            return record;
    refuse();
}

void payDraw(Player& player, int wheel, int kind) {
    Board& board = boardOf(player, wheel);
    if (kind != DrawKinds::Special && hasFreeDraw(player, wheel)) {
        board.hasDrawnFree = true;
        return;
    }
    requireVip(player, VipLevels[wheel - 1]);
    require(wheel == WheelIds::Ordinary, refusal::NoMoreToday);
    const int number = static_cast<int>(board.won.size()) + 1;
    const auto& price = findOfWheel(game::GetcTurntableRullTableInstance(), wheel, [&](auto& rule) {
        return rule.type == kind && rule.times == number;
    });
    take(player, Currency::Silver, price.cost);
}

// A special draw gives a small prize only when no other is left.
std::vector<int> placesToWin(const Board& board, int kind) {
    std::vector<int> places;
    for (int place = Places; place >= 1; --place) {
        if (kind == DrawKinds::Special && place == SmallPrizes && !places.empty()) break;
        if (board.won.count(place) == 0) places.push_back(place);
    }
    return places;
}

void draw(Player& player, const CTurnTable& request) {
    require(request.kind >= DrawKinds::Ordinary);
    const int wheel = std::max<int>(request.kind - 1, WheelIds::Ordinary);
    Board& board = boardOf(player, wheel);
    require(board.won.size() < Places);
    payDraw(player, wheel, request.kind);

    const int place = player.world.dice.pick(placesToWin(board, request.kind));
    const auto& award = findOfWheel(game::GetcTurntableAwardconfigTableInstance(), wheel,
                                    [&](auto& record) { return record.itemcheck == place; });
    board.won.insert(place);
    const item::ShowItemData prize = giveItem(player, award.itemid, award.itemnum);
    STurnTable result;
    result.place = static_cast<int8_t>(place);
    result.freeDraw = hasFreeDraw(player, wheel);
    result.itemKey = prize.itemKey;
    result.itemId = prize.itemId;
    result.itemNum = prize.itemNum;
    player.send(result);
}

void reshuffle(Player& player, const CFlushTurnTable&) {
    std::set<int>& won = boardOf(player, WheelIds::Ordinary).won;
    require(!won.empty(), BoardIsNew);
    take(player, Currency::Silver, ReshuffleSilver);
    won.clear();
    player.send(SFlushTurnTable());
}

void offerFreeDraws(Player& player) {
    for (Board& board : player.state<Boards>()) board.hasDrawnFree = board.wasSeen = false;
    markFreeDraws(player);
}

}  // namespace

void markFreeDraws(Player& player) {
    for (int wheel = WheelIds::Ordinary; wheel <= Wheels; ++wheel)
        setNews(player, Marks[wheel - 1],
                hasFreeDraw(player, wheel) && !boardOf(player, wheel).wasSeen);
}

void offerNewWheels(Player& player) {
    const int formerVipLevel =
        std::exchange(player.state<WheelOffer>().vipLevel, player.role.vipLevel);
    const auto isNew = [&](int wheel) {
        return formerVipLevel < VipLevels[wheel - 1] && hasFreeDraw(player, wheel);
    };
    SVipTurnTableState states;  // for each wheel, 0 means that it is offered
    states.wheel2 = !isNew(2);
    states.wheel3 = !isNew(3);
    states.wheel4 = !isNew(4);
    if (!states.wheel2 || !states.wheel3 || !states.wheel4) player.send(states);
}

void addLuckyWheelRules(Rules& rules) {
    rules.on(sendBoard);
    rules.on(draw);
    rules.on(reshuffle);
    rules.created.push_back(
        [](Player& player) { player.state<WheelOffer>().vipLevel = player.role.vipLevel; });
    rules.entered.push_back(markFreeDraws);
    rules.newDay.push_back(offerFreeDraws);
}

}  // namespace server
