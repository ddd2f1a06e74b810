// The raid boss, its ranking and the awards for honour. Times are milliseconds.
#pragma once

#include "protocols/Play.h"

namespace dravel::gsp::play::raidboss {

struct CMainView : Message<CMainView, 2101> {};

struct SMainView : Message<SMainView, 2102> {
    int64_t extra = 0;
    int32_t rank = 0;
    int32_t honour = 0;
    int32_t bossId = 0;  // below 1: no boss is there
    int32_t bossLevel = 0;
    int64_t escapeTime = 0;

    // The fields take their places in the message in this order, so extra stays first: without it,
    // rank would be read from its bytes.
    template <class A> void fields(A& a) { a(extra, rank, honour, bossId, bossLevel, escapeTime); }
};

// The game waits for local id 2110, which is SRankView, so the two numbers must change together.
// UsualBody is the default and stands here only because the reply's parameter comes after it.
struct CRankView : Message<CRankView, 2109, UsualBody, 2110> {};

struct SRankView : Message<SRankView, 2110> {
    int32_t rank = 0;
    int32_t honour = 0;
    std::list<RankInfo> roles;

    template <class A> void fields(A& a) { a(rank, honour, roles); }
};

struct CExchangeView : Message<CExchangeView, 2111> {};

struct SExchangeView : Message<SExchangeView, 2112> {
    int32_t rank = 0;
    int32_t totalHonour = 0;
    std::list<int32_t> awardIds;

    template <class A> void fields(A& a) { a(rank, totalHonour, awardIds); }
};

// Carries no fields and names no reply to wait for.
struct CAttack : Message<CAttack, 2113> {};

using Messages =
    MessageList<CMainView, SMainView, CRankView, SRankView, CExchangeView, SExchangeView, CAttack>;

}  // namespace dravel::gsp::play::raidboss
