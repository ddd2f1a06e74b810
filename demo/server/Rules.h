#pragma once

#include <functional>
#include <map>
#include <vector>

#include "demo/server/Player.h"

namespace server {

// What the server does, and when. Each subject has a file with one function that adds its rules,
// and a line in Subjects.def:
//
//     void addLadderRules(Rules& rules) {
//         rules.on(enterLadder);                  // void(Player&, const fight::msg::CEnterLadder&)
//         rules.newDay.push_back(forgetFights);   // void(Player&)
//     }
class Rules {
public:
    using Answer = std::function<void(Player&, const aio::Protocol&)>;
    using Hooks = std::vector<std::function<void(Player&)>>;

    Rules();  // those of all subjects

    // Throws std::logic_error when the request has an answer already.
    template <class Request> void on(void (*answer)(Player&, const Request&)) {
        add(Request::TYPE, [answer](Player& player, const aio::Protocol& request) {
            answer(player, static_cast<const Request&>(request));
        });
    }
    const Answer* answerTo(uint32_t type) const;  // null for none

    std::vector<std::function<void(World&)>> started;  // once, when the rivals are there
    Hooks created;                                     // a role, with its goods; rivals too
    Hooks entered;      // the world: the client has the role, and needs the rest
    Hooks answered;     // a request of the player, its lastRequest
    Hooks newDay;       // for every player, online or not
    Hooks gainedLevel;  // once for each level
    // What using one of an item does, by its id. The item is taken afterwards, unless this refuses.
    std::map<int, std::function<void(Player&)>> uses;

private:
    void add(uint32_t type, Answer answer);

    std::map<uint32_t, Answer> answers_;
};

// One that is refused, since a table lacks what it needs, leaves the others alone.
void run(const Rules::Hooks& hooks, Player& player);

}  // namespace server
