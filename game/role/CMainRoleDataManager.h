#pragma once

#include <array>
#include <list>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "game/role/CHero.h"
#include "game/role/CStages.h"
#include "game/role/ItemColumn.h"
#include "game/shell/CBroadcastEvent.h"
#include "game/shell/CSingleton.h"
#include "protocols/Handlers.h"
#include "protocols/Heroes.h"

namespace GUI {
class Image;
}
namespace dravel::gsp::item {
struct TradeInfo;
}

// Parts of the game whose buttons are marked while there is something new behind them.
enum class News { SignIn, Ladder, Friends, Shop, Activities, LuckyWheel, Stronger };

// One of the four places for heroes in training.
struct TrainingPlace {
    enum State { Busy, Free, Locked };

    int64_t endTime = 0;
    State state = Busy;
};

// A game mode that is not always open.
struct EventPlayInfo {
    int playId = 0;
    int status = 0;  // above 0: the game asks for the next status at `time`
    int64_t time = 0;
    bool asked = false;  // whether the server was asked for the next status
};

// Values of the role that RoleDetail does not have. Dialogs also keep here what they need when they
// open again. All values are reset when another role enters. Times are the server's, in
// milliseconds.
struct RoleValues {
    std::map<int, dravel::gsp::hero::BeautySkinInfo> m_mapBeautySkin;
    std::map<int32_t, int8_t> m_mapBuyNums;  // how many were bought, by the offer's id
    std::vector<int32_t> m_vecNotifyIds;     // NewsIds: the features that have news
    // How often stamina, vigour, ladder fights and attempts to snatch fragments were bought today,
    // in this order. The server does not report the number for vigour, so it stays 0.
    std::array<int, 4> m_nTodayRecovered{};
    int m_nMopUpNum = 0;
    int m_nResetNum = 0;
    int m_nNewLevel = 0;  // gained, but not yet shown to the player; 0: none
    bool m_bMessageState = false;
    std::vector<EventPlayInfo> m_vecEventPlayInfos;

    int64_t m_nTiliFullTime = 0;
    int64_t m_nHuoliFullTime = 0;
    int64_t m_nLastBeautyVisit = 0;
    int m_nBeautyVisits = 0;  // today
    // The player recruits heroes by gold, silver and copper draws. These are the times from which
    // the next draw of each kind is free.
    std::array<int64_t, 3> m_nSolderGetFreeTimePoint{};
    // In the same order. Only the number for copper has a meaning: how many free draws were used on
    // the day m_nSolderGetDay.
    std::array<int, 3> m_nSolderGetFreeUseTimes{};
    int64_t m_nSolderGetDay = 0;  // in days since 1970
    int64_t m_nHeroDrawnAt = 0;   // time of a hero draw whose card is still hidden; 0: none
    std::array<TrainingPlace, 4> m_CurDoTasks{};
    std::vector<int> m_vecEndTaskIDs;  // training tasks begun today
    int64_t m_nTaskBegunAt = 0;        // start of a training whose result is still hidden; 0: none
    std::vector<dravel::gsp::item::TradeInfo> m_vecTrades;  // offers of the market
    // The keys of the heroes in the line-up that was saved last. Emptied when SRefreshTroops
    // arrives.
    std::list<int32_t> m_listSavedTroop;

    int m_nLastBattleId = -1;  // the battle of the campaign that the player chose last
    int m_nCampWarState = -1;
    // The milliseconds for which m_nCampWarState still lasts, counted from m_nCampWarToldAt.
    int m_nCampWarTime = -1;
    int64_t m_nCampWarToldAt = 0;
    int m_nCampWarChoice = -1;
    // From the server's last report on the end of a camp war. 1 to 6: the camp that
    // CZhenyingFightChooseDlg marks with a bonus.
    int m_nCampWarEndValue = 0;
    bool m_bCampWarCheers = false;  // whether the role cheers automatically
    int m_nEquipTab = 0;            // 0: all equipment; 1: weapons; 2: armour; 3: horses
    // What the middle of the home screen shows. 0: the picture that leads to the activities;
    // otherwise the hero's place in the line-up, counted from 1.
    int m_nHomeHero = 0;
    bool m_bHomeHeroMoves = false;
    int m_nWheelKind = -1;
    int m_nMarkedLevel = 0;      // the role's level when the marks on buttons were last checked
    bool m_bAwaitsBill = false;  // whether an order for real money awaits its bill
    bool m_bOpensTopUp = false;  // whether the next list of activities opens with the top-up
    float m_fVipListPosition = 0;
};

// The data model of the role that is logged in. Messages of the server keep it current; dialogs
// read it, and observe the events to learn of changes. One instance, made at start-up; main thread
// only.
//
// Messages of the server can delete items and heroes, so keep their keys, not pointers.
class CMainRoleDataManager : public CSingleton<CMainRoleDataManager>, public RoleValues {
public:
    CMainRoleDataManager();
    ~CMainRoleDataManager();

    CBroadcastEvent m_eventItemChange;
    CBroadcastEvent m_eventAttrChange;
    CBroadcastEvent m_eventHeroChange;
    CBroadcastEvent m_eventTroopChange;
    CBroadcastEvent m_eventStageChange;
    CBroadcastEvent m_eventStageBattleChange;
    CBroadcastEvent m_eventDayChange;
    CBroadcastEvent m_eventNewsChange;
    CBroadcastEvent m_eventLevelUpShown;  // the effect of a new level has ended, or cannot be shown
    CBroadcastEvent m_eventFrame;         // each frame, for dialogs that move or count down
    // Fired after m_eventFrame, before the server time advances. Not fired in
    // CGameApplication::StateLogin.
    CBroadcastEvent m_eventFrameEnd;

    // --- The role. There is none while the id in its record is 0 or less.
    void SetRoleDetail(const dravel::gsp::RoleDetail& role);
    void InitRoleDetail();  // creates the role's items and heroes from its record
    void RefreshRoleExData();
    dravel::gsp::RoleDetail& GetRoleDetail() { return m_roleDetail; }
    const dravel::gsp::RoleDetail& GetRoleDetail() const { return m_roleDetail; }
    void Run(int now, int delta);                      // called each frame; times in milliseconds
    int GetFrameTime() const { return m_nFrameTime; }  // milliseconds since the last frame
    float GetFrameSeconds() const { return float(m_nFrameTime) / 1000; }
    int GetFrameNow() const { return m_nFrameNow; }  // time of this frame, in milliseconds
    // Clamps the time to the years up to 9999, so that sums with it cannot overflow.
    void SetServerTime(int64_t time);

    int GetMaxTili() const { return m_nMaxTili; }
    int GetMaxHuoli() const { return m_nMaxHuoli; }
    int GetCurMaxBattleHeroNum() const;
    int GetMaxViceHeroNum() const;
    // These return the text "value/limit". `ratio` becomes value / limit. When the table lacks the
    // role's level, the text is empty and `ratio` stays.
    std::wstring GetExpText(float& ratio) const;
    std::wstring GetTiliText(float& ratio) const;
    std::wstring GetHuoliText(float& ratio) const;

    // --- Items
    ItemColumn* getItemColumn(int bag) const;  // null when the role has no such bag
    CItem* GetItemByKey(int bag, int key) const;
    void AddItems(int bag, const std::vector<dravel::gsp::Item>& items);
    void RemoveItem(int bag, int key);
    std::vector<CItem*> GetItemsByBag(int bag) const;
    std::vector<CItem*> GetItemsByBaseID(int bag, int id) const;
    int GetItemNumByBaseID(int bag, int id) const;
    // `ids` may also name heroes. Equipment counts only if its refine grade is `refine`; -1: any
    // grade.
    int GetItemNumByBaseIDs(const std::vector<int>& ids, int refine = -1) const;
    std::vector<CItem*> GetEquipItemsByPos(int position) const;
    std::vector<CChipsItem*> GetChipsItems() const;
    bool onShowSuiPianFree() const;  // whether fragments suffice for an item of colour 1 to 4
    void SortBag();
    static int GetBagTypeByID(int id);  // -1 for an id that no bag can hold
    static bool IsSuiPianId(int id);
    static int getSoulNeedNumWithColor(int id, int color);
    static int getSuiPianNeedNumWithColor(int id, int color);
    ShopItemColumn& GetShopItemColumn() { return m_shopItemColumn; }
    ChipsItemColumn& GetChipsItemColumn() { return m_chipsItemColumn; }
    VipShopItemColumn& GetVipShopItemColumn() { return m_vipShopItemColumn; }
    void InitChipsItemColumn();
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
    int GetEquipByWhichHero(int equipKey) const;  // the key of the hero that wears it; 0: nobody
    int GetSkillByWhichHero(int skillKey) const;
    CEquipItem* GetTroopEquipByPos(int pos, int slot) const;  // slots: 1 weapon, 2 armour, 3 horse
    int getAllBattleNum() const;
    int getHeroBattleNum(int heroKey) const;
    int GetHeroStarNum(const CHero* hero) const;
    // Sets `stats` to the hero's values with the equipment, vice heroes, bonds and passive skills
    // of a place in the line-up. This is the hero's own place or the place `pos`, whichever comes
    // first; with -1, only the hero's own place counts. Returns false when there is no such place
    // or hero. Adds the active bonds to `relations`; the bonds that it already holds count too.
    bool GetHeroInfoInTroop(int heroKey, int pos, BattleStats& stats,
                            std::list<CHeroRelation>& relations) const;
    // Computes the battle value of a line-up that the server may not know yet. getAllBattleNum()
    // adds up the values that the server has sent.
    int GetBattleNumOf(const std::list<dravel::gsp::Troop>& troops) const;

    // --- The campaign
    CStages& GetStages() { return m_stages; }
    const GUI::Image* getImageStrWithGuankaId(int battleId, int& position) const;
    int onGetMaxJuqingNum() const;

    // --- Game modes that are not always open
    int GetStatusOfEventPlay(int playId) const;  // -1 until the server has sent it
    void SetStatusOfEventPlay(int playId, int status, int64_t time);
    void RefreshEventPlayTime();

    // --- How a camp, 1 to 6, changes colours, item ids and stats
    float getAttribute(int camp) const;
    int getColorWithCamp(int camp, int color) const;
    int getOtherColorWithCamp(int fromCamp, int camp, int color) const;
    int getColorWithIdAndCamp(int camp, int color, int itemId) const;
    int getItemIdWithIdAndDis(int index, int id) const;
    bool getCampWithItemidAndDis(int index, int id) const;
    // For an item of ItemFamily::Soul: the colour in which this role sees it, plus `base`.
    int getColor(int id, int base) const;
    // How a reward is shown to this role. Some rewards stand for a variant that depends on the
    // role's camp.
    struct ItemLook {
        int usedId = -1;  // -1: there is no such item
        int icon = 0;
        int color = 0;
        std::wstring name;
    };
    ItemLook getIconAndColorWithCfg(const dravel::gsp::item::citemattr& record, int index) const;

    static std::wstring GetCampName(int camp);
    // These two return names of images in m_strCampImageset, or an empty text for an unknown camp.
    static std::string GetCampKey(int camp);
    static std::string GetCampKeySelected(int camp);
    static constexpr const char* m_strCampImageset = "newcontrol13";
    // These return "set:… image:…", or an empty text for an unknown camp.
    static std::string GetCampIcon(int camp);
    static std::string GetCampIconSelected(int camp);
    static std::string GetCampIconBig(int camp);
    static std::wstring GetColorValue(int color);  // ARGB digits for an item's name in rich text

    // --- News, beauties, and a level gained
    void onCheckNotifyShow() { m_eventNewsChange.Bingo(); }  // call it when m_vecNotifyIds changes
    // Whether this part of the game has news. `row` limits that to one activity, one wheel or one
    // way to become stronger, by its number in the table of HasNews(); 0: any.
    bool HasNews(News place, int row = 0) const;
    void RefreshBeautySkinInfo(const dravel::gsp::hero::BeautySkinInfo& info);
    void onPlayLevelUpEffect();
    void StopLevelUpEffect();  // m_eventLevelUpShown is not fired then

    bool GetMessageState() const { return m_bMessageState; }
    void SetMessageState(bool on) { m_bMessageState = on; }

private:
    class LevelUpEffectNotify;

    void AddUpStats(const dravel::gsp::Troop& place, const std::list<dravel::gsp::Troop>& troops,
                    const CHero& hero, BattleStats& stats,
                    std::list<CHeroRelation>& relations) const;
    void initHeroVal();
    void InitBagInfo();

    dravel::gsp::RoleDetail m_roleDetail;
    int m_nMaxTili = 0;
    int m_nMaxHuoli = 0;
    static constexpr int BagCount = BagTypes::Fragments + 1;
    std::array<std::unique_ptr<ItemColumn>, BagCount> m_pItemColumn;
    CHeroColumn m_heroColumn;
    CStages m_stages;
    ShopItemColumn m_shopItemColumn;
    ChipsItemColumn m_chipsItemColumn;
    VipShopItemColumn m_vipShopItemColumn;
    int64_t m_nLastDayTime = 0;
    int m_nFrameTime = 0;
    int m_nFrameNow = 0;
    // The factors for the stats of heroes and items, by how near their camp is to the role's
    // (camps::Nearness).
    std::array<float, 6> m_fCampAttr{1, 0.9F, 0.7F, 0.7F, 0.6F, 0.5F};
    std::unique_ptr<LevelUpEffectNotify> m_pLevelUpEffect;
    std::vector<dravel::gsp::MessageBinding> m_handlers;
};
