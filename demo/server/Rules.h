#pragma once

#include <functional>
#include <map>
#include <vector>

#include "demo/server/Player.h"

namespace server {

// The functions that answer requests, and those that run at certain events. Each subject has a line
// in Subjects.def, and a file with one function that adds its rules, such as this one:
//
//     void addTrainingRules(Rules& rules) {
//         rules.on(beginTask);                  // void(Player&, const task::CBeginHeroTimeTask&)
//         rules.entered.push_back(sendTasks);   // void(Player&)
//     }
class Rules {
public:
    using Answer = std::function<void(Player&, const aio::Protocol&)>;
    using Hooks = std::vector<std::function<void(Player&)>>;

    Rules();  // adds the rules of all subjects

    // Throws std::logic_error when the request has an answer already.
    template <class Request> void on(void (*answer)(Player&, const Request&)) {
        add(Request::TYPE, [answer](Player& player, const aio::Protocol& request) {
            answer(player, static_cast<const Request&>(request));
        });
    }
    const Answer* answerTo(uint32_t type) const;  // null for none

    std::vector<std::function<void(World&)>> started;  // once, after the rivals are created
    Hooks created;  // after a role is created with its goods; rivals too
    // After the whole role is sent to the client. Most of these hooks send it more data, such as
    // the marks for news.
    Hooks entered;
    // After each request that a rule has answered without refusing it. The player's `lastRequest`
    // is then the type of this request.
    Hooks answered;
    Hooks newDay;       // at midnight, for every player, online or not
    Hooks gainedLevel;  // after each level that a role gains
    // The effect of using one item, by item id. If the item is used from the backpack, it is
    // removed afterwards, unless the effect refuses.
    std::map<int, std::function<void(Player&)>> uses;

private:
    void add(uint32_t type, Answer answer);

    std::map<uint32_t, Answer> answers_;
};

// Runs all hooks. When one refuses, for example because a table lacks a record, the others still
// run.
void run(const Rules::Hooks& hooks, Player& player);

}  // namespace server
