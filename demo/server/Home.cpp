// What frames all screens: the role's name, the clock, the bags, recovery and the guide.
#include "config/attr.h"
#include "config/task.h"
#include "demo/server/Goods.h"

namespace server {
namespace {

void changeName(Player& player, const CChangeName& request) {
    SChangeName reply;
    reply.result = player.world.isFreeName(request.name);
    if (reply.result) player.role.roleName = request.name;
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

// --- The guide

struct GuideState {
    std::set<int8_t> shown;
};

void skipGuideOfVeterans(Player& player) {
    if (player.kind == Player::Newcomer) return;
    for (const int step : idsOf(task::GetcarroweffectTableInstance()))
        player.state<GuideState>().shown.insert(static_cast<int8_t>(step));
}

void sendGuideSteps(Player& player) {
    SShowedBeginnerTips message;
    message.guideIds = player.state<GuideState>().shown;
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
    rules.on(keepGuideStep);
    rules.started.push_back(startRecovery);
    rules.created.push_back(skipGuideOfVeterans);
    rules.entered.push_back(sendGuideSteps);
    rules.entered.push_back(sendNews);
}

}  // namespace server
