// The status of the raid boss, the purchase of its awards, and the commands of game masters.
#pragma once

#include "protocols/Message.h"

namespace dravel::gsp::play {

// A row of the raid boss's ranking.
struct RankInfo {
    int64_t roleId = 0;
    int16_t level = 0;
    int32_t honour = 0;
    std::wstring name;
    std::map<int32_t, int8_t> heroes;  // colours by hero id

    template <class A> void fields(A& a) { a(roleId, level, honour, name, heroes); }
};

struct PlayType : Constants {
    enum : int8_t { RaidBoss = 1 };
};

struct BeanImport : Message<BeanImport, 1901, 32> {};

struct CPlayStatus : Message<CPlayStatus, 1902, 512> {
    int8_t playId = 0;  // PlayType

    template <class A> void fields(A& a) { a(playId); }
};

struct SPlayStatus : Message<SPlayStatus, 1903> {
    int8_t playId = 0;  // PlayType
    int8_t status = 0;
    // The server time after which the game asks for the status again, in milliseconds. Without
    // effect unless `status` is above 0.
    int64_t time = 0;

    template <class A> void fields(A& a) { a(playId, status, time); }
};

struct ExchangeKinds : Constants {
    enum : int8_t { RaidBoss = 1, CampWar };
};

struct CExchange : Message<CExchange, 1904, 512> {
    int32_t awardId = 0;
    int8_t kind = 0;  // ExchangeKinds

    template <class A> void fields(A& a) { a(awardId, kind); }
};

using Messages = MessageList<BeanImport, CPlayStatus, SPlayStatus, CExchange>;

}  // namespace dravel::gsp::play

namespace dravel::gsp::gm {

struct CSendCommand : Message<CSendCommand, 999, 65536> {
    std::wstring command;

    template <class A> void fields(A& a) { a(command); }
};

using Messages = MessageList<CSendCommand>;

}  // namespace dravel::gsp::gm
