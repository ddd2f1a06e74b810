#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/role/BattleStats.h"
#include "protocols/Item.h"

namespace dravel::gsp {
namespace item {
struct citemattr;
struct cshopconfig;
}  // namespace item
namespace game {
struct cvipstore;
}
namespace chips {
struct CChips;
}
}  // namespace dravel::gsp

using dravel::gsp::item::BagTypes;

constexpr int NoCamp = 7;

// An item or a hero, as item cells show it. Messages of the server can delete the object, so
// dialogs keep its key, not a pointer, and look it up each time.
class CBaseObject {
public:
    virtual ~CBaseObject() = default;

    int m_nID = 0;
    // The key by which the server knows the object. 0 or -1: shown from the tables only. Offers of
    // a shop have the id of their table record here, and a hero's own skill has the hero's key.
    int m_nKey = 0;
    int m_nColor = 0;  // 1 to 7; 0: unknown
    int m_nIcon = 0;
    int m_nNum = 0;
};

// An item of the role, or one that is only shown from the tables.
class CItem : public CBaseObject {
public:
    struct SItemIcons {
        int itemId;
        int num;
    };

    virtual void Init(const dravel::gsp::Item& item, int bag);
    virtual void InitBaseInfo(int id);
    void InitWithConfig(const dravel::gsp::item::citemattr& record);
    static bool IsPack(int id);  // whether the item contains others
    static std::vector<SItemIcons> GetPackContents(int id);
    // Returns the colour that an item of `camp` has for the role, or `color` for an item without a
    // camp.
    static int onRefreshColorWithCamp(int color, int camp);

    int m_nScore = 0;
    std::wstring m_strName;
    int m_nBag = 0;
    int m_nSort = 0;
    std::wstring m_strDescribe;
    std::wstring m_strDrop;
    bool m_bCanUse = false;
    int m_nCamp = NoCamp;
    std::vector<SItemIcons> m_vecItemIcons;

protected:
    // Reads the data that only this kind of item has, such as the level of a skill.
    virtual void MakeTips(const ZERU::Octets&) {}

private:
    bool TakeTableValues();  // false when the table lacks the id
};

class CSkillItem : public CItem {
public:
    void Init(const dravel::gsp::Item& item, int bag) override;
    void InitBaseInfo(int id) override;
    void MakeTips(const ZERU::Octets& tips) override;
    void getPassiveSkillEffect(StatPercents& effect) const;
    bool isPassive() const;

    int8_t m_nLevel = 1;
    int8_t m_nRefine = 0;
    int32_t m_nThird = 0;
    int m_nStrength = 0;
    int m_nNextStrength = 0;
    int m_nJingValue[3] = {};
    int m_nJingPercent[3] = {};
    bool m_bHeroBound = false;

private:
    void RefreshInfo();
};

class CEquipItem : public CItem {
public:
    void Init(const dravel::gsp::Item& item, int bag) override;

    int16_t m_nLevel = 0;
    int8_t m_nRefine = 0;
    int16_t m_nThird = 0;
    int m_nPosition = 0;  // 1 weapon, 2 armour, 3 horse
    BattleStats m_stats;
    BattleStats m_nextLevel;
    BattleStats m_nextRefine;

private:
    void MakeTips(const ZERU::Octets& tips) override;
    void RefreshInfo();
};

class CSoulItem : public CItem {
public:
    void Init(const dravel::gsp::Item& item, int bag) override;

    int m_nHeroID = 0;  // the hero that these souls make
    int m_nNeedNum = 0;
};

// Fragments of one item. m_nNum is how many the bag holds, or, after Init() with a table record,
// how many make the item.
class CChipsItem : public CItem {
public:
    void Init(const dravel::gsp::Item& item, int bag) override;
    void Init(const dravel::gsp::chips::CChips& record);
    int GetType() const { return m_nChipsType; }

    int m_nChipsType = 0;
    int m_nItemSn = 0;  // the item that these fragments make
    int m_nNeedNum = 0;
};

class CShopItem : public CItem {
public:
    using CItem::Init;
    void Init(const dravel::gsp::item::cshopconfig& record);
    int GetType() const { return m_nShopType; }

    int m_nShopType = 0;
    int m_nPrice = 0;
    int m_nRewardColor = 0;
};

class CVipShopItem : public CItem {
public:
    using CItem::Init;
    void Init(const dravel::gsp::game::cvipstore& record);

    int m_nVip = 0;
    int m_nType = 0;
    int m_nPrice = 0;
    int m_nBoughtNum = 0;
    int m_nStoreNum = 0;
    int m_nItemColor = 0;
};
