// Several small subjects, such as the role's name, the clock, the bags, the settings, the recovery
// of stamina and vigour, and the guide.
#include <algorithm>
#include <array>

#include "config/attr.h"
#include "config/game.h"
#include "config/task.h"
#include "demo/server/Goods.h"
#include "demo/server/Invitation.h"
#include "protocols/Role.h"

namespace server {
namespace {

void changeName(Player& player, const CChangeName& request) {
    SChangeName reply;
    reply.result = player.world.isFreeName(request.name);
    if (reply.result) {
        takeItems(player, KnownItems::RenameCard, 1);
        player.role.roleName = request.name;
    }
    reply.name = player.role.roleName;
    player.send(reply);
}

void sendTime(Player& player, const CGameTime&) {
    acknowledge(player);
}

void sendBag(Player& player, const item::CGetBagInfo& request) {
    require(player.role.bags.count(request.bag) > 0);
    item::SGetBagInfo reply;
    reply.bag = request.bag;
    reply.content = player.role.bags[request.bag];
    player.send(reply);
}

void sendSettings(Player& player, const CSettingView&) {
    SSettingView reply;
    reply.inviterId = player.state<Invitation>().inviterId;
    player.send(reply);
}

// The demo does not reward players for inviting others.
void sendInviteReward(Player& player, const CInviteReward&) {
    player.send(SInviteReward());
}

// --- Recovery

void recover(World& world, Currency currency, int attr::clevelconfig::*most) {
    for (Player& player : world.players()) {
        const auto& level = attr::GetclevelconfigTableInstance().getRecorder(player.role.level);
        if (balance(player, currency) < level.*most) give(player, currency, 1);
    }
}

void startRecovery(World& world) {
    world.every(recoveryInterval(),
                [&world] { recover(world, Currency::Stamina, &attr::clevelconfig::tili); });
    world.every(2 * recoveryInterval(),
                [&world] { recover(world, Currency::Vigour, &attr::clevelconfig::huoli); });
}

// Items whose effect players can buy without having the item: stamina, vigour, ladder fights and
// snatches of fragments. Requests number them from 1.
constexpr int Supplies[] = {3001, 3002, 3003, 3005};

struct SuppliesBought {
    std::array<int8_t, std::size(Supplies)> today{};
};

void sendSuppliesBought(Player& player) {
    const auto& today = player.state<SuppliesBought>().today;
    item::SSendTodayRecoverd message;
    message.kind1 = today[0];
    message.kind3 = today[2];
    message.kind4 = today[3];
    player.send(message);
}

void buySupply(Player& player, const item::CRequestRecover& request) {
    require(request.kind >= 1 && request.kind <= static_cast<int>(std::size(Supplies)));
    const int itemId = Supplies[request.kind - 1];
    const auto use = player.world.rules.uses.find(itemId);
    require(use != player.world.rules.uses.end());

    int8_t& bought = player.state<SuppliesBought>().today[request.kind - 1];
    const auto& prices = recordOf(task::GetchuifuconfigTableInstance(), itemId).price;
    const int most = recordOf(game::GetcvipconfigTableInstance(), player.role.vipLevel).buytimes;
    require(bought < most && bought < static_cast<int>(prices.size()), refusal::NoMoreToday);
    requireAmount(player, Currency::Gold, prices[bought]);
    use->second(player);
    take(player, Currency::Gold, prices[bought++]);
    sendSuppliesBought(player);
}

void forgetSuppliesBought(Player& player) {
    player.state<SuppliesBought>() = {};
    sendSuppliesBought(player);
}

// --- The guide

struct GuideState {
    std::set<int8_t> shown;
};

void skipGuideOfVeterans(Player& player) {
    if (player.kind == Player::Newcomer) return;
    for (const int step : idsOf(task::GetcarroweffectTableInstance()))
        if (step <= INT8_MAX) player.state<GuideState>().shown.insert(static_cast<int8_t>(step));
}

// The parts of the guide, each with its first and its last step. The first step of a part points at
// a button that can be seen on the home screen.
constexpr struct {
    int8_t first;
    int8_t last;
} GuideParts[] = {{1, 1}, {3, 7}, {11, 12}, {13, 16}, {18, 19}, {22, 23}, {25, 25}};

// A player who left during a part of the guide sees that part again from its start. One who left
// between two parts goes on with the later part.
void sendGuideSteps(Player& player) {
    const std::set<int8_t>& shown = player.state<GuideState>().shown;
    const int last = shown.empty() ? 0 : *shown.rbegin();
    const auto* const part = std::find_if(std::begin(GuideParts), std::end(GuideParts),
                                          [last](const auto& each) { return last <= each.last; });
    SShowedBeginnerTips message;
    if (part == std::end(GuideParts))
        message.guideIds = shown;
    else
        for (int8_t step = 1; step < part->first; ++step) message.guideIds.insert(step);
    player.send(message);
}

void keepGuideStep(Player& player, const CBeginnerTipShowed& request) {
    player.state<GuideState>().shown.insert(request.guideId);
}

}  // namespace

void addHomeRules(Rules& rules) {
    rules.on(changeName);
    rules.on(sendTime);
    rules.on(sendBag);
    rules.on(sendSettings);
    rules.on(sendInviteReward);
    rules.on(buySupply);
    rules.on(keepGuideStep);
    rules.newDay.push_back(forgetSuppliesBought);
    rules.started.push_back(startRecovery);
    rules.created.push_back(skipGuideOfVeterans);
    rules.entered.push_back(sendGuideSteps);
    rules.entered.push_back(sendSuppliesBought);
    rules.entered.push_back(sendNews);
}

}  // namespace server
