#pragma once

#include <array>
#include <list>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "game/role/CHero.h"
#include "game/role/CItem.h"
#include "game/role/CStages.h"
#include "game/shell/CBroadcastEvent.h"
#include "protocols/Heroes.h"

namespace GUI {
class Image;
}
namespace Vendrake {
class IEffect;
}

// The one model of the role that is logged in. The server's messages keep it current; dialogs read
// it, and observe the events to hear of changes. One instance, made at start-up; main thread only.
class CMainRoleDataManager {
public:
    static CMainRoleDataManager* GetInstance();  // null before start-up has made it
    static void CreateInstance();
    static void RemoveInstance();

    CBroadcastEvent m_eventItemChange;
    CBroadcastEvent m_eventAttrChange;
    CBroadcastEvent m_eventHeroChange;
    CBroadcastEvent m_eventTroopChange;
    CBroadcastEvent m_eventStageChange;
    CBroadcastEvent m_eventStageBattleChange;
    CBroadcastEvent m_eventDayChange;

    // --- The role. A record whose id is not positive stands for no role.
    void SetRoleDetail(const dravel::gsp::RoleDetail& role);
    void InitRoleDetail();  // builds the model from the record
    void RefreshRoleExData();
    dravel::gsp::RoleDetail& GetRoleDetail() { return m_roleDetail; }
    const dravel::gsp::RoleDetail& GetRoleDetail() const { return m_roleDetail; }
    void Run(int now, int delta);  // each frame, in milliseconds

    int GetMaxTili() const { return m_nMaxTili; }
    int GetMaxHuoli() const { return m_nMaxHuoli; }
    int GetCurMaxBattleHeroNum() const;
    int GetMaxViceHeroNum() const;
    // For the status bar: "value/limit", and how full it is.
    std::wstring GetExpText(float& ratio) const;
    std::wstring GetTiliText(float& ratio) const;
    std::wstring GetHuoliText(float& ratio) const;

    // --- Items
    ItemColumn* getItemColumn(int bag) const;
    CItem* GetItemByKey(int bag, int key) const;
    void AddItems(int bag, const std::vector<dravel::gsp::Item>& items);
    void RemoveItem(int bag, int key);
    std::vector<CItem*> GetItemsByBag(int bag) const;
    std::vector<CItem*> GetItemsByBaseID(int bag, int id) const;
    int GetItemNumByBaseID(int bag, int id) const;
    int GetItemNumByBaseIDs(const std::vector<int>& ids,
                            int refine = -1) const;  // heroes count too
    std::vector<CItem*> GetEquipItemsByPos(int position) const;
    std::vector<CChipsItem*> GetChipsItems() const;
    bool onShowSuiPianFree() const;  // some fragments are enough to compose
    void SortBag();
    static int GetBagTypeByID(int id);  // -1 for none
    static bool IsSuiPianId(int id);
    static int getSoulNeedNumWithColor(int id, int color);
    static int getSuiPianNeedNumWithColor(int id, int color);
    ShopItemColumn& GetShopItemColumn() { return m_shopItemColumn; }
    ChipsItemColumn& GetChipsItemColumn() { return m_chipsItemColumn; }
    VipShopItemColumn& GetVipShopItemColumn() { return m_vipShopItemColumn; }
    int GetItemBuyNums(int id) const;
    void RefreshBuyItemNums(const std::map<int32_t, int8_t>& bought);

    // --- Heroes and the line-up, whose places count from 0
    CHeroColumn& GetHeroColumn() { return m_heroColumn; }
    void RefreshTroops(const std::list<dravel::gsp::Troop>& troops);
    int GetHeroKeyInTroopListByPos(int pos) const;  // 0 for none
    int GetHeroPosInTroopList(int heroKey) const;   // -1 for none
    int GetViceHeroKeyByPos(int pos, int n) const;  // -1 for none
    CHero* GetViceHeroByPos(int pos, int n) const;
    int GetViceHeroPosByKey(int key) const;
    int GetSkillPosInTroopList(int skillKey) const;
    int GetEquipByWhichHero(int equipKey) const;  // the hero's key, 0 for nobody
    int GetSkillByWhichHero(int skillKey) const;
    CEquipItem* GetTroopEquipByPos(int pos, int slot) const;  // 1 weapon, 2 armour, 3 horse
    int getAllBattleNum() const;
    int getHeroBattleNum(int heroKey) const;
    int GetHeroStarNum(const CHero* hero) const;
    // With equipment, vice heroes, bonds and passive skills.
    BattleStats GetHeroInfoInTroop(int heroKey, int pos, int& score,
                                   std::list<CHeroRelation>& relations) const;

    // --- The campaign
    CStages& GetStages() { return m_stages; }
    const GUI::Image* getImageStrWithGuankaId(int stageId, int& position) const;
    int onGetMaxJuqingNum() const;

    // --- What a camp, 1 to 6, makes of colours, item ids and stats
    float getAttribute(int camp) const;
    int getColorWithCamp(int camp, int color) const;
    int getOtherColorWithCamp(int fromCamp, int camp, int color) const;
    int getColorWithIdAndCamp(int id, int camp) const;
    int getItemIdWithIdAndDis(int id, int index) const;
    int getCampWithItemidAndDis(int id, int index) const;
    int getColor(int id, int color) const;
    std::wstring GetCampName(int camp) const;
    std::string GetCampIcon(int camp) const;  // "set:… image:…"
    std::string GetCampIconSelected(int camp) const;
    std::string GetCampIconBig(int camp) const;

    // --- News and beauties
    void SetNotifyIds(const std::vector<int32_t>& ids) { m_vecNotifyIds = ids; }
    void onCheckNotifyShow();  // lights the marks of open dialogs
    void RefreshBeautySkinInfo(const dravel::gsp::hero::BeautySkinInfo& info);
    const std::map<int, dravel::gsp::hero::BeautySkinInfo>& GetBeautySkins() const {
        return m_mapBeautySkin;
    }
    void onPlayLevelUpEffect();

    bool GetMessageState() const { return m_bMessageState; }
    void SetMessageState(bool on) { m_bMessageState = on; }

    // Kept for dialogs while the role is logged in.
    int m_nMopUpNum = 0;
    int m_nResetNum = 0;
    int m_nNewLevel = 0;  // reached by the last level refresh
    std::array<int, 4> m_nTodayRecovered{};
    int64_t m_nTiliFullTime = 0;
    int64_t m_nHuoliFullTime = 0;

private:
    CMainRoleDataManager();
    ~CMainRoleDataManager();

    void OnChangeDay();
    void ClearValuesOfRole();  // what must not pass to the next role
    void initHeroVal();
    void InitBagInfo();
    const dravel::gsp::Troop* TroopAt(int pos) const;
    const dravel::gsp::Troop* TroopOf(int heroKey) const;

    static CMainRoleDataManager* m_pInstance;

    dravel::gsp::RoleDetail m_roleDetail;
    int m_nMaxTili = 0;
    int m_nMaxHuoli = 0;
    std::array<std::unique_ptr<ItemColumn>, BAG_COUNT> m_pItemColumn;
    CHeroColumn m_heroColumn;
    CStages m_stages;
    ShopItemColumn m_shopItemColumn;
    ChipsItemColumn m_chipsItemColumn;
    VipShopItemColumn m_vipShopItemColumn;
    std::map<int, dravel::gsp::hero::BeautySkinInfo> m_mapBeautySkin;
    std::vector<int32_t> m_vecNotifyIds;
    std::map<int32_t, int8_t> m_mapBuyNums;
    int64_t m_nLastDayTime = 0;
    bool m_bMessageState = false;
    Vendrake::IEffect* m_pLevelUpEffect = nullptr;
    std::array<std::array<float, 6>, 6> m_fCampAttr{};
};
