// Friends: the list, invitations, private messages, gifts of stamina and the friendship shop.
#pragma once

#include "protocols/Message.h"

namespace dravel::gsp::friends {

// One entry of SFriendList. The roleId is what later requests about this friend, such as CToTi or
// CSendMsg, send back; the name is only for show.
struct FriendInfo {
    int64_t roleId = 0;
    std::wstring name;
    int32_t level = 0;
    int64_t extra = 0;
    int32_t ladder = 0;
    int32_t bloodBattle = 0;
    int8_t hasGift = 0;  // 1: the friend has sent stamina, which can be collected

    // The order here is the order in which an archive meets the fields. Both ends of the
    // connection have to agree on it, so fields cannot be reordered or inserted on one side alone.
    template <class A> void fields(A& a) {
        a(roleId, name, level, extra, ladder, bloodBattle, hasGift);
    }
};

// An invitation that waits for an answer.
struct ImBy {
    int64_t roleId = 0;
    std::wstring name;

    template <class A> void fields(A& a) { a(roleId, name); }
};

// Base of messages whose only field is the id of another role.
template <class Self, uint16_t LOCAL_ID> struct AboutRole : Message<Self, LOCAL_ID> {
    // The derived structs add nothing but their names and numbers. Self is passed on to Message,
    // so each is still a message class of its own, with the default body limit and no reply
    // number.
    int64_t roleId = 0;

    template <class A> void fields(A& a) { a(roleId); }
};

struct BeanImport : Message<BeanImport, 1801, 32> {};

struct CSendFriendReq : AboutRole<CSendFriendReq, 1802> {};

// 1804 is the number of SImBy, the reply to this request.
struct CImBy : Message<CImBy, 1803, UsualBody, 1804> {};

struct SImBy : Message<SImBy, 1804> {
    std::list<ImBy> invitations;

    template <class A> void fields(A& a) { a(invitations); }
};

// Invitations have no ids of their own, so this names the role whose id came in ImBy::roleId.
// CRefuse does the same.
struct CAgree : AboutRole<CAgree, 1805> {};

struct SAgree : AboutRole<SAgree, 1806> {};

struct CRefuse : AboutRole<CRefuse, 1807> {};

struct SRefuse : AboutRole<SRefuse, 1808> {};

struct CFriendList : Message<CFriendList, 1809, UsualBody, 1810> {};

struct SFriendList : Message<SFriendList, 1810> {
    std::list<FriendInfo> friends;

    template <class A> void fields(A& a) { a(friends); }
};

// Sends stamina to a friend.
struct CToTi : AboutRole<CToTi, 1811> {};

// Collects the stamina that a friend sent.
struct CGainTi : AboutRole<CGainTi, 1812> {};

// The text shares the UsualBody limit with the id, so its length is bounded by the size of the
// message.
struct CSendMsg : Message<CSendMsg, 1813> {
    int64_t roleId = 0;
    std::wstring text;

    template <class A> void fields(A& a) { a(roleId, text); }
};

struct CDelFriend : AboutRole<CDelFriend, 1814> {};

struct SDelFriend : AboutRole<SDelFriend, 1815> {};

struct SGainTi : Message<SGainTi, 1816> {
    int64_t extra = 0;

    template <class A> void fields(A& a) { a(extra); }
};

namespace shop {

// Carries no price or name; whatever else is shown about the goods has to be looked up by goodsId.
struct FriendShopItem {
    int32_t goodsId = 0;

    template <class A> void fields(A& a) { a(goodsId); }
};

struct CRequestFriendShopList : Message<CRequestFriendShopList, 1817> {};

struct SRefreshFriendShopList : Message<SRefreshFriendShopList, 1818> {
    std::list<FriendShopItem> goods;
    int32_t points = 0;

    template <class A> void fields(A& a) { a(goods, points); }
};

// Has no count, unlike CBuyVipItem: one request names one entry of the list and nothing more.
struct CBuyFriendItem : Message<CBuyFriendItem, 1819> {
    int32_t goodsId = 0;

    template <class A> void fields(A& a) { a(goodsId); }
};

}  // namespace shop

struct SSendFriendReq : Message<SSendFriendReq, 1820> {
    int32_t extra = 0;

    template <class A> void fields(A& a) { a(extra); }
};

// Carries no role ids, unlike CToTi, so one message replaces a request per friend and the sender
// cannot choose among them.
struct CToAllTi : Message<CToAllTi, 1821, 512> {};

// The form of CGainTi without a role id. FriendInfo::hasGift shows beforehand whether a friend's
// stamina is waiting.
struct CGainAllTi : Message<CGainAllTi, 1822, 512> {};

using Messages =
    MessageList<BeanImport, CSendFriendReq, CImBy, SImBy, CAgree, SAgree, CRefuse, SRefuse,
                CFriendList, SFriendList, CToTi, CGainTi, CSendMsg, CDelFriend, SDelFriend, SGainTi,
                SSendFriendReq, CToAllTi, CGainAllTi, shop::CRequestFriendShopList,
                shop::SRefreshFriendShopList, shop::CBuyFriendItem>;

}  // namespace dravel::gsp::friends
