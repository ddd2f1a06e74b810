// Bags and money, improving equipment and skills, the shops and the market.
#pragma once

#include "protocols/RoleRecords.h"

namespace dravel::gsp::item {

// Not interchangeable with SkillItemData despite the same field names: here level and third are
// both 16 bits wide, there they are 8 and 32.
struct EquipItemData {
    int16_t level = 0;
    int8_t refine = 0;
    int16_t third = 0;

    template <class A> void fields(A& a) { a(level, refine, third); }
};

struct SkillItemData {
    int8_t level = 0;
    int8_t refine = 0;
    int32_t third = 0;

    template <class A> void fields(A& a) { a(level, refine, third); }
};

// An item or a hero that the player has just received.
struct ShowItemData {
    // The key tells apart two possessions with the same itemId, which names only the kind.
    int32_t itemKey = 0;
    int16_t itemId = 0;  // or a hero's id
    int16_t itemNum = 0;

    template <class A> void fields(A& a) { a(itemKey, itemId, itemNum); }
};

// An offer of the market.
struct TradeInfo {
    int32_t tradeId = 0;
    // Test for 0 before comparing with the clock, or an offer without an end looks long expired.
    int64_t endTime = 0;  // milliseconds, 0: does not end
    int8_t boughtNum = 0;

    template <class A> void fields(A& a) { a(tradeId, endTime, boughtNum); }
};

// The numbers run on from 1, so Equipment is 3 and Fragments is 6. 0 stays free for "no bag": the
// validators below reject it, and CRequestTradeItem uses it when nothing is handed in. A new bag
// belongs at the end, or the later ones change their numbers.
struct BagTypes : Constants {
    enum : int8_t { Items = 1, Skills, Equipment, Souls, Common, Fragments };
};
// Separate from BagTypes even where names agree: Souls is 2 here but 4 there.
struct ShopTypes : Constants {
    enum : int8_t { Gold = 1, Souls, LadderScore };  // named after their currencies
};

struct BeanImport : Message<BeanImport, 1101, 32> {
    SkillItemData skill;
    EquipItemData equip;

    template <class A> void fields(A& a) { a(skill, equip); }
};

// Changes only the count of an item that the bag already holds. A new item comes with SAddItem,
// and SRefreshItem replaces the whole record.
struct SModItemNum : Message<SModItemNum, 1102> {
    int8_t bag = 0;
    int32_t itemKey = 0;
    int32_t itemNum = 0;

    template <class A> void fields(A& a) { a(bag, itemKey, itemNum); }
    // A count of 0 is not valid here: an item that is used up is reported by SRemoveItem. A
    // message left at its default values fails all three tests.
    bool _validator_() const { return bag != 0 && itemKey >= 1 && itemNum >= 1; }
    // The four messages that override this in the header return the same number. SAddItem and
    // SRefreshItem keep the inherited one.
    int PriorPolicy() const override { return 101; }
};

struct SRemoveItem : Message<SRemoveItem, 1103> {
    int8_t bag = 0;
    std::list<int32_t> itemKeys;

    template <class A> void fields(A& a) { a(bag, itemKeys); }
    // Checks the bag alone, so the keys may be any numbers and the list may be empty. Code that
    // removes the items has to cope with a key it does not know.
    bool _validator_() const { return bag != 0; }
    int PriorPolicy() const override { return 101; }
};

struct SAddItem : Message<SAddItem, 1104> {
    int8_t bag = 0;
    std::vector<Item> items;

    template <class A> void fields(A& a) { a(bag, items); }
    // One invalid item makes the whole message invalid, not just that entry.
    bool _validator_() const { return bag != 0 && allValid(items); }
};

struct CGetBagInfo : Message<CGetBagInfo, 1105> {
    int8_t bag = 0;
    int64_t extra = 0;

    template <class A> void fields(A& a) { a(bag, extra); }
    bool _validator_() const { return bag != 0; }
    int PriorPolicy() const override { return 101; }
};

// Repeats the bag from CGetBagInfo, so that the contents of several requested bags can be told
// apart.
struct SGetBagInfo : Message<SGetBagInfo, 1106> {
    int8_t bag = 0;
    Bag content;

    template <class A> void fields(A& a) { a(bag, content); }
    bool _validator_() const { return bag != 0 && content._validator_(); }
    int PriorPolicy() const override { return 101; }
};

struct SRefreshMoney : Message<SRefreshMoney, 1107, 12> {
    int8_t moneyType = 0;
    int64_t money = 0;

    template <class A> void fields(A& a) { a(moneyType, money); }
    // Both ends of the range are valid: types 1 and 10 pass, 0 and 11 fail. An amount of 0 is
    // valid too, unlike a count of 0 in SModItemNum, since a currency can be spent completely
    // without being removed.
    bool _validator_() const { return moneyType >= 1 && moneyType <= 10 && money >= 0; }
};

struct SRefreshItemFlag : Message<SRefreshItemFlag, 1108> {
    int32_t extra1 = 0;
    int32_t extra2 = 0;
    int8_t extra3 = 0;

    template <class A> void fields(A& a) { a(extra1, extra2, extra3); }
};

// Carries the complete item, for changes that go beyond its count.
struct SRefreshItem : Message<SRefreshItem, 1109> {
    int8_t bag = 0;
    Item item;

    template <class A> void fields(A& a) { a(bag, item); }
    bool _validator_() const { return bag != 0 && item._validator_(); }
};

struct CRefineEquip : Message<CRefineEquip, 1110, UsualBody, AnyReply> {
    int32_t itemKey = 0;
    // With 1 the number of levels is not known in advance, and SRefreshRefineEquip does not tell
    // it either; read the new level from the item itself.
    int8_t oneClick = 0;  // 1: as many levels as possible at once

    template <class A> void fields(A& a) { a(itemKey, oneClick); }
};

struct CRenewEquip : Message<CRenewEquip, 1111, UsualBody, AnyReply> {
    int32_t itemKey = 0;
    int32_t materialKey = 0;

    template <class A> void fields(A& a) { a(itemKey, materialKey); }
};

struct CSellItem : Message<CSellItem, 1112> {
    int8_t bag = 0;
    // Being a map, it names each key once, so the whole amount to sell of one item has to stand in
    // a single entry. All items of one request come from the same bag.
    std::map<int32_t, int32_t> items;  // counts to sell, by item key

    template <class A> void fields(A& a) { a(bag, items); }
};

struct CUseItem : Message<CUseItem, 1113, 256, AnyReply> {
    int8_t bag = 0;
    int32_t itemKey = 0;
    int16_t itemNum = 0;
    int32_t argument = 0;

    template <class A> void fields(A& a) { a(bag, itemKey, itemNum, argument); }
};

struct SShowAddItem : Message<SShowAddItem, 1114> {
    std::vector<ShowItemData> items;

    template <class A> void fields(A& a) { a(items); }
};

// The skill to improve is named by its own item key. For a skill bound to a hero,
// CLevelUpBindSkill takes the hero's key instead.
struct CLevelUpSkillItem : Message<CLevelUpSkillItem, 1115, UsualBody, AnyReply> {
    int32_t itemKey = 0;
    std::list<int32_t> materialKeys;

    template <class A> void fields(A& a) { a(itemKey, materialKeys); }
};

struct SLevelUpSkillItem : Message<SLevelUpSkillItem, 1116> {};

struct CBuyItem : Message<CBuyItem, 1117> {
    int8_t shopType = 0;  // always 0
    // As shopType does not vary, this number alone has to identify the offer.
    int16_t offerId = 0;
    int16_t count = 0;

    template <class A> void fields(A& a) { a(shopType, offerId, count); }
};

struct SRefreshRefineEquip : Message<SRefreshRefineEquip, 1118> {
    // Levels gained, 1 to 5. After a one-click request it is 1, even if more levels were gained.
    int8_t result = 0;

    template <class A> void fields(A& a) { a(result); }
};

struct SRefreshRenewEquip : Message<SRefreshRenewEquip, 1119> {
    int8_t critical = 0;

    template <class A> void fields(A& a) { a(critical); }
};

struct SSendBoughtItems : Message<SSendBoughtItems, 1120> {
    // The counts are 8 bits wide and signed, so 127 is the highest that can be told.
    std::map<int32_t, int8_t> counts;  // how many were bought, by offer

    template <class A> void fields(A& a) { a(counts); }
};

// How often the role has bought stamina, ladder fights and snatches of fragments today: the kinds
// 1, 3 and 4 of CRequestRecover.
struct SSendTodayRecoverd : Message<SSendTodayRecoverd, 1121> {
    int8_t kind1 = 0;
    int8_t kind3 = 0;
    int8_t kind4 = 0;

    template <class A> void fields(A& a) { a(kind1, kind3, kind4); }
};

// Kind 2 is the only one for which SSendTodayRecoverd brings no count of today's purchases.
struct CRequestRecover : Message<CRequestRecover, 1122> {
    // What to buy. 1: stamina, 2: vigour, 3: ladder fights, 4: snatches of fragments.
    int8_t kind = 0;

    template <class A> void fields(A& a) { a(kind); }
};

struct SRefreshVipBuyInfo : Message<SRefreshVipBuyInfo, 1123> {
    std::map<int32_t, int8_t> counts;  // bought so far, by offer of the VIP shop

    template <class A> void fields(A& a) { a(counts); }
};

struct CBuyVipItem : Message<CBuyVipItem, 1124> {
    int16_t offerId = 0;
    int16_t count = 0;

    template <class A> void fields(A& a) { a(offerId, count); }
};

struct CLevelUpBindSkill : Message<CLevelUpBindSkill, 1125, UsualBody, AnyReply> {
    int32_t heroKey = 0;
    std::list<int32_t> materialKeys;

    template <class A> void fields(A& a) { a(heroKey, materialKeys); }
};

// Unlike CRenewEquip it names no material, only the equipment to be renewed.
struct CRenewEquipByXuanTie : Message<CRenewEquipByXuanTie, 1126, UsualBody, AnyReply> {
    int32_t itemKey = 0;

    template <class A> void fields(A& a) { a(itemKey); }
};

struct CRequestTradeList : Message<CRequestTradeList, 1127, 32> {};

// Brings a list of offers, whereas SRefreshTradeItem brings a single one, to be matched by its
// tradeId.
struct SRefreshTradeList : Message<SRefreshTradeList, 1128> {
    std::vector<TradeInfo> trades;

    template <class A> void fields(A& a) { a(trades); }
};

// For offers that take at most one item in exchange. The bag and the key go together: an item key
// means little without the bag it is in, and both are 0 when nothing is handed in.
struct CRequestTradeItem : Message<CRequestTradeItem, 1129, 64> {
    int32_t tradeId = 0;
    int8_t bag = 0;       // of the item handed in, 0: none
    int32_t itemKey = 0;  // of the item handed in, 0: none

    template <class A> void fields(A& a) { a(tradeId, bag, itemKey); }
};

struct SRefreshTradeItem : Message<SRefreshTradeItem, 1130> {
    TradeInfo trade;

    template <class A> void fields(A& a) { a(trade); }
};

struct CRequestTradeItems : Message<CRequestTradeItems, 1131, 64> {
    int32_t tradeId = 0;
    int8_t bag = 0;
    // The offer and the bag take 5 bytes and each key 4, so 14 keys make 61 and leave 3 of the 64
    // for the list's length. With 15 keys it would be 65 even without the length. Raise the limit
    // in the base class before allowing more.
    std::list<int32_t> heroKeys;  // at most 14, or the request is too large to be sent

    template <class A> void fields(A& a) { a(tradeId, bag, heroKeys); }
};

using Messages =
    MessageList<BeanImport, SModItemNum, SRemoveItem, SAddItem, CGetBagInfo, SGetBagInfo,
                SRefreshMoney, SRefreshItemFlag, SRefreshItem, CRefineEquip, CRenewEquip, CSellItem,
                CUseItem, SShowAddItem, CLevelUpSkillItem, SLevelUpSkillItem, CBuyItem,
                SRefreshRefineEquip, SRefreshRenewEquip, SSendBoughtItems, SSendTodayRecoverd,
                CRequestRecover, SRefreshVipBuyInfo, CBuyVipItem, CLevelUpBindSkill,
                CRenewEquipByXuanTie, CRequestTradeList, SRefreshTradeList, CRequestTradeItem,
                SRefreshTradeItem, CRequestTradeItems>;

}  // namespace dravel::gsp::item
