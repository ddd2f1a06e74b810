// The checklist: five things to do each day, and gold for doing them all.
#include <bitset>

#include "demo/server/Goods.h"
#include "protocols/Attr.h"
#include "protocols/Chips.h"
#include "protocols/Explore.h"
#include "protocols/Fight.h"
#include "protocols/RaidBoss.h"
#include "protocols/Task.h"

namespace server {
namespace {

// The position of a type here is also its bit in ChecklistState and its place in the list of goals
// that the client gets.
constexpr uint32_t Goals[] = {task::CBeginHeroTimeTask::TYPE, chips::msg::CChipsFight::TYPE,
                              fight::msg::CBeginBloodFight::TYPE, play::explore::CExplore::TYPE,
                              play::raidboss::CMainView::TYPE};
constexpr int RewardGold = 50;

struct ChecklistState {
    std::bitset<std::size(Goals)> reached;
    bool claimed = false;
};

// The unnamed request with a default lets this serve both as the rule for CStronger and as a plain
// call from claimReward.
void sendGoals(Player& player, const attr::CStronger& = {}) {
    const auto& today = player.state<ChecklistState>();
    attr::SStronger reply;
    // Claimed has to be tested first, because all the goals are still reached after the reward is
    // taken.
    reply.rewardState = today.claimed         ? attr::RewardStates::Claimed
                        : today.reached.all() ? attr::RewardStates::Claimable
                                              : attr::RewardStates::NotReached;
    for (size_t goal = 0; goal < today.reached.size(); ++goal)
        reply.goals.push_back(today.reached[goal]);
    player.send(reply);
}

void claimReward(Player& player, const attr::CGetStrongerAward&) {
    auto& today = player.state<ChecklistState>();
    require(!today.claimed, refusal::AlreadyTaken);
    require(today.reached.all());
    today.claimed = true;
    give(player, Currency::Gold, RewardGold);
    sendGoals(player);
}

// Client::answer runs this after a rule has returned and lastRequest is set. A request that was
// refused by an exception therefore doesn't count. Reaching a goal twice changes nothing.
void tickGoal(Player& player) {
    for (size_t goal = 0; goal < std::size(Goals); ++goal)
        if (Goals[goal] == player.lastRequest) player.state<ChecklistState>().reached.set(goal);
}

}  // namespace

void addChecklistRules(Rules& rules) {
    rules.on(sendGoals);
    rules.on(claimReward);
    rules.answered.push_back(tickGoal);
    // A fresh state clears the goals and the claimed mark together.
    rules.newDay.push_back([](Player& player) { player.state<ChecklistState>() = {}; });
}

}  // namespace server
