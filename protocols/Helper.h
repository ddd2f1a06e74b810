// Helpers: heroes for battles of the campaign, lent by other players or by the computer.
#pragma once

#include "protocols/Message.h"

namespace dravel::gsp::helper {

struct HelperTypes : Constants {
    enum : int16_t { Computer, Role };
};

struct Helpers {
    int64_t roleId = 0;  // of the lender
    int16_t level = 0;
    int16_t helperType = 0;  // HelperTypes
    std::wstring name;
    int8_t isFriend = 0;
    int8_t extra = 0;
    int32_t heroId = 0;    // if helperType is Computer: the id of a battle NPC
    uint8_t heroLook = 0;  // the hero's colour in the high four bits, its grade in the low ones
    int16_t heroLevel = 0;
    int32_t power = 0;

    template <class A> void fields(A& a) {
        a(roleId, level, helperType, name, isFriend, extra, heroId, heroLook, heroLevel, power);
    }
};

namespace msg {

struct BeanImport : Message<BeanImport, 4101, 32> {};

struct CFriendRequest : Message<CFriendRequest, 4104> {
    int8_t extra = 0;

    template <class A> void fields(A& a) { a(extra); }
};

struct CHelpers : Message<CHelpers, 4105> {
    int8_t extra = 0;

    template <class A> void fields(A& a) { a(extra); }
};

struct SHelpers : Message<SHelpers, 4106> {
    std::list<Helpers> helpers;
    int8_t helperKind = 0;  // to be sent back in CSaveSelectHelpers and CChangeForm

    template <class A> void fields(A& a) { a(helpers, helperKind); }
};

struct CSaveSelectHelpers : Message<CSaveSelectHelpers, 4107> {
    int8_t helperKind = 0;
    int64_t roleId = 0;
    int16_t helperType = 0;

    template <class A> void fields(A& a) { a(helperKind, roleId, helperType); }
};

struct SSelectHelpers : Message<SSelectHelpers, 4108> {
    int16_t extra = 0;

    template <class A> void fields(A& a) { a(extra); }
};

struct CFlushHelpers : Message<CFlushHelpers, 4109> {
    int8_t extra = 0;

    template <class A> void fields(A& a) { a(extra); }
};

struct CGetHelperInfo : Message<CGetHelperInfo, 4110> {
    int8_t extra = 0;

    template <class A> void fields(A& a) { a(extra); }
};

struct SGetHelperInfo : Message<SGetHelperInfo, 4111> {
    int64_t roleId = 0;
    std::wstring name;
    int32_t camp = 0;
    int32_t heroLevel = 0;
    int32_t heroId = 0;
    int32_t reward = 0;
    int32_t isFriend = 0;

    template <class A> void fields(A& a) {
        a(roleId, name, camp, heroLevel, heroId, reward, isFriend);
    }
};

using Messages = MessageList<BeanImport, CFriendRequest, CHelpers, SHelpers, CSaveSelectHelpers,
                             SSelectHelpers, CFlushHelpers, CGetHelperInfo, SGetHelperInfo>;

}  // namespace msg
}  // namespace dravel::gsp::helper
