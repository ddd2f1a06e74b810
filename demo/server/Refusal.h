// Refuses requests. A failed require() throws, which ends the handling of the request. So check
// everything before you change the role. The client of a refused request stops waiting, and usually
// shows a message from the message table.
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

// Numbers in the message table.
namespace refusal {
enum : int {
    InUse = 88,    // parameter: the name of the item or hero
    NoGold = 108,  // the client gets SYuanbaoNotEnough instead, and offers to top up
    NoSilver = 212,
    LevelTooLow = 463,  // parameter: the required level
    Impossible = 620,
    NoStamina = 621,
    NoVigour = 622,
    NoSouls = 623,
    TooFew = 624,  // parameter: the item's name
    NotOwned = 625,
    VipTooLow = 626,  // parameter: the required VIP level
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

// Runs the work. Returns false if it was refused; the client is not told.
template <class Work> bool unlessRefused(Work work) {
    try {
        work();
        return true;
    } catch (const Refusal&) {
        return false;
    }
}

// Makes a notice with a text from the message table, to be sent to one player or to all.
dravel::gsp::msg::SSendMsgNotify notice(int message, const Parameters& parameters = {});
// Encodes the parameters as messages contain them: UTF-16, low byte first.
std::vector<ZERU::Octets> encoded(const Parameters& parameters);

}  // namespace server
