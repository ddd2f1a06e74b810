/*
 * Works out the state of a score bag at a given time, and a repeatable name for a computer
 * opponent. LookAtBag fills a BagView from the owner's data, the bag's settings and the clock;
 * Text words it, and the comparison tells whether two views differ. Nothing is stored between
 * calls, so equal input gives an equal result.
 */
#include "game/stages/modes/LadderRules.h"

#include <algorithm>
#include <climits>
#include <tuple>

#include "config/game.h"
#include "config/task.h"
#include "GUI/include/SafeNumbers.h"
#include "protocols/Fight.h"
#include "util/StringCover.h"

using namespace dravel::gsp;

namespace {

constexpr int64_t Second = 1000;
constexpr int64_t Minute = 60 * Second;
constexpr int64_t FarthestTime = INT64_MAX / 4;  // sums of such times cannot overflow

// The score in a bag grows at the beginning of each minute after the bag's startTime.
int64_t ScoreSoFar(const task::CScoreBagConfig& config, int64_t timeLeft) {
    // With a maxTime of 60 and 29.5 minutes left, 31 minutes count. A bag from 100 to 400 then
    // holds 100 + 300 * 31 / 60 = 255. A start in the future counts as 0 minutes. maxTime must be
    // above 0, which LookAtBag ensures.
    const int64_t minutes = std::max<int64_t>(config.maxTime - timeLeft / Minute, 0);
    const int64_t growth = int64_t{config.maxScore} - config.initialScore;
    return config.initialScore + growth * minutes / config.maxTime;
}

}  // namespace

std::wstring BagView::Text() const {
    if (state == Own) return L"目前积分：" + std::to_wstring(score);
    if (state == Robbed) return L"已被抢，还剩" + std::to_wstring(score);
    return L"可抢夺" + std::to_wstring(loot) + L"，总共" + std::to_wstring(score);
}

bool BagView::operator==(const BagView& other) const {
    return std::tie(state, isFull, secondsLeft, score, loot) ==
           std::tie(other.state, other.isFull, other.secondsLeft, other.score, other.loot);
}

BagView LookAtBag(const fight::LadderRoleInfo& owner, const task::CScoreBagConfig& config,
                  int myRank, int64_t now) {
    const fight::ScoreBag& bag = owner.bag;
    const bool robbed = bag.robTime > bag.startTime;
    const int64_t timeLeft =
        std::clamp(bag.startTime, -FarthestTime, FarthestTime) + config.maxTime * Minute - now;

    BagView view;
    if (owner.kind != fight::LadderRowKinds::OwnRow)
        view.state = robbed ? BagView::Robbed : BagView::Robbable;
    view.isFull = timeLeft < 0 || config.maxTime <= 0;
    view.score = bag.score;
    if (!view.isFull) {
        // A robbed bag counts down in half the time: 60,000 ms left give 30 seconds instead of 60.
        // Its score does not grow but stays at bag.score.
        const int64_t seconds = timeLeft / (robbed ? 2 * Second : Second);
        view.secondsLeft = static_cast<int>(std::min<int64_t>(seconds, INT_MAX));
        if (view.state != BagView::Robbed) view.score = ScoreSoFar(config, timeLeft);
    }
    // A larger rank number than the player's takes the share `down`; an equal or smaller one takes
    // `up`.
    const double share = owner.rank > myRank ? config.down : config.up;
    view.loot = GUI::toWhole<int>(static_cast<double>(view.score) * share);
    return view;
}

// Joins a first and a middle part from the table of names. The records from 1 on have these parts.
// Record 0 has the number of first and of middle parts.
std::wstring MadeUpName(int64_t ownRoleId, int rank) {
    const auto& names = game::GetcrannameTableInstance();
    const int firsts = StringCover::WStrToNum<int>(names.getRecorder(0).first);
    const int middles = StringCover::WStrToNum<int>(names.getRecorder(0).middle);
    if (firsts <= 0 || middles <= 0) return {};
    // Unsigned, so the remainders cannot be negative. Role 1000 at rank 7 gives 1007: with 100
    // first and 30 middle parts, records 8 and 18 are joined.
    const uint64_t seed = static_cast<uint64_t>(ownRoleId) + static_cast<uint64_t>(rank);
    return names.getRecorder(static_cast<int>(seed % firsts) + 1).first +
           names.getRecorder(static_cast<int>(seed % middles) + 1).middle;
}
