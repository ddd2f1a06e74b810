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

// What leads to something new, and can bear a mark for it.
enum class News { SignIn, Ladder, Friends, Shop, Activities, LuckyWheel, Stronger };

// One of the four places for heroes in training.
struct TrainingPlace {
    enum State { Busy, Free, Locked };

    int64_t endTime = 0;
    State state = Busy;
};

// A way to play that opens and closes at set times.
struct EventPlayInfo {
    int playId = 0;
    int status = 0;  // above 0, it changes at that time
    int64_t time = 0;
    bool asked = false;  // for what comes after it
};

// Values of the role beside its record. Dialogs keep here what is to outlast them, but not the
// role: another one begins with new values. Times are the server's, in milliseconds.
struct RoleValues {
    std::map<int, dravel::gsp::hero::BeautySkinInfo> m_mapBeautySkin;
    std::map<int32_t, int8_t> m_mapBuyNums;  // by item, today
    std::vector<int32_t> m_vecNotifyIds;     // of what is new; see AddNews
    std::array<int, 4> m_nTodayRecovered{};  // of stamina, vigour, ladder fights and truces
    int m_nMopUpNum = 0;
    int m_nResetNum = 0;
    int m_nNewLevel = 0;  // reached since the last notice of it, or 0
    bool m_bMessageState = false;
    std::vector<EventPlayInfo> m_vecEventPlayInfos;

    int64_t m_nTiliFullTime = 0;
    int64_t m_nHuoliFullTime = 0;
    int64_t m_nLastBeautyVisit = 0;
    int m_nBeautyVisits = 0;                             // today
    std::array<int64_t, 3> m_nSolderGetFreeTimePoint{};  // of gold, silver and copper draws
    std::array<int, 3> m_nSolderGetFreeUseTimes{};       // of the free ones, on that day
    int64_t m_nSolderGetDay = 0;
    int64_t m_nHeroDrawnAt = 0;  // whose card is still hidden, or 0
    std::array<TrainingPlace, 4> m_CurDoTasks{};
    std::vector<int> m_vecEndTaskIDs;                       // of the training hall, done today
    int64_t m_nTaskBegunAt = 0;                             // whose result is still hidden, or 0
    std::vector<dravel::gsp::item::TradeInfo> m_vecTrades;  // of the market
    std::list<int32_t> m_listSavedTroop;  // its heroes, until the server sends a troop

    int m_nLastBattleId = -1;  // of the campaign
    int m_nCampWarState = -1;
    int m_nCampWarTime = -1;  // left of the state, when it was told
    int64_t m_nCampWarToldAt = 0;
    int m_nCampWarChoice = -1;
    int m_nCampWarEndValue = 0;     // the camp that offers a reward for joining it, or 0
    bool m_bCampWarCheers = false;  // by itself
    int m_nEquipTab = 0;            // 0 for all, or a place on the body
    int m_nHomeHero = 0;            // place in the line-up + 1, or 0
    bool m_bHomeHeroMoves = false;
    int m_nWheelKind = -1;
    int m_nMarkedLevel = 0;      // for which the marks were checked
    bool m_bAwaitsBill = false;  // for something that is sold for money
    bool m_bOpensTopUp = false;  // when the activities are shown next
    float m_fVipListPosition = 0;
};

// The one model of the role that is logged in. The server's messages keep it current; dialogs read
// it, and observe the events to hear of changes. One instance, made at start-up; main thread only.
//
// Items and heroes may go with any message: keep their bag and key.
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
    CBroadcastEvent m_eventLevelUpShown;  // its effect has ended: time for the notice
    CBroadcastEvent m_eventFrame;         // for dialogs that move or count down; see GetFrameTime
    CBroadcastEvent m_eventFrameEnd;      // after them, before the clock goes on

    // --- The role. A record whose id is not positive stands for no role.
    void SetRoleDetail(const dravel::gsp::RoleDetail& role);
    void InitRoleDetail();  // builds the model from the record
    void RefreshRoleExData();
    dravel::gsp::RoleDetail& GetRoleDetail() { return m_roleDetail; }
    const dravel::gsp::RoleDetail& GetRoleDetail() const { return m_roleDetail; }
    void Run(int now, int delta);                      // each frame, in milliseconds
    int GetFrameTime() const { return m_nFrameTime; }  // that this frame took
    float GetFrameSeconds() const { return float(m_nFrameTime) / 1000; }
    int GetFrameNow() const { return m_nFrameNow; }  // the engine's time of this frame
    void SetServerTime(int64_t time);  // within the calendar, so that sums with it cannot overflow

    int GetMaxTili() const { return m_nMaxTili; }
    int GetMaxHuoli() const { return m_nMaxHuoli; }
    int GetCurMaxBattleHeroNum() const;
    int GetMaxViceHeroNum() const;
    // For the status bar: "value/limit", and how full it is.
    std::wstring GetExpText(float& ratio) const;
    std::wstring GetTiliText(float& ratio) const;
    std::wstring GetHuoliText(float& ratio) const;

    // --- Items
    ItemColumn* getItemColumn(int bag) const;  // null for a bag that the role has not
    CItem* GetItemByKey(int bag, int key) const;
    void AddItems(int bag, const std::vector<dravel::gsp::Item>& items);
    void RemoveItem(int bag, int key);
    std::vector<CItem*> GetItemsByBag(int bag) const;
    std::vector<CItem*> GetItemsByBaseID(int bag, int id) const;
    int GetItemNumByBaseID(int bag, int id) const;
    // Heroes count too.
    int GetItemNumByBaseIDs(const std::vector<int>& ids, int refine = -1) const;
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
    int GetEquipByWhichHero(int equipKey) const;  // the hero's key, 0 for nobody
    int GetSkillByWhichHero(int skillKey) const;
    CEquipItem* GetTroopEquipByPos(int pos, int slot) const;  // 1 weapon, 2 armour, 3 horse
    int getAllBattleNum() const;
    int getHeroBattleNum(int heroKey) const;
    int GetHeroStarNum(const CHero* hero) const;
    // Adds up what the hero has in the line-up, with equipment, vice heroes, bonds and passive
    // skills. The active bonds are added to the relations; all that are there count. False when it
    // is not in there.
    bool GetHeroInfoInTroop(int heroKey, int pos, BattleStats& stats,
                            std::list<CHeroRelation>& relations) const;
    // What getAllBattleNum() would be with these in the line-up.
    int GetBattleNumOf(const std::list<dravel::gsp::Troop>& troops) const;

    // --- The campaign
    CStages& GetStages() { return m_stages; }
    const GUI::Image* getImageStrWithGuankaId(int battleId, int& position) const;
    int onGetMaxJuqingNum() const;

    // --- Timed plays
    int GetStatusOfEventPlay(int playId) const;  // -1 while the server has not told
    void SetStatusOfEventPlay(int playId, int status, int64_t time);
    void RefreshEventPlayTime();

    // --- What a camp, 1 to 6, makes of colours, item ids and stats
    float getAttribute(int camp) const;
    int getColorWithCamp(int camp, int color) const;
    int getOtherColorWithCamp(int fromCamp, int camp, int color) const;
    int getColorWithIdAndCamp(int camp, int color, int itemId) const;
    int getItemIdWithIdAndDis(int index, int id) const;
    bool getCampWithItemidAndDis(int index, int id) const;
    int getColor(int id, int base) const;  // of a soul
    // How a reward is shown to this role; some stand for a variant of the role's camp.
    struct ItemLook {
        int usedId = -1;  // -1: there is no such item
        int icon = 0;
        int color = 0;
        std::wstring name;
    };
    ItemLook getIconAndColorWithCfg(const dravel::gsp::item::citemattr& record, int index) const;

    static std::wstring GetCampName(int camp);
    // Its images in m_strCampImageset; the key names windows too.
    static std::string GetCampKey(int camp);
    static std::string GetCampKeySelected(int camp);
    static constexpr const char* m_strCampImageset = "newcontrol13";
    // "set:… image:…", or nothing for a camp that there is not
    static std::string GetCampIcon(int camp);
    static std::string GetCampIconSelected(int camp);
    static std::string GetCampIconBig(int camp);
    static std::wstring GetColorValue(int color);  // of an item's name in rich text

    // --- News, beauties, and a level gained
    void onCheckNotifyShow() { m_eventNewsChange.Bingo(); }  // after m_vecNotifyIds has changed
    // One row alone: a kind of activity, a wheel, an entry of the ways to become stronger.
    bool HasNews(News place, int row = 0) const;
    void RefreshBeautySkinInfo(const dravel::gsp::hero::BeautySkinInfo& info);
    void onPlayLevelUpEffect();
    void StopLevelUpEffect();  // no notice follows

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
    std::array<float, 6> m_fCampAttr{1, 0.9F, 0.7F, 0.7F, 0.6F, 0.5F};  // by nearness of the camp
    std::unique_ptr<LevelUpEffectNotify> m_pLevelUpEffect;
    std::vector<dravel::gsp::MessageBinding> m_handlers;
};
