/*
 * Subjects.def is expanded twice, first to declare one function per subject and then to call them
 * all on the new object, so the constructor needs no edit when a subject is added.
 */
#include "demo/server/Rules.h"

#include <stdexcept>

#include "demo/server/Refusal.h"

namespace server {

#define SUBJECT(name) void add##name##Rules(Rules& rules);
#include "demo/server/Subjects.def"
#undef SUBJECT

Rules::Rules() {
#define SUBJECT(name) add##name##Rules(*this);
#include "demo/server/Subjects.def"
#undef SUBJECT
}

void Rules::add(uint32_t type, Answer answer) {
    // emplace() keeps the earlier answer, so a failed insertion reveals the duplicate.
    if (!answers_.emplace(type, std::move(answer)).second)
        throw std::logic_error("two answers to request " + std::to_string(type & 0xFFFF));
}

const Rules::Answer* Rules::answerTo(uint32_t type) const {
    const auto found = answers_.find(type);
    return found == answers_.end() ? nullptr : &found->second;
}

void run(const Rules::Hooks& hooks, Player& player) {
    for (const auto& hook : hooks) unlessRefused([&] { hook(player); });
}

}  // namespace server
