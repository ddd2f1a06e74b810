#pragma once

#include <map>
#include <memory>

namespace server {

// Stores what the parts of the server remember about a player or about the world, each part in
// types of its own. A state is created when it is first asked for.
//
//     struct LadderFights { int used = 0; };
//     ++player.state<LadderFights>().used;
class States {
public:
    template <class State> State& state() {
        std::shared_ptr<void>& kept = states_[&key<State>];
        if (!kept) kept = std::make_shared<State>();
        return *static_cast<State*>(kept.get());
    }
    template <class State> const State& state() const {
        return const_cast<States*>(this)->state<State>();
    }

private:
    template <class State> static inline char key = 0;  // its address stands for the type

    mutable std::map<const char*, std::shared_ptr<void>> states_;
};

}  // namespace server
