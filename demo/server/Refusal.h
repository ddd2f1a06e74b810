// Refusing a request. A rule checks everything before it changes the role. A failed check leaves
// the rule at once, ends the client's wait and shows a message of the table.
#pragma once

#include <cstdint>
#include <exception>
#include <string>
#include <vector>

#include "net/Octets.h"

namespace dravel::gsp::msg {
struct SSendMsgNotify;
}

namespace server {

// Message numbers. The comments tell which parameter a message takes.
namespace refusal {
enum : int {
    InUse = 88,    // the thing's name
    NoGold = 108,  // sent as the message that offers to top up
    NoSilver = 212,
    LevelTooLow = 463,  // the level
    Impossible = 620,
    NoStamina = 621,
    NoVigour = 622,
    NoSouls = 623,
    TooFew = 624,  // the item's name
    NotOwned = 625,
    VipTooLow = 626,  // the VIP level
    NoMoreToday = 627,
    AlreadyTaken = 628,
    NoRoom = 630,
    NoPoints = 680,
    NotAskedFor = 681,
    NoSuchPlayer = 873,
};
}  // namespace refusal

using Parameters = std::vector<std::wstring>;

struct Refusal : std::exception {
    Refusal(int number, Parameters words) : message(number), parameters(std::move(words)) {}
    const char* what() const noexcept override { return "a refusal"; }

    int message;
    Parameters parameters;
};

[[noreturn]] void refuse(int message = refusal::Impossible, Parameters parameters = {});

inline void require(bool holds, int message = refusal::Impossible, Parameters parameters = {}) {
    if (!holds) refuse(message, std::move(parameters));
}

// Does work for which no client waits. Returns false when the work was refused.
template <class Work> bool unlessRefused(Work work) {
    try {
        work();
        return true;
    } catch (const Refusal&) {
        return false;
    }
}

// A message of the table, to be sent to a player or to all.
dravel::gsp::msg::SSendMsgNotify notice(int message, const Parameters& parameters = {});
std::vector<ZERU::Octets> encoded(const Parameters& parameters);

}  // namespace server
