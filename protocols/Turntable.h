// The messages of the lucky wheels, on which the player draws prizes.
#pragma once

#include "protocols/Message.h"

namespace dravel::gsp::play::turntable {

// There are four wheels, with the ids 1 to 4. Each of the wheels 2 to 4 requires a certain VIP
// level.
struct WheelIds : Constants {
    enum : int32_t { Ordinary = 1 };
};

struct CMainView : Message<CMainView, 2001> {
    int32_t wheel = 0;  // 1 to 4; 1 is WheelIds::Ordinary

    template <class A> void fields(A& a) { a(wheel); }
};

struct SMainView : Message<SMainView, 2002> {
    int8_t freeDraw = 0;
    int32_t tableId = 0;
    // A bit for each place, the highest for place 1. The bit is 0 when the place's prize is already
    // won.
    uint8_t openPlaces = 0;

    template <class A> void fields(A& a) { a(freeDraw, tableId, openPlaces); }
};

struct CFlushTurnTable : Message<CFlushTurnTable, 2003> {};

struct SFlushTurnTable : Message<SFlushTurnTable, 2004> {};

// The kinds of draws on the ordinary wheel. Each other wheel has only one kind: the wheel's id + 1.
struct DrawKinds : Constants {
    enum : int8_t { Ordinary = 1, Special };
};

struct CTurnTable : Message<CTurnTable, 2005, UsualBody, 2006> {
    int8_t kind = 0;  // DrawKinds; on the wheels 2 to 4: the wheel's id + 1

    template <class A> void fields(A& a) { a(kind); }
};

struct STurnTable : Message<STurnTable, 2006> {
    int8_t place = 0;  // where the wheel stops, 1 to 8
    int8_t freeDraw = 0;
    int32_t itemKey = 0;  // of the prize; 0: the prize is not shown
    int32_t itemId = 0;
    int32_t itemNum = 0;

    template <class A> void fields(A& a) { a(place, freeDraw, itemKey, itemId, itemNum); }
};

// Offers some of the wheels 2 to 4 to the player. For each wheel, 0 means that it is offered, and
// any other value that it is not.
struct SVipTurnTableState : Message<SVipTurnTableState, 2007> {
    int32_t wheel2 = 0;
    int32_t wheel3 = 0;
    int32_t wheel4 = 0;

    template <class A> void fields(A& a) { a(wheel2, wheel3, wheel4); }
};

using Messages = MessageList<CMainView, SMainView, CFlushTurnTable, SFlushTurnTable, CTurnTable,
                             STurnTable, SVipTurnTableState>;

}  // namespace dravel::gsp::play::turntable
