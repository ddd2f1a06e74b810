// The formation in which the role's heroes go into battle.
#pragma once

#include "protocols/Message.h"

namespace dravel::gsp::form::msg {

struct BeanImport : Message<BeanImport, 4201, 32> {};

struct CGetForm : Message<CGetForm, 4202, 64, 4203> {};

struct SGetFrom : Message<SGetFrom, 4203, 120000> {
    std::map<int32_t, int32_t> slots;  // hero keys by position

    template <class A> void fields(A& a) { a(slots); }
};

struct CChangeForm : Message<CChangeForm, 4204, 64, 4205> {
    std::map<int32_t, int32_t> slots;  // hero keys by position, at most six
    int32_t helperSlot = 0;            // 0: no helper
    int32_t helperKind = 0;            // the value received in SHelpers::helperKind; 0: no helper

    template <class A> void fields(A& a) { a(slots, helperSlot, helperKind); }
};

struct SChangeFrom : Message<SChangeFrom, 4205, 120000> {
    int32_t extra = 0;

    template <class A> void fields(A& a) { a(extra); }
};

using Messages = MessageList<BeanImport, CGetForm, SGetFrom, CChangeForm, SChangeFrom>;

}  // namespace dravel::gsp::form::msg
