// Exploration: what the role meets on its way, and whom it has beaten there.
#pragma once

#include "protocols/Message.h"

namespace dravel::gsp::play::explore {

struct CMainView : Message<CMainView, 2201> {};

struct SMainView : Message<SMainView, 2202> {
    int32_t reward1 = 0;  // the three rewards are item ids
    int32_t reward2 = 0;
    int32_t reward3 = 0;
    int32_t inspiration = 0;  // fights left in which the bought attack boost works
    int32_t monsters = 0;
    int32_t roles = 0;
    int32_t bosses = 0;

    template <class A> void fields(A& a) {
        a(reward1, reward2, reward3, inspiration, monsters, roles, bosses);
    }
};

struct CFightPVMHistory : Message<CFightPVMHistory, 2209, UsualBody, 2210> {};

struct SPVMHistoryView : Message<SPVMHistoryView, 2210> {
    // The keys are kinds of common monsters, and ids of bosses in the table CExploreBossInfo.
    std::map<int32_t, int32_t> kills;

    template <class A> void fields(A& a) { a(kills); }
};

struct CFightPVPHistory : Message<CFightPVPHistory, 2211, UsualBody, 2212> {};

struct SPVPHistoryView : Message<SPVPHistoryView, 2212> {
    std::wstring title;
    std::map<int32_t, int32_t> kills;  // by camp

    template <class A> void fields(A& a) { a(title, kills); }
};

struct CConfirmStart : Message<CConfirmStart, 2213> {};

struct CRequestGuWu : Message<CRequestGuWu, 2214> {};

struct SRequestGuWu : Message<SRequestGuWu, 2215> {
    int32_t inspiration = 0;

    template <class A> void fields(A& a) { a(inspiration); }
};

struct CExplore : Message<CExplore, 2216> {
    int32_t mode = 0;  // 0: the role pays gold to meet a boss more often; 1: it does not

    template <class A> void fields(A& a) { a(mode); }
};

struct EncounterKinds : Constants {
    enum : int32_t { Monster = 1, Boss, Role };  // Role: a role of another camp
};

struct SExploreResult : Message<SExploreResult, 2217> {
    int32_t kind = 0;  // EncounterKinds
    int32_t camp = 0;
    std::wstring roleName;
    int32_t rolePicture = 0;
    std::wstring npcName;
    int32_t npcId = 0;
    std::wstring monsterName;
    int32_t monsterPicture = 0;

    template <class A> void fields(A& a) {
        a(kind, camp, roleName, rolePicture, npcName, npcId, monsterName, monsterPicture);
    }
};

using Messages = MessageList<CMainView, SMainView, CFightPVMHistory, SPVMHistoryView,
                             CFightPVPHistory, SPVPHistoryView, CConfirmStart, CRequestGuWu,
                             SRequestGuWu, CExplore, SExploreResult>;

}  // namespace dravel::gsp::play::explore
