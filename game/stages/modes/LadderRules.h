// What the game works out for the ladder without the server: how full a score bag is, and the names
// of computer opponents.
#pragma once

#include <cstdint>
#include <string>

namespace dravel::gsp::fight {
struct LadderRoleInfo;
}
namespace dravel::gsp::task {
struct CScoreBagConfig;
}

// A row's score bag at one moment.
struct BagView {
    enum State { Own, Robbed, Robbable };

    State state = Own;
    bool isFull = false;
    int secondsLeft = 0;
    int64_t score = 0;
    int loot = 0;  // the score that the player could rob

    std::wstring Text() const;
    bool operator==(const BagView& other) const;
};

BagView LookAtBag(const dravel::gsp::fight::LadderRoleInfo& owner,
                  const dravel::gsp::task::CScoreBagConfig& config, int myRank, int64_t now);

// The name of a computer opponent. A player always sees the same name at the same rank. Empty
// without a table of names.
std::wstring MadeUpName(int64_t ownRoleId, int rank);
