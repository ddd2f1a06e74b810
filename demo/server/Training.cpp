// The training hall. A hero gets its experience at once, but its place in the hall stays taken for
// the time of the task.
#include <algorithm>
#include <array>

#include "config/task.h"
#include "demo/server/Goods.h"
#include "protocols/Task.h"
#include "util/TimeText.h"

namespace server {
namespace {

constexpr int LevelOfThirdPlace = 32;
constexpr int VipOfFourthPlace = 6;
constexpr int Wednesday = 3;  // on this day, training gives twice the experience

// A place is not emptied when its task ends; it counts as free once its endTime has come.
// `doneToday` gets a task's id when the task begins, not when it ends.
struct TrainingState {
    std::array<task::HeroTimeTask, 4> places{};
    std::vector<uint8_t> doneToday;
};

// Numbers start at 1. The range is checked first because the number is used as an index below. The
// result refers to the stored place, so beginTask() fills it by assignment.
task::HeroTimeTask& freePlace(Player& player, size_t number) {
    auto& places = player.state<TrainingState>().places;
    require(number >= 1 && number <= places.size());
    if (number == 3) requireLevel(player, LevelOfThirdPlace);
    if (number == 4) requireVip(player, VipOfFourthPlace);
    require(places[number - 1].endTime <= player.world.now());
    return places[number - 1];
}

// The requirements are checked before take(), so a request that fails one of them has cost
// nothing.
void beginTask(Player& player, const task::CBeginHeroTimeTask& request) {
    requireFeature(player, Feature::TrainingHall);
    const auto& task = recordOf(task::GetctimetaskconfigTableInstance(), request.taskId);
    requireVip(player, task.vip);
    std::vector<uint8_t>& done = player.state<TrainingState>().doneToday;
    require(std::count(done.begin(), done.end(), request.taskId) == 0, refusal::NoMoreToday);
    task::HeroTimeTask& place = freePlace(player, request.slot);
    Hero& hero = ownHero(player, request.heroKey);
    require(isInTroop(player, hero.heroKey));

    // This is the role's level, not the hero's. It multiplies the price in silver and the
    // experience, but not the price in gold.
    const int level = player.role.level;
    if (task.pricetype == TrainingPrices::Silver)
        take(player, Currency::Silver, int64_t{task.price} * level);
    else
        take(player, Currency::Gold, task.price);
    const int64_t now = player.world.now();
    // With a grow of 50 at level 30, the hero gains 1500, or 3000 on a Wednesday. Its level needs
    // no update here, as levelOf() derives it from extExp.
    hero.extExp += task.grow * level * (BWLD_UTILS::GetCurrentWeekday(now, 0) == Wednesday ? 2 : 1);
    refreshHero(player, hero);

    place = {request.slot, request.taskId, now + task.time * World::Minute};
    done.push_back(request.taskId);
    task::SRefreshHeroTimeTask reply;
    reply.task = place;
    reply.heroKey = request.heroKey;
    player.send(reply);
}

// Places whose time is over are left out, while a task that is still running can be in both lists.
void sendTasks(Player& player) {
    const TrainingState& state = player.state<TrainingState>();
    task::SSendHeroTimeTasks message;
    for (const task::HeroTimeTask& place : state.places)
        if (place.endTime > player.world.now()) message.tasks.push_back(place);
    message.finishedIds = state.doneToday;
    player.send(message);
}

}  // namespace

void addTrainingRules(Rules& rules) {
    rules.on(beginTask);
    rules.entered.push_back(sendTasks);
    // The places are left alone, so a task that runs past midnight still holds its place, though
    // the same task can be begun again in another.
    rules.newDay.push_back([](Player& player) { player.state<TrainingState>().doneToday.clear(); });
}

}  // namespace server
