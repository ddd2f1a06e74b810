/*
 * Drives a dialog with three pages: a boss to attack, a ranking of roles, and awards to buy.
 * Choosing a tab only notes the page in m_page and sends a request. The bindings at the end take
 * the answer to a Show method, which stores its data, sets m_page again and calls RefreshCurPage
 * to show the matching page. The data must be stored before that, since the Refresh methods read
 * the members. Beside this, a handler on the frame event counts down to the boss's escape and asks
 * for a new view when it is due.
 */
#include "game/stages/modes/CZhanmoDlg.h"

#include <algorithm>

#include "config/battle.h"
#include "config/game.h"
#include "config/item.h"
#include "game/events/RewardCells.h"
#include "game/home/shared/Openers.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "game/role/battle/CBattlePrepare.h"
#include "game/role/ItemCells.h"
#include "game/shell/CNetConnection.h"
#include "game/shell/Journey.h"
#include "game/shell/ui/CIconManager.h"
#include "game/stages/CStageInfoDlg.h"
#include "game/stages/PlayModes.h"
#include "GUI/include/elements/GroupButton.h"
#include "GUI/include/elements/ItemCell.h"
#include "protocols/Role.h"
#include "util/MessageText.h"
#include "util/TimeText.h"

using namespace dravel::gsp;
using namespace dravel::gsp::play;
using StringCover::getMessageString;

namespace {

constexpr const char* BossTab = "zhanmo/case/image/zhandou/title1";
constexpr const char* BossPage = "zhanmo/case/image/zhandou";
constexpr const char* RankingPage = "zhanmo/case/image/ranking";
constexpr const char* ExchangePage = "zhanmo/case/image/reward";
constexpr const char* AttackButton = "zhanmo/case/image/zhandou/start";
constexpr const char* BossPicture = "zhanmo/case/image/zhandou/boss";
constexpr const char* HonourLabel = "zhanmo/case/case4/text1";
constexpr const char* HonourValue = "zhanmo/case/case4/rongyao";

constexpr int LevelsOfBoss = 1000;  // the id of a boss's record is boss * 1000 + level

enum Messages {
    RulesMessage = 352,
    HonourMessage = 373,
    TotalHonourMessage = 374,
    RowHonourMessage = 375,
    PriceMessage = 392,
};

// A row with a role of the ranking and its first three heroes. The blood battle uses the same
// layout.
class CNormalroleUnit : public PaneItemUnit {
public:
    CNormalroleUnit(int64_t index, RankInfo role)
        : PaneItemUnit(index, "xuezhanrole.layout"), m_role(std::move(role)) {}

    void InitSelf() override {
        PaneItemUnit::InitSelf();
        SetPlainText(Child("xuezhanrole/back/name"), m_role.name);
        SetNumber(Child("xuezhanrole/back/level"), m_role.level);
        // The place is the row's index plus 1, so it follows the order of the server's list: index
        // 0 shows 1.
        SetNumber(Child("xuezhanrole/back/num"), GetIndex() + 1);
        Child("xuezhanrole/back/num1")->hide();
        Child("xuezhanrole/back/num11")->hide();
        Child("xuezhanrole/back/rongyao")
            ->setText(getMessageString(RowHonourMessage) + std::to_wstring(m_role.honour));
        ShowHeroes();
        OnClick("xuezhanrole/back/go", [this] { WatchRole(m_role.roleId); });
    }

private:
    // One iterator runs through the heroes across the three cells and steps over ids that the hero
    // table lacks, so the known heroes fill the cells without a gap. With a known, an unknown and
    // another known hero, the first two cells are filled and the third stays empty.
    void ShowHeroes() {
        const auto& table = item::GetcheroconfigTableInstance();
        auto hero = m_role.heroes.begin();
        for (const GUI::String name :
             {"xuezhanrole/back/item", "xuezhanrole/back/item1", "xuezhanrole/back/item2"}) {
            auto* const cell = Child<GUI::ItemCell>(name);
            GUI::Window* const head = Child(name + "/small");
            cell->show();
            cell->SetBackGroundImage(CellBackground.imageset, CellBackground.image);
            head->setProperty("Image", "");

            while (hero != m_role.heroes.end() && !table.hasRecorder(hero->first)) ++hero;
            // Not a break: the cells after this one still have to be shown and emptied.
            if (hero == m_role.heroes.end()) continue;
            ShowHero(cell, head, table.getRecorder(hero->first), hero->second);
            ++hero;
        }
    }

    static void ShowHero(GUI::ItemCell* cell, GUI::Window* head, const item::cheroconfig& hero,
                         int color) {
        const CellImage frame = GetItemFrameImage(color);
        if (hero.color > 0) cell->SetBackGroundImage(frame.imageset, frame.image);
        if (hero.icon > 0)
            SetPicture(head, CIconManager::GetInstance()->GetRoleHeadByID(hero.icon));
    }

    RankInfo m_role;
};

// A row with an award that is paid for with honour. The blood battle uses the same layout.
class CNormalitemUnit : public PaneItemUnit {
public:
    // The request is completed here, so the button can send it unchanged. The honour is the amount
    // at the time when the list was filled, and InitSelf compares it once with the price.
    CNormalitemUnit(int64_t index, int awardId, int8_t kind, int honour)
        : PaneItemUnit(index, "xuezhanitem.layout"), m_honour(honour) {
        m_request.awardId = awardId;
        m_request.kind = kind;
    }

    void InitSelf() override {
        PaneItemUnit::InitSelf();
        // ShowExchange has dropped awards without a record, but not awards whose item is unknown.
        // For these the table gives an item with the id -1, and the row hides.
        const auto& award = game::GetchuodongduihuanTableInstance().getRecorder(m_request.awardId);
        const auto& item = item::GetcitemattrTableInstance().getRecorder(award.jiangliid);
        if (item.id == -1) return GetWindow()->hide();

        Child("xuezhanitem/name")->setText(item.name);
        SetItemCellAttr(Child<GUI::ItemCell>("xuezhanitem/item"), item.icon, item.color,
                        award.jianglinum);
        SetNumber(Child("xuezhanitem/text"), award.tiaojianshuliang);
        Child("xuezhanitem/text")->hide();
        Child("xuezhanitem/star")->hide();
        Child("xuezhanitem/text1")
            ->setText(std::to_wstring(award.tiaojianshuliang) + getMessageString(PriceMessage));
        Child("xuezhanitem/name11")->setText(DescribeItem(item, award.jianglinum));

        GUI::Window* const buy = Child("xuezhanitem/buy");
        // Honour equal to the price is enough: at a price of 300, 300 enables the button and 299
        // does not.
        buy->setEnabled(m_honour >= award.tiaojianshuliang);
        SetMessage(buy, ExchangeMessage);
        OnClick(buy, [this] { SendAndWait(m_request); });
    }

private:
    CExchange m_request;
    int m_honour;
};

void Attack() {
    // Static, so the request still exists after Attack has returned and the battle is being
    // prepared.
    static const raidboss::CAttack Request;
    CBattlePrepare::NewInstance().setProtocol(Request);
}

}  // namespace

void CZhanmoDlg::OnCreate() {
    CDialog::OnCreate();
    ShowBarsOfMode();
    // Selected before BindTab adds its handlers, so this does not set off a request. OnCreate
    // sends the first one itself further down.
    Child<GUI::GroupButton>(BossTab)->setSelected(true);
    BindTab("zhanmo/case/up", Page::Ranking);
    BindTab(BossTab, Page::Boss);
    BindTab("zhanmo/case/down", Page::Exchange);
    OnClick(AttackButton, [] { Attack(); });
    OnClick("zhanmo/case/image/zhandou/start1", [] { ShowRules(RulesMessage); });
    OnClick("zhanmo/case/image/zhandou/noboss/start", [] { CStageInfoDlg::ShowLastStage(); });

    m_rankingRows.SetPane(Child(RankingPage));
    m_awardRows.SetPane(Child(ExchangePage));
    m_awardRows.m_iShowMoreIndex = 1;
    On(MainRole().m_eventFrame, &CZhanmoDlg::RefreshTime);
    const auto showVigour = [this] { ShowVigour(FindChild("zhanmo/huoli")); };
    On(MainRole().m_eventAttrChange, showVigour);
    showVigour();
    SendToServer(raidboss::CMainView());

    TakeNews(NewsIds::RaidBoss);
}

void CZhanmoDlg::BindTab(const char* name, Page page) {
    On(Child<GUI::GroupButton>(name), GUI::GroupButton::EventSelectStateChanged, [this, page] {
        m_page = page;
        RequestCurPageInfo();
    });
}

void CZhanmoDlg::RequestCurPageInfo() {
    if (m_page == Page::Boss) SendToServer(raidboss::CMainView());
    if (m_page == Page::Ranking) SendToServer(raidboss::CRankView());
    if (m_page == Page::Exchange) SendToServer(raidboss::CExchangeView());
}

// --- The server's views

void CZhanmoDlg::ShowBoss(const raidboss::SMainView& view) {
    RefreshRankValue(view.rank);
    RefreshRongyaoValue(view.honour);
    m_escapeTime = view.escapeTime;
    // Without a boss there is no escape to wait for, so RefreshTime then sends no further request.
    m_awaitsEscape = view.bossId >= 1;
    // The game requests this view again when the boss should have escaped. If the game's clock is
    // ahead of the server's, the boss is still there then. So the next request waits for at least a
    // second.
    m_nextLook = std::max(m_escapeTime, MainRole().GetRoleDetail().serverTime + 1000);
    // This sets m_bMeetBoss, which RefreshZhanmo reads, so it has to run before RefreshCurPage.
    InitZhanmo(view.bossId, view.bossLevel);
    // The answer decides the page. If the player chose another tab in the meantime, this page is
    // shown until the answer to that tab's request arrives.
    m_page = Page::Boss;
    RefreshCurPage();
}

void CZhanmoDlg::ShowRanking(const raidboss::SRankView& view) {
    RefreshRankValue(view.rank);
    RefreshRongyaoValue(view.honour);
    m_ranking = view.roles;
    m_page = Page::Ranking;
    RefreshCurPage();
}

void CZhanmoDlg::ShowExchange(const raidboss::SExchangeView& view) {
    RefreshRankValue(view.rank);
    // Unlike the other two views, this one brings the total honour. It goes into the same label
    // and is also kept, since RefreshReward hands it to the rows for the comparison with the
    // prices.
    RefreshTotalRongyaoValue(view.totalHonour);
    m_awardIds = view.awardIds;
    m_awardIds.remove_if(
        [](int id) { return !game::GetchuodongduihuanTableInstance().hasRecorder(id); });
    m_page = Page::Exchange;
    RefreshCurPage();
}

void CZhanmoDlg::RefreshRankValue(int rank) {
    SetNumber(Child("zhanmo/case/case4/paiming"), rank);
}

void CZhanmoDlg::RefreshRongyaoValue(int honour) {
    SetNumber(Child(HonourValue), honour);
}

void CZhanmoDlg::RefreshTotalRongyaoValue(int honour) {
    m_totalHonour = honour;
    SetNumber(Child(HonourValue), honour);
}

// --- The pages

void CZhanmoDlg::RefreshCurPage() {
    for (const char* page : {ExchangePage, RankingPage, BossPage}) Child(page)->hide();
    if (m_page == Page::Boss) RefreshZhanmo();
    if (m_page == Page::Ranking) RefreshRank();
    if (m_page == Page::Exchange) RefreshReward();
}

void CZhanmoDlg::RefreshZhanmo() {
    SetMessage(Child(HonourLabel), HonourMessage);
    Child(BossPage)->show();
    Child("zhanmo/case/image/zhandou/bossback")->setVisible(m_bMeetBoss);
    Child("zhanmo/case/image/zhandou/noboss")->setVisible(!m_bMeetBoss);
}

void CZhanmoDlg::RefreshRank() {
    Child(RankingPage)->show();
    SetMessage(Child(HonourLabel), HonourMessage);
    m_rankingRows.Fill<CNormalroleUnit>(m_ranking);
}

void CZhanmoDlg::RefreshReward() {
    Child(ExchangePage)->show();
    SetMessage(Child(HonourLabel), TotalHonourMessage);
    // The kind and the honour follow the index and the award's id in CNormalitemUnit's
    // constructor, so their order here must match it.
    m_awardRows.Fill<CNormalitemUnit>(m_awardIds, ExchangeKinds::RaidBoss, m_totalHonour);
}

// --- The boss

void CZhanmoDlg::InitZhanmo(int bossId, int level, long long) {
    m_bMeetBoss = bossId >= 1;
    if (!m_bMeetBoss) return Child(BossPicture)->hide();

    // Boss 3 at level 25 gives 3025. The sum is worked out in 64 bits, so a large id cannot
    // overflow. The next check drops a result that does not fit into the table's int key, such as
    // 3,000,000,000 for boss 3,000,000 at level 0.
    const int64_t id = int64_t{bossId} * LevelsOfBoss + level;
    const auto& bosses = game::GetCZhanMoBossGuanLianBiaoTableInstance();
    if (id != static_cast<int>(id) || !bosses.hasRecorder(static_cast<int>(id))) return;
    const int npcId = bosses.getRecorder(static_cast<int>(id)).BattleNpcID;
    const auto& npc = battle::GetcbattlenpcconfigTableInstance().getRecorder(npcId);
    if (npc.id == -1) return;

    Child(BossPicture)->show();
    SetPicture(Child(BossPicture), CIconManager::GetInstance()->GetRoleBigByID(npc.pic));
    SetNumber(Child("zhanmo/case/image/zhandou/level"), level);
}

void CZhanmoDlg::RefreshTime() {
    const int seconds = SecondsUntil(m_escapeTime);
    // This runs with the frames, so the label and the button are only touched when the number of
    // whole seconds has changed. At 0 the attack is switched off without waiting for the server's
    // next view.
    if (m_bMeetBoss && m_secondsLeft.Changes(seconds)) {
        Child("zhanmo/case/image/zhandou/lefttime")->setText(StringCover::intToTimeHMS1(seconds));
        Child(AttackButton)->setEnabled(seconds > 0);
    }
    if (!m_awaitsEscape || MainRole().GetRoleDetail().serverTime < m_nextLook) return;
    // Cleared before the request, so one view leads to at most one follow-up; ShowBoss sets it
    // again if the boss is still there. On another page nothing is sent, because the boss's tab
    // requests the view itself when it is chosen.
    m_awaitsEscape = false;
    if (m_page == Page::Boss) GetJourney().Refresh([this] { RequestCurPageInfo(); });
}

// The tabs rely on these entries: without its entry, a tab would still send its request, but the
// answer would not reach the dialog.
std::vector<MessageBinding> BindRaidBossMessages() {
    return {CreatesWith<raidboss::CMainView>(&CZhanmoDlg::ShowBoss),
            OpensWith<raidboss::CRankView>(&CZhanmoDlg::ShowRanking),
            OpensWith<raidboss::CExchangeView>(&CZhanmoDlg::ShowExchange)};
}
