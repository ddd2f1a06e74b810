#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "protocols/Role.h"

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

enum BagType { BAG_ITEM = 1, BAG_SKILL, BAG_EQUIP, BAG_SOUL, BAG_FIVE, BAG_CHIPS, BAG_COUNT };

constexpr int NO_CAMP = 7;

// What an item cell can show: an item or a hero. Cells and dialogs keep the bag and key of what
// they show, not a pointer: the object may be gone with the next message.
class CBaseObject {
public:
    virtual ~CBaseObject() = default;

    int m_nID = 0;
    int m_nKey = 0;    // 0 for what the role does not own
    int m_nColor = 0;  // 1 to 7
    int m_nIcon = 0;
    int m_nNum = 0;
};

// An item in a bag, or one shown from the tables alone.
class CItem : public CBaseObject {
public:
    struct SItemIcons {
        int itemId;
        int num;
    };

    virtual void Init(const dravel::gsp::Item& item, int bag);
    virtual void InitBaseInfo(int id);
    void InitWithConfig(const dravel::gsp::item::citemattr& record);
    static std::vector<SItemIcons> GetPackContents(int id);  // of an item pack

    int m_nScore = 0;
    std::wstring m_strName;
    int m_nBag = 0;
    int m_nSort = 0;
    std::wstring m_strDescribe;
    std::wstring m_strDrop;
    bool m_bCanUse = false;
    int m_nCamp = NO_CAMP;
    std::vector<SItemIcons> m_vecItemIcons;

protected:
    // Reads what the server says of this kind of item beyond its number; short data keeps what it
    // holds.
    virtual void MakeTips(const ZERU::Octets&) {}

private:
    friend class CHero;
    void TakeTableValues();
};

class CSkillItem : public CItem {
public:
    void Init(const dravel::gsp::Item& item, int bag) override;
    void InitBaseInfo(int id) override;
    void MakeTips(const ZERU::Octets& tips) override;
    void getPassiveSkillEffect(double& army, double& attack, double& defend, double& wisdom) const;
    bool isPassive() const;

    int m_nLevel = 1;
    int m_nRefine = 0;
    int m_nThird = 0;
    int m_nStrength = 0;
    int m_nNextStrength = 0;
    int m_nJingValue[3] = {};
    int m_nJingPercent[3] = {};
    bool m_bHeroBound = false;

private:
    void RefreshInfo();
};

struct BattleStats {
    int army = 0;
    int attack = 0;
    int defend = 0;
    int wisdom = 0;
    int speed = 0;
};

class CEquipItem : public CItem {
public:
    void Init(const dravel::gsp::Item& item, int bag) override;
    void MakeTips(const ZERU::Octets& tips) override;

    int m_nLevel = 0;
    int m_nRefine = 0;
    int m_nThird = 0;
    int m_nPosition = 0;  // 1 weapon, 2 armour, 3 horse
    BattleStats m_stats;
    BattleStats m_nextLevel;
    BattleStats m_nextRefine;

private:
    void RefreshInfo();
};

class CSoulItem : public CItem {
public:
    void Init(const dravel::gsp::Item& item, int bag) override;

    int m_nHeroID = 0;  // that the souls make
    int m_nNeedNum = 0;
};

// A fragment in the bag, or a set of fragments from the table.
class CChipsItem : public CItem {
public:
    using CItem::Init;
    void Init(const dravel::gsp::chips::CChips& record);

    int m_nChipsType = 0;
    int m_nItemSn = 0;  // what it composes into
    int m_nNeedNum = 0;
};

class CShopItem : public CItem {
public:
    using CItem::Init;
    void Init(const dravel::gsp::item::cshopconfig& record);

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

// The items of one bag, in its order.
class ItemColumn {
public:
    ItemColumn(int bag, const dravel::gsp::Bag& items);

    void AddItems(const std::vector<dravel::gsp::Item>& items);  // or renews those it has
    void RemoveItem(int key);
    CItem* GetItemByKey(int key) const;
    std::vector<CItem*> GetItems() const;
    std::vector<CItem*> GetItemsByBaseID(int id) const;
    // Without a refine grade every piece counts; with one, equipment of that grade alone.
    int GetItemNumByBaseID(int id, int refine = -1) const;
    int GetItemNumByBaseIDWithoutEquiped(int id, int refine = -1) const;
    std::vector<CItem*> GetItemsSortByColor(bool descending) const;
    void Sort();

private:
    std::unique_ptr<CItem> GetNewItem() const;  // null for a bag that has no objects

    int m_nBag;
    std::vector<std::unique_ptr<CItem>> m_vecItems;
};

// Offers made from a whole table, in its order.
template <class T> class OfferColumn {
public:
    void Init();
    void Clear() { m_vecItems.clear(); }
    T* GetItemByKey(int key) const {
        for (const auto& item : m_vecItems)
            if (item->m_nKey == key) return item.get();
        return nullptr;
    }
    const std::vector<std::unique_ptr<T>>& GetItems() const { return m_vecItems; }
    std::vector<T*> GetItems(int type) const;

protected:
    std::vector<std::unique_ptr<T>> m_vecItems;
};

using ShopItemColumn = OfferColumn<CShopItem>;
using ChipsItemColumn = OfferColumn<CChipsItem>;

class VipShopItemColumn : public OfferColumn<CVipShopItem> {
public:
    void RefreshBuyNum(const std::map<int32_t, int8_t>& bought);
};
