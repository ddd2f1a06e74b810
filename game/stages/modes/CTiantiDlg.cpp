/*
 * Runs the ladder window, whose three tabs share one list: opponents to challenge, a shop, and the
 * rank list. Choosing a tab sends a request, except for the shop, which is filled at once from
 * data that the game already holds. The answers for the other two come as one type of message; its
 * handler stores it and rebuilds the rows. Rows keep a reference to the dialog for challenges and
 * for the own rank, so the list is emptied before the window closes. Every frame the rows work out
 * the countdown of their bag anew.
 */
#include "game/stages/modes/CTiantiDlg.h"

#include "config/attr.h"
#include "config/battle.h"
#include "config/item.h"
#include "config/task.h"
#include "game/heroes/HeroViews.h"
#include "game/home/CConfirm2Dlg.h"
#include "game/home/CMainControlDlg.h"
#include "game/home/shared/MainPackItemUnit.h"
#include "game/home/shared/Openers.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "game/home/shared/Widgets.h"
#include "game/role/battle/CBattlePrepare.h"
#include "game/role/ItemCells.h"
#include "game/shell/CGameApplication.h"
#include "game/shell/CNetConnection.h"
#include "game/shell/ui/CWaitingDlg.h"
#include "game/social/CTypeshareDlg.h"
#include "game/stages/modes/LadderRules.h"
#include "GUI/include/elements/GroupButton.h"
#include "GUI/include/elements/ItemCell.h"
#include "GUI/include/elements/ScrollablePane.h"
#include "protocols/Attr.h"
#include "protocols/Role.h"
#include "util/TimeText.h"

using namespace dravel::gsp;
using namespace dravel::gsp::fight::msg;

namespace {

constexpr const char* List = "tianti/case/equiplist";
constexpr const char* OwnRank = "tianti/case/num";
constexpr const char* FightsLeft = "tianti/case/num1";
constexpr const char* Score = "tianti/case/num2";
constexpr const char* Tabs[] = {"tianti/case/tiaozhan", "tianti/case/tiaozhan1",
                                "tianti/case/tiaozhan11"};

constexpr int RowsOfPage = 20;
constexpr int LastTopRank = 10;
constexpr int ChallengeMessage = 322;
constexpr int LookMessage = 324;
constexpr int RulesMessage = 457;

// A row of the challenge page or of the rank list: a role or a computer opponent, with its score
// bag.
class TiantiItemUnit : public PaneItemUnit {
public:
    // The row fills itself here. ShowKind() comes after ShowRole() because the own row replaces
    // the background that a top rank may have set.
    TiantiItemUnit(int64_t index, const fight::LadderRoleInfo& role, const CTiantiDlg& ladder)
        : PaneItemUnit(index, "tiantiitem.layout", true),
          m_ladder(ladder),
          m_role(role),
          m_bagConfig(task::GetCScoreBagConfigTableInstance().getRecorder(role.bag.bagId)),
          m_pCountdown(Child("tiantiitem/back/toptext1")),
          m_pBagText(Child("tiantiitem/back/num11")),
          m_pCollect(Child("tiantiitem/back/go1")) {
        ShowRole();
        ShowFirstHero();
        ShowKind();
        ShowBag();
    }

    void OnRefreshTiem() {
        // The view is reckoned from the server's time on each call, but the windows are touched
        // only when it differs from the one shown last.
        const BagView bag = LookAtBag(m_role, m_bagConfig, m_ladder.GetMyRank(),
                                      MainRole().GetRoleDetail().serverTime);
        if (!m_shownBag.Changes(bag)) return;
        m_pCountdown->setText(StringCover::intToTimeHMS(bag.secondsLeft));
        m_pBagText->setText(bag.Text());
        // Only the own bag can be collected, and only once it is full; on other rows ShowKind()
        // hides this button.
        if (bag.state == BagView::Own) m_pCollect->setEnabled(bag.isFull);
    }

private:
    // An id of zero or below marks a computer opponent. This decides the name, the table for the
    // heroes and whether a click in the rank list opens the role.
    bool IsComputer() const { return m_role.roleId <= 0; }

    void ShowRole() {
        SetNumber(Child("tiantiitem/back/num"), m_role.rank);
        SetNumber(Child("tiantiitem/back/level"), m_role.level);
        ShowCampIcon(Child("tiantiitem/zhenying"), m_role.camp);
        // A computer opponent gets a name made from the player's own id and the rank, not the one
        // in the message.
        SetPlainText(Child("tiantiitem/back/name"),
                     IsComputer() ? MadeUpName(MainRole().GetRoleDetail().roleId, m_role.rank)
                                  : m_role.name);
        if (m_role.rank >= 1 && m_role.rank <= LastTopRank) ShowGround("qianshi");
    }

    // Two camps share a picture: 1 and 2, 3 and 4, 5 and 6.
    void ShowGround(const char* image) {
        const char* const imageset = countryInd == 1 || countryInd == 2   ? "newcontrol10"
                                     : countryInd == 5 || countryInd == 6 ? "newcontrol30"
                                                                          : "newcontrol20";
        Child("tiantiitem/back")->setProperty("Image", GetImagesetPath(imageset, image));
    }

    void ShowFirstHero() {
        auto* const cell = Child<GUI::ItemCell>("tiantiitem/back/item");
        const auto& figures = battle::GetcbattlenpcconfigTableInstance();
        const auto& heroes = item::GetcheroconfigTableInstance();
        // The first id that has a record ends the search, even if its icon is not set and the cell
        // stays as it is. A computer opponent's ids belong to the battle figures, a role's to the
        // heroes; ShowHead() gets an icon in the one case and the hero's id in the other.
        for (const auto& [id, color] : m_role.heroIds) {
            if (IsComputer() && figures.hasRecorder(id)) {
                const auto& figure = figures.getRecorder(id);
                if (figure.icon > 0) ShowHead(cell, figure.icon, figure.color);
                return;
            }
            if (!IsComputer() && heroes.hasRecorder(id)) {
                const auto& hero = heroes.getRecorder(id);
                if (hero.icon > 0) ShowHead(cell, id, hero.color);
                return;
            }
        }
    }

    void ShowKind() {
        const bool isOwn = m_role.kind == fight::LadderRowKinds::OwnRow;
        GUI::Window* const action = Child("tiantiitem/back/go");
        // The own row swaps the action button and the rank for the button that collects the bag,
        // so just one of the two buttons is in view and both can share one handler.
        for (GUI::Window* window :
             {m_pCollect, Child("tiantiitem/back/textback"), Child("tiantiitem/back/textback2")})
            window->setVisible(isOwn);
        for (GUI::Window* window : {action, Child("tiantiitem/back/num")})
            window->setVisible(!isOwn);
        if (isOwn) {
            m_pCollect->setText(L"领取");
            ShowGround("CreateCopyLvItem");
        } else if (m_role.kind >= fight::LadderRowKinds::Opponent &&
                   m_role.kind <= fight::LadderRowKinds::RankEntry) {
            SetMessage(action, m_role.kind == fight::LadderRowKinds::RankEntry ? LookMessage
                                                                               : ChallengeMessage);
        }
        OnClick(action, &TiantiItemUnit::HandleBtnClicked);
        OnClick(m_pCollect, &TiantiItemUnit::HandleBtnClicked);
    }

    void ShowBag() {
        static constexpr const char* Pictures[] = {"white", "green", "blue", "purle"};
        for (GUI::Window* window : {m_pCountdown, m_pBagText, Child("tiantiitem/back/item1/bao")})
            window->show();
        m_pCountdown->setText(StringCover::intToTimeHMS(0));
        Child("tiantiitem/back/num1")->setText("");
        if (m_bagConfig.id == -1) return;
        // Colours count from 1: colour 3 takes Pictures[2], "blue". A colour outside 1 to 4 keeps
        // the picture of the layout.
        if (m_bagConfig.color >= 1 && m_bagConfig.color <= int{std::size(Pictures)})
            Child("tiantiitem/back/item1/bao")
                ->setProperty("Image",
                              GetImagesetPath("newbutton1", Pictures[m_bagConfig.color - 1]));
        OnRefreshTiem();
    }

    // A click on a computer opponent in the rank list does nothing, because there is no role to
    // look at.
    void HandleBtnClicked() {
        if (m_role.kind == fight::LadderRowKinds::OwnRow)
            SendAndWait(CGetScoreBag());
        else if (m_role.kind != fight::LadderRowKinds::RankEntry)
            m_ladder.Challenge(m_role);
        else if (!IsComputer())
            WatchRole(m_role.roleId);
    }

    const CTiantiDlg& m_ladder;
    // A copy, because InitData() replaces the dialog's roles while the old rows are still in the
    // list.
    const fight::LadderRoleInfo m_role;
    const task::CScoreBagConfig m_bagConfig;
    GUI::Window* const m_pCountdown;
    GUI::Window* const m_pBagText;
    GUI::Window* const m_pCollect;
    Watched<BagView> m_shownBag;
};

void AskForOpponents() {
    SendToServer(CEnterLadder());
}

}  // namespace

void CTiantiDlg::OnCreate() {
    CDialog::OnCreate();
    IfOpen(&CMainControlDlg::SelectMainPage, PageLadder);
    ShowStatusBar(true);

    m_passingTexts = {Child("tianti/case/text11"), Child("tianti/case/text111")};
    Child(OwnRank)->hide();
    Child("tianti/case/text")->hide();
    m_list.m_iFirstPageCount = RowsOfPage;
    m_list.SetPane(Child(List));
    for (uint32_t id = 0; id < m_tabs.size(); ++id) {
        // The button's id is its place in the array, from which HandleTabSelected() gets the page:
        // id 0 is ChallengePage (1), id 2 is RankPage (3).
        m_tabs[id] = MakeTab(Child<GUI::GroupButton>(Tabs[id]), id);
        On(m_tabs[id], GUI::GroupButton::EventSelectStateChanged, &CTiantiDlg::HandleTabSelected);
    }
    OnClick("tianti/share", &CTiantiDlg::onClickShare);
    Child("tianti/share")->hide();
    OnClick("tianti/background/title/helpbtn", [] { ShowRules(RulesMessage); });
    SelectTab(ChallengePage);

    On(MainRole().m_eventFrame, &CTiantiDlg::RefreshTime);
    On(MainRole().m_eventDayChange, [] {
        if (m_nCurShowType == ChallengePage) AskForOpponents();
    });
    On([this](const attr::SRefreshBiwu& fights) { RefreshRemainFight(fights.usedFights); });
    On([this](const SRefreshLadderScore& message) { SetNumber(Child(Score), message.score); });
    On<SFightLadderRole>([] {
        // If the script of a battle has not come by now, the game stops waiting for it.
        GetGameApplication()->EndWaitingState(SSendBattleScript::TYPE);
        if (m_nCurShowType == ChallengePage) AskForOpponents();
    });

    // With an opening effect this request waits until the effect has ended. If an answer has
    // filled the roles in the meantime, no further one is needed.
    if (renderAfterShow)
        On(GetWindow(), GUI::Window::EventCreateWndEffectEnd, [this] {
            if (!m_ladder.roles.empty()) return;
            if (CWaitingDlg::m_sSingletonDlg)  // the player waits for another answer
                GetJourney().Refresh(AskForOpponents);
            else
                AskForOpponents();
        });
    else
        AskForOpponents();
    TakeNews(NewsIds::Ladder);
}

void CTiantiDlg::OnClose() {
    ClearPane();
    CDialog::OnClose();
}

void CTiantiDlg::DestroyDialog() {
    // The page is static and outlives the dialog. Left as it is, the tab chosen on the next
    // opening could pass for the one already shown, and HandleTabSelected() would return early.
    m_nCurShowType = NoPage;
    CSingletonDialog::DestroyDialog();
    IfOpen(&CMainControlDlg::setSelectFalse);
}

// --- The dialog's pages

void CTiantiDlg::SelectTab(int page) {
    m_tabs[page - ChallengePage]->setSelected(true);
}

void CTiantiDlg::HandleTabSelected(const GUI::WindowEventArgs& e) {
    const int page = ChallengePage + static_cast<int>(e.window->getID());
    // Stores the new page and compares the old one in a single step. InitData() selects the
    // current tab again after an answer; without this test that could send the next request, whose
    // answer would do the same, without end.
    if (std::exchange(m_nCurShowType, page) == page) return;
    if (page == ChallengePage) AskForOpponents();
    if (page == ExchangePage) InitExchange();
    if (page == RankPage) SendToServer(CGetLadderRankList());
}

void CTiantiDlg::ShowHeaderOf(Page page) {
    for (const char* name : {"tianti/case/text", OwnRank})
        Child(name)->setVisible(page == RankPage);
    for (const char* name : {"tianti/case/text2", Score}) Child(name)->setVisible(page != RankPage);
    for (const char* name : {"tianti/case/text1", FightsLeft})
        Child(name)->setVisible(page == ChallengePage);
    for (GUI::Window* text : m_passingTexts) text->setVisible(page == ChallengePage);
}

// If the player has gone on to the shop before this answer came, the shop's offers stay.
void CTiantiDlg::InitData(const SEnterLadder& ladder) {
    m_ladder = ladder;
    SetNumber(Child(OwnRank), ladder.myRank);
    SetNumber(Child(Score), ladder.myScore);
    RefreshRemainFight(ladder.usedFights);
    // InitLadder() chooses the header by the state of the last tab, so the tabs have to be right
    // first.
    if (m_nCurShowType == ChallengePage || m_nCurShowType == RankPage) SelectTab(m_nCurShowType);
    if (m_nCurShowType != ExchangePage) InitLadder();
}

void CTiantiDlg::InitLadder() {
    ShowHeaderOf(m_tabs.back()->isSelected() ? RankPage : ChallengePage);
    InitRank();
    size_t row = 0;
    for (const fight::LadderRoleInfo& role : m_ladder.roles) {
        // Rows stand in the order of the roles, so the counter is the row's place. A list without
        // an own row does not scroll.
        if (role.kind == fight::LadderRowKinds::OwnRow) m_list.ScrollTo(row);
        ++row;
    }
    RefreshTime();
}

void CTiantiDlg::InitRank() {
    ClearPane();
    m_list.Fill<TiantiItemUnit>(m_ladder.roles, *this);
}

void CTiantiDlg::InitExchange() {
    ShowHeaderOf(ExchangePage);
    ClearPane();
    int64_t index = 0;
    for (const CShopItem* offer :
         MainRole().GetShopItemColumn().GetItems(item::ShopTypes::LadderScore))
        m_list.AddItemUnit(std::make_unique<MainPackItemUnit>(offer, index++));
    // The list may still be scrolled from the page before.
    Child<GUI::ScrollablePane>(List)->setVerticalScrollPosition(0);
}

void CTiantiDlg::RefreshTime() {
    for (GUI::Window* text : m_passingTexts) text->hide();
    // The shop's rows share the list but have no countdown; the cast skips them.
    for (const auto& unit : m_list.GetUnits())
        if (auto* const row = dynamic_cast<TiantiItemUnit*>(unit.get())) row->OnRefreshTiem();
}

// --- Fights against opponents

void CTiantiDlg::RefreshRemainFight(int usedFights) {
    const int level = MainRole().GetRoleDetail().level;
    // The level sets the limit: with 10 allowed and 3 used, 7 are left. Challenge() refuses at
    // zero and below.
    m_fightsLeft =
        attr::GetclevelconfigTableInstance().getRecorder(level).invitetimes - int64_t{usedFights};
    SetNumber(Child(FightsLeft), m_fightsLeft);
}

void CTiantiDlg::Challenge(const fight::LadderRoleInfo& opponent) const {
    if (m_fightsLeft <= 0) {
        Show(&CConfirm2Dlg::Init, TopUpContests);
        return;
    }
    // Static, so the request outlives this call; the fields set here are written anew for each
    // opponent.
    static CFightLadderRole request;
    request.myRank = m_ladder.myRank;
    request.targetRank = opponent.rank;
    request.targetId = opponent.roleId;
    CBattlePrepare::NewInstance().setProtocol(request);
}

void CTiantiDlg::onClickShare() {
    CTypeshareDlg::Share(CTypeshareDlg::Ladder, std::to_wstring(GetMyRank()));
}

std::vector<MessageBinding> BindLadderMessages() {
    // Both requests are answered by SEnterLadder, and InitData() tells the pages apart by
    // m_nCurShowType.
    return {OpensWith<CEnterLadder, CGetLadderRankList>(&CTiantiDlg::InitData)};
}
