/*
 * Holds the client's copy of the role and answers questions about it. SetRoleDetail() stores what
 * the server sent, and InitRoleDetail() then builds the bags, heroes and shop offers from it, so
 * the two must run in that order. Run() is called with the length of each frame; it moves the
 * copied server time on, asks for due game modes and reports a new day. Queries about items go
 * through getItemColumn(), which gives null for a bag that does not exist, and queries about the
 * level go through FindLevel(), so both have a fallback for missing data.
 */
#include "game/role/CMainRoleDataManager.h"

#include <algorithm>
#include <utility>

#include "config/attr.h"
#include "config/chips.h"
#include "config/game.h"
#include "config/item.h"
#include "config/task.h"
#include "game/role/EventPlays.h"
#include "game/role/ItemIds.h"
#include "game/role/RoleMessages.h"
#include "game/shell/CGameApplication.h"
#include "game/shell/CNetConnection.h"
#include "game/shell/Journey.h"
#include "game/shell/ui/CGameUImanager.h"
#include "game/shell/ui/CIconManager.h"
#include "game/shell/ui/CUIRenderEffect.h"
#include "protocols/Item.h"
#include "protocols/Play.h"
#include "protocols/Role.h"
#include "util/TimeText.h"

using namespace dravel::gsp;

namespace {

// In milliseconds. Clamping to it keeps the later additions of frame lengths far from the limit of
// int64_t.
constexpr int64_t LatestTime = 253402300799999;  // the end of the year 9999

// The table answers an unknown id with a record whose id is -1. This turns it into null, so that
// callers can choose their own fallback.
const attr::clevelconfig* FindLevel(int level) {
    const attr::clevelconfig& record = attr::GetclevelconfigTableInstance().getRecorder(level);
    return record.id == -1 ? nullptr : &record;
}

// 30 of 120 gives "30/120" and a ratio of 0.25. A value above the limit gives a ratio above 1, and
// a limit of 0 gives 0 instead of a division by zero.
std::wstring FillText(int value, int limit, float& ratio) {
    ratio = limit == 0 ? 0 : static_cast<float>(value) / limit;
    return std::to_wstring(value) + L"/" + std::to_wstring(limit);
}

}  // namespace

// Plays the effect of a new level. Fires `shown` when the effect has ended, or at once when it
// cannot be played.
class CMainRoleDataManager::LevelUpEffectNotify : public CUIEffectNotify {
public:
    // Only a reference is kept, so the event must outlive this object.
    explicit LevelUpEffectNotify(const CBroadcastEvent& shown) : m_shown(shown) {}
    ~LevelUpEffectNotify() override {
        // The effect may still be playing and would otherwise call back into a deleted object.
        if (m_effect) m_effect->RemoveNotify(this);
    }

    void Play(CGameUImanager& ui) {
        // Drops an effect that is still running without firing `shown` for it, so that a quick
        // second level leads to one event, not two.
        Stop(ui);
        m_effect =
            ui.AddUIEffect(nullptr, L"geffect/ui/renwushengji/renwushengji", false, 0, 0, this);
        if (!m_effect) m_shown.Bingo();
    }

    // The engine deletes a removed effect only later, so the effect must forget this object now.
    void Stop(CGameUImanager& ui) {
        if (!m_effect) return;
        m_effect->RemoveNotify(this);
        // m_effect is already null when the UI starts to remove the effect.
        ui.RemoveUIEffect(nullptr, std::exchange(m_effect, nullptr));
    }

    void OnEnd(Vendrake::IEffect* effect) override {
        CUIEffectNotify::OnEnd(effect);
        // Cleared before the event fires, because a listener may call Play() again. Clearing it
        // afterwards would lose the pointer to the new effect.
        m_effect = nullptr;
        m_shown.Bingo();
    }
    // An effect that is deleted before its end is only forgotten; `shown` does not fire.
    void OnDelete(Vendrake::IEffect*) override { m_effect = nullptr; }

private:
    const CBroadcastEvent& m_shown;
    Vendrake::IEffect* m_effect = nullptr;
};

CMainRoleDataManager::CMainRoleDataManager()
    : m_pLevelUpEffect(std::make_unique<LevelUpEffectNotify>(m_eventLevelUpShown)),
      m_handlers(BindRoleMessages(*this)) {
    // Holds until SetRoleDetail() brings the server's own value.
    m_roleDetail.shieldState = ShieldStates::Shielded;
}

// Defined here because the unique_ptr can delete a LevelUpEffectNotify only where that class is
// complete.
CMainRoleDataManager::~CMainRoleDataManager() = default;

// --- The role

void CMainRoleDataManager::SetRoleDetail(const RoleDetail& role) {
    // Compares with the former role, so it has to come before m_roleDetail is overwritten. When
    // the same role comes back, for instance over a new connection, its RoleValues and stages are
    // kept.
    if (role.roleId != m_roleDetail.roleId) {
        static_cast<RoleValues&>(*this) = {};
        m_stages.Clear();
    }
    // A request sent over a former connection may stay unanswered, so AskForDuePlays() may repeat
    // it.
    for (EventPlayInfo& play : m_vecEventPlayInfos) play.asked = false;
    m_roleDetail = role;
    // This time may be negative, so it is clamped on both sides, whereas the server time starts at
    // 0.
    m_roleDetail.topBarTime = std::clamp(role.topBarTime, -LatestTime, LatestTime);
    // The assignment above has copied the time as it came; this replaces it with the clamped one.
    SetServerTime(role.serverTime);
}

void CMainRoleDataManager::SetServerTime(int64_t time) {
    m_roleDetail.serverTime = std::clamp<int64_t>(time, 0, LatestTime);
}

void CMainRoleDataManager::InitRoleDetail() {
    if (m_roleDetail.roleId <= 0) return;
    initHeroVal();
    RefreshRoleExData();
    m_mapBeautySkin.clear();
    InitBagInfo();
    m_heroColumn.Init(m_roleDetail.heroes);
    m_shopItemColumn.Init(item::GetcshopconfigTableInstance());
    m_vipShopItemColumn.Init(game::GetcvipstoreTableInstance());
    // Needs the columns that InitBagInfo() has just made.
    SortBag();
    // The first Run() compares with this time. An older one could make it report a new day at
    // once.
    m_nLastDayTime = m_roleDetail.serverTime;
    m_nNewLevel = 0;
}

void CMainRoleDataManager::RefreshRoleExData() {
    const attr::clevelconfig* const level = FindLevel(m_roleDetail.level);
    // With an unknown level the former limits stay.
    if (!level) return;
    m_nMaxTili = level->tili;
    m_nMaxHuoli = level->huoli;
}

// Advances the copy of the server's time by the length of the frame. That may be wrong after a very
// long frame, so the server is asked for its time then.
void CMainRoleDataManager::Run(int now, int delta) {
    constexpr unsigned LongFrame = 10000;
    m_nFrameTime = delta;
    m_nFrameNow = now;
    // Fires during login too. The frame's values are set before it, so listeners can read them.
    m_eventFrame.Bingo();
    if (GetGameApplication()->GetGameState() == CGameApplication::StateLogin) return;

    // The cast turns a negative length into a huge number, -1 into 4294967295, so a clock that
    // went backwards also leads to a request.
    if (static_cast<unsigned>(delta) > LongFrame)
        GetJourney().Refresh([] { SendToServer(CGameTime()); });
    m_eventFrameEnd.Bingo();
    // Works with the time at the end of the former frame, as this frame's length is added only
    // below.
    RefreshEventPlayTime();
    const int64_t time = m_roleDetail.serverTime += delta;
    if (BWLD_UTILS::InTheSameDay(m_nLastDayTime, time, m_roleDetail.dayHourOffset)) return;
    // Stored before anyone is told, so that the following frames of the same day return above.
    m_nLastDayTime = time;
    // Our time may be ahead of the server's. Then the server's answer sets it back, and
    // m_eventDayChange is fired again.
    GetJourney().Refresh([this] {
        SendToServer(CGameTime());
        m_eventDayChange.Bingo();
    });
}

int CMainRoleDataManager::GetCurMaxBattleHeroNum() const {
    const attr::clevelconfig* const level = FindLevel(m_roleDetail.level);
    // Without a record for the level one hero can still fight, while GetMaxViceHeroNum() then
    // allows none.
    return level ? level->canzhan : 1;
}

int CMainRoleDataManager::GetMaxViceHeroNum() const {
    const attr::clevelconfig* const level = FindLevel(m_roleDetail.level);
    return level ? level->fujiang : 0;
}

std::wstring CMainRoleDataManager::GetExpText(float& ratio) const {
    const attr::clevelconfig* const level = FindLevel(m_roleDetail.level);
    // For an unknown level the text is empty and `ratio` is left untouched, so callers should set
    // it beforehand. The next two methods do the same.
    return level ? FillText(m_roleDetail.exp, level->levelexp, ratio) : L"";
}

std::wstring CMainRoleDataManager::GetTiliText(float& ratio) const {
    const attr::clevelconfig* const level = FindLevel(m_roleDetail.level);
    return level ? FillText(m_roleDetail.tili, level->tili, ratio) : L"";
}

std::wstring CMainRoleDataManager::GetHuoliText(float& ratio) const {
    const attr::clevelconfig* const level = FindLevel(m_roleDetail.level);
    return level ? FillText(m_roleDetail.huoli, level->huoli, ratio) : L"";
}

// --- Items

void CMainRoleDataManager::InitBagInfo() {
    // Every column is dropped first, so a bag that the server no longer lists ends up null. Item
    // pointers handed out earlier must not be used after this.
    for (auto& column : m_pItemColumn) column.reset();
    for (const auto& [bag, items] : m_roleDetail.bags)
        if (bag >= 0 && bag < BagCount)
            m_pItemColumn[bag] = std::make_unique<ItemColumn>(bag, items);
}

ItemColumn* CMainRoleDataManager::getItemColumn(int bag) const {
    // Also takes the -1 that GetBagTypeByID() returns for ids without a bag.
    return bag >= 0 && bag < BagCount ? m_pItemColumn[bag].get() : nullptr;
}

CItem* CMainRoleDataManager::GetItemByKey(int bag, int key) const {
    const ItemColumn* const column = getItemColumn(bag);
    return column ? column->GetItemByKey(key) : nullptr;
}

void CMainRoleDataManager::AddItems(int bag, const std::vector<Item>& items) {
    // Items for a bag without a column are dropped; no column is made for them.
    if (ItemColumn* column = getItemColumn(bag)) column->AddItems(items);
}

void CMainRoleDataManager::RemoveItem(int bag, int key) {
    if (ItemColumn* column = getItemColumn(bag)) column->RemoveItem(key);
}

std::vector<CItem*> CMainRoleDataManager::GetItemsByBag(int bag) const {
    const ItemColumn* const column = getItemColumn(bag);
    return column ? column->GetItems() : std::vector<CItem*>();
}

std::vector<CItem*> CMainRoleDataManager::GetItemsByBaseID(int bag, int id) const {
    const ItemColumn* const column = getItemColumn(bag);
    return column ? column->GetItemsByBaseID(id) : std::vector<CItem*>();
}

int CMainRoleDataManager::GetItemNumByBaseID(int bag, int id) const {
    const ItemColumn* const column = getItemColumn(bag);
    return column ? column->GetItemNumByBaseID(id) : 0;
}

int CMainRoleDataManager::GetItemNumByBaseIDs(const std::vector<int>& ids, int refine) const {
    int count = 0;
    for (int id : ids) {
        // `refine` applies to items in bags only, as heroes are counted without it. An id that is
        // listed twice counts twice.
        if (const ItemColumn* column = getItemColumn(GetBagTypeByID(id)))
            count += column->GetItemNumByBaseID(id, refine);
        else if (FamilyOf(id) == ItemFamily::Hero)
            count += m_heroColumn.GetHeroNumByBaseID(id);
    }
    return count;
}

std::vector<CItem*> CMainRoleDataManager::GetEquipItemsByPos(int position) const {
    std::vector<CItem*> items = GetItemsByBag(BagTypes::Equipment);
    const auto isElsewhere = [position](const CItem* item) {
        // The cast relies on the equipment bag holding nothing but CEquipItem objects.
        // GetChipsItems() relies on the same for fragments.
        return static_cast<const CEquipItem*>(item)->m_nPosition != position;
    };
    items.erase(std::remove_if(items.begin(), items.end(), isElsewhere), items.end());
    return items;
}

std::vector<CChipsItem*> CMainRoleDataManager::GetChipsItems() const {
    std::vector<CChipsItem*> chips;
    for (CItem* item : GetItemsByBag(BagTypes::Fragments))
        chips.push_back(static_cast<CChipsItem*>(item));
    return chips;
}

bool CMainRoleDataManager::onShowSuiPianFree() const {
    const std::vector<CChipsItem*> chips = GetChipsItems();
    return std::any_of(chips.begin(), chips.end(), [](const CChipsItem* item) {
        // The needed number is 0 for a colour without an entry; without the check for it any such
        // fragment would count as complete.
        return item->m_nColor <= 4 && item->m_nNeedNum > 0 && item->m_nNum >= item->m_nNeedNum;
    });
}

void CMainRoleDataManager::SortBag() {
    for (int bag : {BagTypes::Items, BagTypes::Equipment, BagTypes::Skills})
        if (ItemColumn* column = getItemColumn(bag)) column->Sort();
}

int CMainRoleDataManager::GetBagTypeByID(int id) {
    // Has to come first: fragments of equipment and skills share the families of the whole items
    // and would otherwise land in their bags.
    if (IsSuiPianId(id)) return BagTypes::Fragments;
    switch (FamilyOf(id)) {
        case ItemFamily::Goods:
            return BagTypes::Items;
        case ItemFamily::Equipment:
            return BagTypes::Equipment;
        case ItemFamily::Skill:
            return BagTypes::Skills;
        case ItemFamily::Soul:
            return BagTypes::Souls;
        case ItemFamily::Common:
            return BagTypes::Common;
        default:
            return -1;
    }
}

bool CMainRoleDataManager::IsSuiPianId(int id) {
    const int camp = CampOf(id);
    // The last two digits of the id. Equipment of camps 1 to 6 has its fragments at 51 to 68;
    // skills have them at 51 to 86, or 51 to 56 for camp 7.
    const int place = id % 100;
    switch (FamilyOf(id)) {
        case ItemFamily::Equipment:
            return camp >= 1 && camp <= 6 && place > 50 && place <= 68;
        case ItemFamily::Skill:
            return camp >= 1 && camp <= 7 && place > 50 && place <= (camp == 7 ? 56 : 86);
        case ItemFamily::Common:
            return id > 7000 && id <= 7050;
        default:
            return false;
    }
}

int CMainRoleDataManager::getSoulNeedNumWithColor(int id, int color) {
    const item::citemattr& record = item::GetcitemattrTableInstance().getRecorder(id);
    // Ordered by colour: 1 takes par6, 4 takes par2. Other colours give 0, which means that no
    // number is known.
    const int needs[] = {record.par6, record.par5, record.par4, record.par2};
    return color >= 1 && color <= 4 ? needs[color - 1] : 0;
}

int CMainRoleDataManager::getSuiPianNeedNumWithColor(int id, int color) {
    const chips::CChips& record = chips::GetCChipsTableInstance().getRecorder(id);
    // Colours 1 to 4 run backwards from num4 to num1, but colour 5 takes num5.
    const int needs[] = {record.num4, record.num3, record.num2, record.num1, record.num5};
    return color >= 1 && color <= 5 ? needs[color - 1] : 0;
}

void CMainRoleDataManager::InitChipsItemColumn() {
    // Holds the fragments of the table, not those in the bag. InitRoleDetail() does not fill it,
    // so it needs a call of its own.
    m_chipsItemColumn.Init(chips::GetCChipsTableInstance());
}

int CMainRoleDataManager::GetItemBuyNums(int id) const {
    const auto found = m_mapBuyNums.find(id);
    return found == m_mapBuyNums.end() ? 0 : found->second;
}

void CMainRoleDataManager::RefreshBuyItemNums(const std::map<int32_t, int8_t>& bought) {
    // A count replaces the former one and is not added to it. Items that `bought` does not mention
    // keep theirs.
    for (const auto& [item, count] : bought) m_mapBuyNums[item] = count;
}

// --- The campaign

// Each pair of camps has two maps: one for odd chapters, one for even ones. A map is cut into one
// picture for each battle. The pictures are numbered from the last battle to the first.
const GUI::Image* CMainRoleDataManager::getImageStrWithGuankaId(int battleId, int& position) const {
    // `position` is left untouched in this case.
    if (m_roleDetail.camp < 1 || m_roleDetail.camp > 6) return nullptr;
    // Camp 3 and battle 123: pair 1, chapter 12 is even, battle 3. That gives number 7, map 2 * 1
    // + 1 + 1 = 4 and the position record 47.
    const int pair = (m_roleDetail.camp - 1) / 2;
    const bool second = battleId / 10 % 2 == 0;
    const int battle = battleId % 10;
    const int number = 10 - battle;
    const int map = 2 * pair + 1 + second;
    position = task::GetcguankapositionTableInstance().getRecorder(10 * map + number).position;

    // A pair's pictures lie on three sheets, the middle one shared: the first map has 1 to 6 on
    // the first sheet and the rest on the second, the second map has 1 to 3 on the second and the
    // rest on the third. The example above gives 3 + 1 + 1 = 5 and the picture "4p7".
    const int sheet = 3 * pair + second + (number > (second ? 3 : 6));
    return CIconManager::GetInstance()->GetImageByPath(
        "fubenimg" + std::to_string(sheet), std::to_string(map) + "p" + std::to_string(number));
}

int CMainRoleDataManager::onGetMaxJuqingNum() const {
    const std::vector<int> stories = idsOf(task::GetcjuqingconfigTableInstance());
    // Takes the last id for the highest, so it relies on idsOf() returning them in ascending
    // order.
    return stories.empty() ? 0 : stories.back();
}

// --- Game modes that are not always open

int CMainRoleDataManager::GetStatusOfEventPlay(int playId) const {
    return StatusOfPlay(m_vecEventPlayInfos, playId);
}

void CMainRoleDataManager::SetStatusOfEventPlay(int playId, int status, int64_t time) {
    // The whole entry is replaced, not just its status, so `asked` returns to its initial value
    // and AskForDuePlays() can ask again for the new time. An unknown mode is appended.
    const auto known = std::find_if(m_vecEventPlayInfos.begin(), m_vecEventPlayInfos.end(),
                                    [playId](const auto& play) { return play.playId == playId; });
    (known == m_vecEventPlayInfos.end() ? m_vecEventPlayInfos.emplace_back() : *known) = {
        playId, status, time};
}

void CMainRoleDataManager::RefreshEventPlayTime() {
    AskForDuePlays(m_vecEventPlayInfos, m_roleDetail.serverTime);
}

// --- News, beauties, and a level gained

bool CMainRoleDataManager::HasNews(News place, int row) const {
    // Links the ids in m_vecNotifyIds to places in the UI. Row 0 in a query means the whole place:
    // Activities with row 0 has news if one of its six entries does, with row 2 only for SignIn.
    static constexpr struct {
        int id;
        News place;
        int row;
    } All[] = {
        {NewsIds::Rewards, News::SignIn, 0},
        {NewsIds::Ladder, News::Ladder, 0},
        {NewsIds::Friends, News::Friends, 0},
        {NewsIds::FreeDraw, News::Shop, 0},
        {NewsIds::Meal, News::Activities, 1},
        {NewsIds::SignIn, News::Activities, 2},
        {NewsIds::LevelGift, News::Activities, 3},
        {NewsIds::TopUp, News::Activities, 4},
        {NewsIds::MonthCard, News::Activities, 6},
        {NewsIds::Spending, News::Activities, 7},
        {NewsIds::Wheel, News::LuckyWheel, 0},
        {NewsIds::FirstExtraWheel, News::LuckyWheel, 1},
        {NewsIds::FirstExtraWheel + 1, News::LuckyWheel, 2},
        {NewsIds::FirstExtraWheel + 2, News::LuckyWheel, 3},
        {NewsIds::TrainingHall, News::Stronger, 1},
        {NewsIds::Fragments, News::Stronger, 2},
        {NewsIds::RaidBoss, News::Stronger, 3},
    };
    // At level 1 the shop shows no news, even when the server has announced a free draw.
    if (place == News::Shop && m_roleDetail.level <= 1) return false;
    return std::any_of(std::begin(All), std::end(All), [&](const auto& news) {
        return news.place == place && (row == 0 || news.row == row) &&
               std::find(m_vecNotifyIds.begin(), m_vecNotifyIds.end(), news.id) !=
                   m_vecNotifyIds.end();
    });
}

void CMainRoleDataManager::RefreshBeautySkinInfo(const hero::BeautySkinInfo& info) {
    // InitRoleDetail() clears this map, so entries have to arrive after it.
    m_mapBeautySkin[info.beautyId] = info;
}

void CMainRoleDataManager::onPlayLevelUpEffect() {
    if (auto* ui = CGameUImanager::GetInstance()) m_pLevelUpEffect->Play(*ui);
}

void CMainRoleDataManager::StopLevelUpEffect() {
    // Stopping does not fire m_eventLevelUpShown.
    if (auto* ui = CGameUImanager::GetInstance()) m_pLevelUpEffect->Stop(*ui);
}
