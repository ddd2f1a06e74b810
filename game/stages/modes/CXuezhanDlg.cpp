/*
 * Runs a chain of battles: the player picks one of three opponents, chooses a boost after a
 * victory, claims awards for points and looks at a ranking. Four pages stand behind three tabs,
 * since the choice of an opponent and the choice of a boost share one. Clicks and tabs only send
 * requests; which page appears depends on the server's message. Each message handler first stores
 * its data in members and then calls ShowPage(), which fills the page from them, so this order has
 * to be kept.
 */
#include "game/stages/modes/CXuezhanDlg.h"

#include "config/battle.h"
#include "config/item.h"
#include "config/Numbers.h"
#include "config/task.h"
#include "game/events/RewardCells.h"
#include "game/heroes/HeroViews.h"
#include "game/home/shared/Openers.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "game/role/battle/CBattlePrepare.h"
#include "game/role/ItemCells.h"
#include "game/shell/CNetConnection.h"
#include "game/shell/ui/CIconManager.h"
#include "game/stages/PlayModes.h"
#include "GUI/include/elements/ItemCell.h"
#include "GUI/include/SafeNumbers.h"
#include "util/MessageText.h"

using namespace dravel::gsp;
using namespace dravel::gsp::fight::msg;
using StringCover::getMessageString;

namespace {

// The award page and the ranking page fill this same list, so it stands twice in Panels.
constexpr const char* List = "xuezhan/case/image/list";
// The panel of each page, in the order of Page.
constexpr const char* Panels[] = {"xuezhan/case/image/buff", "xuezhan/case/image/zhandou", List,
                                  List};
constexpr const char* Heading = "xuezhan/case/image/zhandou/title";
constexpr const char* Advice = "xuezhan/case/image/zhandou/text2";
constexpr const char* FallenPanel = "xuezhan/case/image/zhandou/textback2";
constexpr const char* FallenText = "xuezhan/case/image/zhandou/text";
constexpr const char* ReviveButton = "xuezhan/case/image/shibai/fuhuo1";

constexpr struct {
    const char* picture;
    const char* button;
} Opponents[] = {
    {"xuezhan/case/image/zhandou/roleback/role", "xuezhan/case/image/zhandou/choose0"},
    {"xuezhan/case/image/zhandou/roleback1/role", "xuezhan/case/image/zhandou/choose1"},
    {"xuezhan/case/image/zhandou/roleback2/role", "xuezhan/case/image/zhandou/choose2"}};

// The kind goes into the request and is also the key for m_boosts. The bonus names the field of
// m_info that holds the total so far.
constexpr struct {
    uint8_t kind;
    float fight::BloodBaseInfo::*bonus;
    const char* total;
    const char* offer;
    const char* button;
} Boosts[] = {{1, &fight::BloodBaseInfo::armyBonus, "xuezhan/caseback/case4/bingtext",
               "xuezhan/case/image/buff/binglitext", "xuezhan/case/image/buff/binglitisheng"},
              {2, &fight::BloodBaseInfo::attackBonus, "xuezhan/caseback/case4/gongtext",
               "xuezhan/case/image/buff/gongjitext", "xuezhan/case/image/buff/gongjitisheng"},
              {3, &fight::BloodBaseInfo::defendBonus, "xuezhan/caseback/case4/fangtext",
               "xuezhan/case/image/buff/fangyutext", "xuezhan/case/image/buff/fangyutisheng"},
              {4, &fight::BloodBaseInfo::wisdomBonus, "xuezhan/caseback/case4/jitext",
               "xuezhan/case/image/buff/jilvetext", "xuezhan/case/image/buff/jilvetisheng"}};

// The dialog's tabs, in the order in which its buttons "up" and "down" go through them.
constexpr struct {
    int name;  // id of the tab's text, for SetMessage()
    // Asks for the tab's data. The tab changes in ShowPage() when the answer is there, so m_tab
    // stays the old one until then.
    void (*ask)();
} Tabs[] = {{200, [] { SendToServer(CGetBloodRankList()); }},
            {BattleMessage, [] { SendToServer(CEnterBloodBattle()); }},
            {199, [] { SendToServer(CEnterBloodAward()); }}};

enum Text {
    FreeLifeMessage = 190,
    LifePriceMessage = 191,
    RiseMessage = 192,
    BuyLifeMessage = 193,
    NoLifeMessage = 194,
    RepeatablePriceMessage = 196,
    FixedPriceMessage = 197,
    PointsMessage = 217,
    BestMessage = 328,
    BattlesMessage = 329,
    TodayMessage = 330,
    SoFarMessage = 331,
    BoostMessage = 332,
};
enum AwardKind { FixedAward, RepeatableAward };
// One shape for the records of both award tables. The id is looked up in the table of its kind, so
// the request has to carry both.
struct Award {
    int item;
    int price;
    int count;
    bool claimable;
    AwardKind kind;
    int id;
};

std::wstring BattlesText(int message, int battles) {
    return getMessageString(message) + std::to_wstring(battles) + getMessageString(BattlesMessage);
}

// A row with one role of the ranking.
class CXuezhanroleUnit : public PaneItemUnit {
public:
    CXuezhanroleUnit(int64_t index, fight::BloodRankRole role)
        : PaneItemUnit(index, "xuezhanrole.layout"), m_role(std::move(role)) {}

    void InitSelf() override {
        PaneItemUnit::InitSelf();
        // The place in the list is the rank, so the server's order has to be kept: row 0 is rank
        // 1.
        const int rank = static_cast<int>(GetIndex()) + 1;
        SetPlainText(Child("xuezhanrole/back/name"), m_role.name);
        SetNumber(Child("xuezhanrole/back/level"), m_role.level);
        SetNumber(Child("xuezhanrole/back/num"), rank);
        SetNumber(Child("xuezhanrole/back/num1"), m_role.value);
        if (const auto& prizes = task::GetcxuezhanpaimingTableInstance(); prizes.hasRecorder(rank))
            Child("xuezhanrole/back/reward")->setText(prizes.getRecorder(rank).describe);
        ShowFirstHero();
        OnClick("xuezhanrole/back/go", [this] { WatchRole(m_role.roleId); });
    }

private:
    // The layout has three cells for heroes, because the ranking of the raid boss uses it too. Here
    // only the first cell is shown.
    void ShowFirstHero() {
        Child("xuezhanrole/back/item1")->hide();
        Child("xuezhanrole/back/item2")->hide();
        for (const auto& [id, color] : m_role.heroes)
            if (item::GetcheroconfigTableInstance().hasRecorder(id))
                return ShowHead(Child<GUI::ItemCell>("xuezhanrole/back/item"), id, color);
    }

    fight::BloodRankRole m_role;
};

// A row with one award for points.
class CXuezhanitemUnit : public PaneItemUnit {
public:
    CXuezhanitemUnit(int64_t index, const Award& award)
        : PaneItemUnit(index, "xuezhanitem.layout", true) {
        const item::citemattr& record = item::GetcitemattrTableInstance().getRecorder(award.item);
        Child("xuezhanitem/name")->setText(record.name);
        // Without a record the button is off and gets no handler, and the rest of the row is left
        // as the layout has it.
        Child("xuezhanitem/buy")->setEnabled(award.claimable && record.id != -1);
        if (record.id == -1) return;

        SetItemCellAttr(Child<GUI::ItemCell>("xuezhanitem/item"), record.icon, record.color,
                        award.count);
        SetMessage(Child("xuezhanitem/text"),
                   award.kind == FixedAward ? FixedPriceMessage : RepeatablePriceMessage,
                   {std::to_wstring(award.price)});
        Child("xuezhanitem/name11")->setText(DescribeItem(record, award.count));
        CGetBloodAward request;
        request.repeatable = award.kind != FixedAward;
        // Ids travel as one byte, so those in the award tables have to stay within 0 to 255.
        request.awardId = static_cast<uint8_t>(award.id);
        // The lambda keeps its own copy, because the local request ends with the constructor.
        OnClick("xuezhanitem/buy", [request] { SendAndWait(request); });
    }
};

}  // namespace

void CXuezhanDlg::OnCreate() {
    CDialog::OnCreate();
    ShowBarsOfMode(false);

    for (const auto& boost : Boosts) {
        CAddBloodEffect request;
        request.kind = boost.kind;
        if (GUI::Window* const button = FindChild(boost.button))
            OnClick(button, [request] { SendAndWait(request); });
    }
    OnClick(ReviveButton, [] { SendAndWait(CReliveBloodFight()); });
    int number = 0;
    for (const auto& opponent : Opponents) {
        // Each lambda gets its own copy of the number, from 1 to 3, when it is made; the counter
        // itself is gone once OnCreate() returns.
        const auto fight = [this, chosen = ++number] { sendFight(chosen); };
        OnClick(opponent.picture, fight);
        OnClick(opponent.button, fight);
    }
    // The target is worked out at the click, from the tab shown then. RefreshTopShow() uses the
    // same steps for the texts of the two buttons, so change both places together.
    OnClick("xuezhan/case/up", [this] { Tabs[TabAfter(TabCount - 1)].ask(); });
    OnClick("xuezhan/case/down", [this] { Tabs[TabAfter(1)].ask(); });

    for (const char* panel : Panels) Child(panel)->hide();
    Child(FallenPanel)->setAlwaysOnTop(true);
    Child(Advice)->setAlwaysOnTop(true);
    m_list.SetPane(Child(List));
    RefreshTopShow();
    On(MainRole().m_eventDayChange, [this] {
        // The braces set the first field and give the others their defaults, so counter1 has to
        // stay the first field of the struct.
        m_info = {m_info.counter1};  // on a new day, only the longest chain is kept
        Tabs[m_tab].ask();
    });
    SendToServer(CEnterBloodBattle());
}

// --- Messages of the server

void CXuezhanDlg::ShowBattle(const SEnterBloodFight& battle) {
    m_info = battle.info;
    InitBattleID(battle.opponent1, battle.opponent2, battle.opponent3, battle.reviveCounter);
    ShowPage(BattlePage);
}

void CXuezhanDlg::ShowBoosts(const SEnterBloodEffect& offer) {
    m_info = offer.info;
    m_boosts = offer.boosts;
    m_difficultyStars = offer.difficultyStars;
    m_rewardStars = offer.rewardStars;
    ShowPage(BoostPage);
}

// Leaves m_info alone, so the header goes on showing the battles and bonuses of the last battle or
// boost message.
void CXuezhanDlg::ShowAwards(const SEnterBloodAward& awards) {
    InitReward(awards.repeatableAwards, awards.fixedAwards, awards.points);
    ShowPage(AwardPage);
}

void CXuezhanDlg::ShowRanking(const SSendBloodRankList& ranking) {
    InitRankList(ranking.roles);
    ShowPage(RankingPage);
}

void CXuezhanDlg::InitBattleID(int first, int second, int third, int revivals) {
    m_opponents = {first, second, third};
    m_revivals = revivals;
}

void CXuezhanDlg::InitReward(const std::map<uint8_t, int32_t>& repeatable,
                             const std::list<uint8_t>& fixed, int points) {
    m_repeatableAwards = repeatable;
    m_fixedAwards = fixed;
    m_points = points;
}

void CXuezhanDlg::InitRankList(const std::vector<fight::BloodRankRole>& roles) {
    m_ranking = roles;
    if (roles.empty()) ShowTip(EmptyRankingMessage);
}

// --- The header and the tabs

void CXuezhanDlg::ShowPage(int page) {
    static constexpr struct {
        void (CXuezhanDlg::*fill)();
        Tab tab;
    } Pages[] = {{&CXuezhanDlg::RefreshBuff, BattleTab},
                 {&CXuezhanDlg::RefreshZhandou, BattleTab},
                 {&CXuezhanDlg::RefreshDuihuan, AwardTab},
                 {&CXuezhanDlg::RefreshPaihang, RankingTab}};
    // The page is the index into Pages and Panels, so a value outside them has to stop here.
    if (page < BoostPage || page > RankingPage) return;
    for (const char* panel : Panels) Child(panel)->hide();
    // Runs before the page is filled, because RefreshBuff() replaces the heading that is set here.
    ShowHeader(page);
    // Removes the rows of another tab. This needs the old m_tab, which is therefore set only after
    // the fill; RefreshTopShow() reads the new one and comes last.
    if (m_tab != Pages[page].tab) m_list.ClearPane();
    const auto fill = Pages[page].fill;
    (this->*fill)();
    m_tab = Pages[page].tab;
    Child(Panels[page])->show();
    RefreshTopShow();
}

void CXuezhanDlg::ShowHeader(int page) {
    Child("xuezhan/case/case4/text")
        ->setText(page == AwardPage ? getMessageString(PointsMessage, std::to_wstring(m_points))
                                    : BattlesText(BestMessage, m_info.counter1));
    Child("xuezhan/case/case4/text1")->setText(BattlesText(TodayMessage, m_info.counter2));
    // Bonuses are fractions shown in percent: 0.25 * 1000 / 10 gives 25.
    for (const auto& boost : Boosts)
        SetPlainText(FindChild(boost.total),
                     L"+" + StringCover::NumTowstring(m_info.*boost.bonus * 1000 / 10) + L"%");
    Child(Heading)->setText(BattlesText(SoFarMessage, m_info.counter2));
}

void CXuezhanDlg::RefreshTopShow() {
    SetMessage(Child("xuezhan/case/name1"), Tabs[m_tab].name);
    Child("xuezhan/case/up")->setText(PageButtonText(Tabs[TabAfter(TabCount - 1)].name));
    Child("xuezhan/case/down")->setText(PageButtonText(Tabs[TabAfter(1)].name));
    Child(Advice)->setVisible(m_tab == BattleTab);
}

// --- The battle

void CXuezhanDlg::RefreshZhandou() {
    // A negative number means that the role has not fallen; 0 and above count the new lives taken
    // so far.
    Child(FallenPanel)->setVisible(m_revivals >= 0);
    Child(Advice)->show();
    if (m_revivals >= 0) ShowRevival();
    RefreshBattleShow();
}

// The first new life of a day is free.
void CXuezhanDlg::ShowRevival() {
    const auto& prices = task::GetchuifuconfigTableInstance().getRecorder(LifePrices).price;
    // With three prices, 0 lives taken means a free one, 1 to 3 cost prices[0] to prices[2], and
    // at 4 nothing more is offered. The cast needs a number that is not negative, which
    // RefreshZhandou() sees to.
    const bool isOffered = static_cast<size_t>(m_revivals) <= prices.size();
    Child(ReviveButton)->setEnabled(isOffered);
    SetMessage(Child(ReviveButton), m_revivals == 0 ? RiseMessage : BuyLifeMessage);
    if (m_revivals == 0 || !isOffered)
        return SetMessage(Child(FallenText), isOffered ? FreeLifeMessage : NoLifeMessage);
    // The return above leaves only numbers from 1 to the count of prices, so the index fits. With
    // 2 lives taken, the text names life 3 and its price, prices[1].
    SetMessage(Child(FallenText), LifePriceMessage,
               {std::to_wstring(m_revivals + 1), std::to_wstring(prices[m_revivals - 1])});
}

void CXuezhanDlg::RefreshBattleShow() {
    const auto& battles = battle::GetcbattlexuezhanTableInstance();
    // Stops at the first opponent without a record; its picture and those after it stay as they
    // were.
    for (size_t i = 0; i < m_opponents.size() && battles.hasRecorder(m_opponents[i]); ++i)
        SetPicture(Child(Opponents[i].picture), CIconManager::GetInstance()->GetRoleBigByInd(
                                                    battles.getRecorder(m_opponents[i]).pic));
}

void CXuezhanDlg::sendFight(int opponent) {
    // Static, so the request outlives this call. The opponent counts from 1, as OnCreate() numbers
    // them.
    static CBeginBloodFight request;
    request.opponent = static_cast<uint8_t>(opponent);
    CBattlePrepare::NewInstance().setProtocol(request);
}

// --- The boosts after a battle

// Shows the result of the first victory in numbers, and of later ones in stars.
void CXuezhanDlg::RefreshBuff() {
    const bool isFirst = m_info.counter2 == 1;
    Child("xuezhan/case/image/buff/top1")->setVisible(isFirst);
    Child("xuezhan/case/image/buff/top")->setVisible(!isFirst);
    if (isFirst) {
        SetNumber(Child("xuezhan/case/image/buff/top1/pingjia11"), m_difficultyStars);
        SetNumber(Child("xuezhan/case/image/buff/top1/pingjia111"), m_rewardStars);
    } else {
        ShowStars();
    }
    for (const auto& boost : Boosts)
        if (GUI::Window* const offer = FindChild(boost.offer))
            offer->setText(getMessageString(BoostMessage) +
                           StringCover::NumTowstring(m_boosts[boost.kind]) + L"%");
    Child(Heading)->setText(L"属性提升");
}

void CXuezhanDlg::ShowStars() {
    // The middle row is the reward divided by the difficulty: 6 reward stars at difficulty 2 give
    // 3. A difficulty of 0 would divide by zero, so it gives no star.
    const struct {
        const char* name;
        int windows;
        int stars;
    } rows[] = {{"nandustar", 3, m_difficultyStars},
                {"pingjiastar", 3, m_difficultyStars > 0 ? m_rewardStars / m_difficultyStars : 0},
                {"rewardstar", 9, m_rewardStars}};
    // Each window of a row is set, not just the lit ones, since an earlier victory may have shown
    // more: 2 stars of 3 show the windows 0 and 1 and hide 2. A number above the count of windows
    // lights the whole row.
    for (const auto& row : rows)
        for (int star = 0; star < row.windows; ++star)
            Child("xuezhan/case/image/buff/top/" + (row.name + std::to_string(star)))
                ->setVisible(star < row.stars);
}

float CXuezhanDlg::GetBoostValue(float bonus, int number) const {
    if (bonus == 0) return static_cast<float>(number) / 300;
    const double tenths = (3 - m_info.armyBonus) / 3 * 0.01 * m_rewardStars * 1000;
    return static_cast<float>(GUI::toWhole<int>(tenths)) / 10;
}

// --- The awards and the ranking

// Lists the fixed awards that can be claimed, the next fixed one, and then the repeatable awards.
void CXuezhanDlg::RefreshDuihuan() {
    std::vector<Award> awards;
    const auto& fixed = task::GetcxuezhangudingTableInstance();
    for (const int id : m_fixedAwards) {
        if (!fixed.hasRecorder(id)) continue;
        const auto& award = fixed.getRecorder(id);
        awards.push_back({award.item, award.price, 1, true, FixedAward, id});
    }
    // Takes the first award, in the order of idsOf(), that costs more than the points held: with
    // 50 points and prices of 20, 40, 60 and 80 it is the one for 60. It is the nearest one only
    // while prices rise in that order. Awards within the points are passed over, as those that can
    // be claimed are listed above.
    for (const int id : idsOf(fixed)) {
        const auto& award = fixed.getRecorder(id);
        if (award.price <= m_points) continue;
        awards.push_back({award.item, award.price, 1, false, FixedAward, id});
        break;
    }

    const auto& repeatable = task::GetcxuezhanxunhuanTableInstance();
    for (const int id : idsOf(repeatable)) {
        const auto& award = repeatable.getRecorder(id);
        if (award.enable != 1) continue;
        // The map holds the awards that are due, with their count. Other enabled ones are listed
        // too, with a count of 0 and the button off. The key is one byte, like the id in the
        // request.
        const auto due = m_repeatableAwards.find(static_cast<uint8_t>(id));
        const bool isDue = due != m_repeatableAwards.end();
        awards.push_back(
            {award.item, award.price, isDue ? due->second : 0, isDue, RepeatableAward, id});
    }
    m_list.Fill<CXuezhanitemUnit>(awards);
}

void CXuezhanDlg::RefreshPaihang() {
    m_list.Fill<CXuezhanroleUnit>(m_ranking);
}

std::vector<MessageBinding> BindBloodBattleMessages() {
    // CEnterBloodBattle has two possible answers, a battle or the boosts after a victory, so it
    // stands twice, once for each handler.
    return {OpensWith<CEnterBloodBattle>(&CXuezhanDlg::ShowBattle),
            OpensWith<CEnterBloodBattle>(&CXuezhanDlg::ShowBoosts),
            OpensWith<CEnterBloodAward>(&CXuezhanDlg::ShowAwards),
            OpensWith<CGetBloodRankList>(&CXuezhanDlg::ShowRanking)};
}
