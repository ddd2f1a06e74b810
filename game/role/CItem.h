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

// What an item cell can show: an item or a hero. Whoever shows one keeps its bag and key, not a
// pointer, and finds it again when it is needed: the object may be gone with the next message.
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
    static bool IsPack(int id);  // opens into other items
    static std::vector<SItemIcons> GetPackContents(int id);
    static int onRefreshColorWithCamp(int color, int camp);  // as the role sees it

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
    // Takes what the server says of this kind of item beyond its number.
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

    int m_nHeroID = 0;  // that the souls make
    int m_nNeedNum = 0;
};

// A fragment in the bag, or a set of fragments from the table.
class CChipsItem : public CItem {
public:
    void Init(const dravel::gsp::Item& item, int bag) override;
    void Init(const dravel::gsp::chips::CChips& record);
    int GetType() const { return m_nChipsType; }

    int m_nChipsType = 0;
    int m_nItemSn = 0;  // what it composes into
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
