// Heroes: the line-up, evolving and cultivating, recruiting, the beauty house and the catalogue.
// Places and slots count from 1.
#pragma once

#include "protocols/Item.h"

namespace dravel::gsp::hero {

struct BeautyState {
    uint8_t beautyId = 0;
    uint8_t favour = 0;
    uint8_t maxFavour = 0;  // 0: cannot be visited yet

    template <class A> void fields(A& a) { a(beautyId, favour, maxFavour); }
};

struct BeautySkinInfo {
    uint8_t beautyId = 0;
    int32_t wornSkin = 0;  // below 1: none
    std::list<int32_t> ownedSkins;

    template <class A> void fields(A& a) { a(beautyId, wornSkin, ownedSkins); }
};

struct BeanImport : Message<BeanImport, 1301, 32> {};

struct SRefreshTroops : Message<SRefreshTroops, 1302, 65536> {
    std::list<Troop> troops;

    template <class A> void fields(A& a) { a(troops); }
};

struct SRefreshHero : Message<SRefreshHero, 1303, 65536> {
    Hero hero;

    template <class A> void fields(A& a) { a(hero); }
    bool _validator_() const { return hero._validator_(); }
};

struct SRemoveHero : Message<SRemoveHero, 1304, 65536> {
    std::list<int32_t> heroKeys;

    template <class A> void fields(A& a) { a(heroKeys); }
};

struct CAddTroop : Message<CAddTroop, 1305, 65536> {
    int32_t heroKey = 0;

    template <class A> void fields(A& a) { a(heroKey); }
};

struct CSwitchHero : Message<CSwitchHero, 1306, 65536> {
    uint8_t place = 0;
    int32_t heroKey = 0;

    template <class A> void fields(A& a) { a(place, heroKey); }
};

struct CSetTroopList : Message<CSetTroopList, 1307, 65536, AnyReply> {
    std::list<uint8_t> places;    // for each hero, the place whose equipment it gets; 0: none
    std::list<int32_t> heroKeys;  // in the new order
    // The first vice hero of each place, then the second of each. Below 1: none.
    std::list<int32_t> viceKeys;

    template <class A> void fields(A& a) { a(places, heroKeys, viceKeys); }
};

struct CSwitchEquip : Message<CSwitchEquip, 1308, 65536> {
    uint8_t place = 0;
    int32_t itemKey = 0;

    template <class A> void fields(A& a) { a(place, itemKey); }
};

struct CSwitchSkill : Message<CSwitchSkill, 1309, 65536> {
    uint8_t place = 0;
    uint8_t slot = 0;
    int32_t itemKey = 0;

    template <class A> void fields(A& a) { a(place, slot, itemKey); }
};

struct CConsumeHero : Message<CConsumeHero, 1310, 65536> {
    uint8_t areHeroes = 0;  // 0: the keys are those of soul items
    std::list<int32_t> keys;

    template <class A> void fields(A& a) { a(areHeroes, keys); }
};

struct SConsumeHero : Message<SConsumeHero, 1311, 65536> {
    int32_t extra = 0;

    template <class A> void fields(A& a) { a(extra); }
};

struct CPassHero : Message<CPassHero, 1312, 536> {
    int32_t giverKey = 0;
    int32_t receiverKey = 0;

    template <class A> void fields(A& a) { a(giverKey, receiverKey); }
};

struct SPassHero : Message<SPassHero, 1313, 536> {};

struct CUpgradeHero : Message<CUpgradeHero, 1314, 536, AnyReply> {
    int32_t heroKey = 0;
    int32_t materialKey = 0;

    template <class A> void fields(A& a) { a(heroKey, materialKey); }
};

struct SUpgradeHero : Message<SUpgradeHero, 1315, 536> {};

struct CRequestXiulian : Message<CRequestXiulian, 1316, 536, AnyReply> {
    int32_t heroKey = 0;
    uint8_t kind = 0;  // 1: ordinary cultivation, 2: the kind that also costs gold
    int32_t count = 0;

    template <class A> void fields(A& a) { a(heroKey, kind, count); }
};

struct SReplyXiulianResult : Message<SReplyXiulianResult, 1317, 536> {
    int32_t army = 0;
    int32_t attack = 0;
    int32_t defend = 0;
    int32_t wisdom = 0;

    template <class A> void fields(A& a) { a(army, attack, defend, wisdom); }
};

struct CSaveXiulian : Message<CSaveXiulian, 1318, 32> {};

struct DrawKinds : Constants {
    enum : uint8_t { Gold = 1, Silver, Copper, TenGold };
};

struct CSelectHero : Message<CSelectHero, 1319, 32, AnyReply> {
    uint8_t kind = 0;  // DrawKinds

    template <class A> void fields(A& a) { a(kind); }
};

// Drawing a hero means recruiting one by chance. SSelectHero::code tells the kind of draw: it is
// one of these or, after a copper draw, the number of free copper draws used today.
struct DrawCodes : Constants {
    enum : uint8_t { TenGold = 253, Silver, Gold };
};

struct SSelectHero : Message<SSelectHero, 1320, 65536> {
    int32_t heroKey = 0;
    int64_t freeTime = 0;         // of the next free draw of this kind, milliseconds
    uint8_t code = 0;             // DrawCodes, or how many free copper draws are used
    std::list<int32_t> heroKeys;  // the heroes of a tenfold draw

    template <class A> void fields(A& a) { a(heroKey, freeTime, code, heroKeys); }
};

// Tells when the next free draw of each kind is possible, in milliseconds.
struct SSendFreeSelectTime : Message<SSendFreeSelectTime, 1321, 64> {
    int64_t goldTime = 0;
    int64_t silverTime = 0;
    int64_t copperTime = 0;
    uint8_t copperDraws = 0;  // free ones used today

    template <class A> void fields(A& a) { a(goldTime, silverTime, copperTime, copperDraws); }
};

struct CSummonHero : Message<CSummonHero, 1322, 64> {
    int32_t itemKey = 0;

    template <class A> void fields(A& a) { a(itemKey); }
};

struct SSummonHero : Message<SSummonHero, 1323, 64> {
    int32_t heroKey = 0;

    template <class A> void fields(A& a) { a(heroKey); }
};

struct SSendBeautyStatus : Message<SSendBeautyStatus, 1324, 64> {
    int64_t lastVisit = 0;  // milliseconds
    uint8_t visits = 0;     // today

    template <class A> void fields(A& a) { a(lastVisit, visits); }
};

struct CEnterBeautyHouse : Message<CEnterBeautyHouse, 1325, 64, 1326> {};

struct SEnterBeautyHouse : Message<SEnterBeautyHouse, 1326, 64> {
    std::vector<BeautyState> beauties;

    template <class A> void fields(A& a) { a(beauties); }
};

struct CSleepWithBeauty : Message<CSleepWithBeauty, 1327, 64> {
    uint8_t beautyId = 0;

    template <class A> void fields(A& a) { a(beautyId); }
};

struct SSleepWithBeauty : Message<SSleepWithBeauty, 1328, 1024> {
    uint8_t beautyId = 0;
    // The new favours, by beauty. Below 0: the maximum was reached, and -value is the next maximum.
    std::map<uint8_t, int8_t> favours;
    item::ShowItemData reward;

    template <class A> void fields(A& a) { a(beautyId, favours, reward); }
};

struct CTuJianHeros : Message<CTuJianHeros, 1329, 64, 1330> {};

struct STuJianHeros : Message<STuJianHeros, 1330, 1024> {
    std::list<int32_t> collected;  // a bit per entry of the hero catalogue, the highest bit first

    template <class A> void fields(A& a) { a(collected); }
};

struct CBuySkin : Message<CBuySkin, 1331, 64> {
    uint8_t beautyId = 0;
    int32_t skinId = 0;

    template <class A> void fields(A& a) { a(beautyId, skinId); }
};

struct CChangeSkin : Message<CChangeSkin, 1332, 64> {
    uint8_t beautyId = 0;
    int32_t skinId = 0;  // 0: take it off

    template <class A> void fields(A& a) { a(beautyId, skinId); }
};

struct SSkinInfo : Message<SSkinInfo, 1333, 1024> {
    BeautySkinInfo skins;

    template <class A> void fields(A& a) { a(skins); }
};

struct SSkinInfos : Message<SSkinInfos, 1334, 1024> {
    std::map<int32_t, BeautySkinInfo> skins;  // by beauty

    template <class A> void fields(A& a) { a(skins); }
};

struct CShareSkin : Message<CShareSkin, 1335, 64> {
    int32_t skinId = 0;

    template <class A> void fields(A& a) { a(skinId); }
};

struct CAddCaptain : Message<CAddCaptain, 1336, 65536> {
    int32_t heroKey = 0;

    template <class A> void fields(A& a) { a(heroKey); }
};

struct CAddMember : Message<CAddMember, 1337, 65536> {
    std::list<int32_t> heroKeys;

    template <class A> void fields(A& a) { a(heroKeys); }
};

struct CSelectHeros : Message<CSelectHeros, 1338, 32, AnyReply> {
    uint8_t extra = 0;

    template <class A> void fields(A& a) { a(extra); }
};

struct SSelectHeros : Message<SSelectHeros, 1339, 1024> {
    std::list<int32_t> extra1;
    int64_t extra2 = 0;
    uint8_t extra3 = 0;

    template <class A> void fields(A& a) { a(extra1, extra2, extra3); }
};

using Messages =
    MessageList<BeanImport, SRefreshTroops, SRefreshHero, SRemoveHero, CAddTroop, CSwitchHero,
                CSetTroopList, CSwitchEquip, CSwitchSkill, CConsumeHero, SConsumeHero, CPassHero,
                SPassHero, CUpgradeHero, SUpgradeHero, CRequestXiulian, SReplyXiulianResult,
                CSaveXiulian, CSelectHero, SSelectHero, SSendFreeSelectTime, CSummonHero,
                SSummonHero, SSendBeautyStatus, CEnterBeautyHouse, SEnterBeautyHouse,
                CSleepWithBeauty, SSleepWithBeauty, CTuJianHeros, STuJianHeros, CBuySkin,
                CChangeSkin, SSkinInfo, SSkinInfos, CShareSkin, CAddCaptain, CAddMember,
                CSelectHeros, SSelectHeros>;

}  // namespace dravel::gsp::hero
