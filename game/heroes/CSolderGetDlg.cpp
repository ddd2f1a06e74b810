/*
 * Sends requests for hero draws, presents the drawn heroes, and keeps track of when each tier is
 * free. RefreshGetDianjiangInfo() runs each frame: it reveals a waiting card, follows the change
 * of day, works out which tiers are free, and then updates the tiers and the marks from that. The
 * times and counts are kept in MainRole() and m_bCanGetFree is static, so this also works while
 * the dialog is closed. RequestDraw() and OnDrawn() form a pair, with m_answerDue blocking further
 * draws between them.
 */
#include "game/heroes/CSolderGetDlg.h"

#include <algorithm>

#include "game/heroes/CHeroInfoDlg.h"
#include "game/heroes/CHeroShowDlg.h"
#include "game/home/CMainControlDlg.h"
#include "game/home/CMainInterfaceNewDlg.h"
#include "game/home/shared/Guide.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Widgets.h"
#include "game/shell/CNetConnection.h"
#include "GUI/include/elements/ScrollablePane.h"
#include "platform/Clock.h"
#include "protocols/Exchange.h"
#include "protocols/Role.h"
#include "util/MessageText.h"
#include "util/TimeText.h"

using namespace dravel::gsp;

namespace {

// The rows must stay in the order of the enum Tier, which serves as the index. The kind of a
// single draw is that index + 1.
constexpr struct {
    const char* window;
    int price;
} Tiers[] = {{"militarystyle/case/gold/", 298},
             {"militarystyle/case/silver/", 98},
             {"militarystyle/case/copper/", 10}};

constexpr int FreeMessage = 7;
constexpr int FreeTodayMessage = 8;
constexpr int NextFreeMessage = 34;

// These three are in milliseconds. A day is 24 * 60 * 60 * 1000 = 86,400,000.
constexpr int64_t AnswerTime = 5000;
constexpr int64_t CardDelay = 1000;
constexpr int64_t Day = 86'400'000;

std::string Name(int tier, const char* part) {
    return std::string(Tiers[tier].window) + part;
}

// The server's time decides about free draws, days and the card's delay. RequestDraw() measures
// its wait with the device's clock instead, so values of the two must not be compared.
int64_t Now() {
    return MainRole().GetRoleDetail().serverTime;
}

bool SeesMarks() {
    return MainRole().GetRoleDetail().level > 1;
}

}  // namespace

// --- Draws: recruiting a random hero

// An unrelated notice of the server can end the wait of SendAndWait() before the draw is answered.
// So m_answerDue keeps the player from drawing a second time.
void CSolderGetDlg::RequestDraw(int kind) {
    const int64_t now = platform::Clock::milliseconds();
    if (now < m_answerDue) return;
    hero::CSelectHero request;
    request.kind = static_cast<uint8_t>(kind);
    // The block starts only if the request was sent. A draw sent at 20,000 blocks others until
    // 25,000, unless EndRequest() lifts the block earlier.
    if (SendAndWait<hero::SSelectHero>(request)) m_answerDue = now + AnswerTime;
}

int CSolderGetDlg::PriceOf(int kind) {
    // Kind 1 gives Tiers[0], which is 298. Kinds outside 1 to 3 have no single price here and give
    // 0.
    return kind > 0 && kind <= TierCount ? Tiers[kind - 1].price : 0;
}

void CSolderGetDlg::OnDrawn(const hero::SSelectHero& draw) {
    EndRequest();
    const bool tenfold = draw.code == hero::DrawCodes::TenGold;
    const Tier tier = draw.code == hero::DrawCodes::Gold     ? Gold
                      : draw.code == hero::DrawCodes::Silver ? Silver
                                                             : Copper;
    // A tenfold draw leaves the free draws alone. Its code would also end up as Copper above, so
    // without this check it would overwrite the copper data.
    if (!tenfold) {
        MainRole().m_nSolderGetFreeTimePoint[tier] = draw.freeTime;
        MainRole().m_nSolderGetFreeUseTimes[tier] = draw.code;
    }
    if (IsGuideStepDue(GuideLineupPage)) IfOpen(&CMainControlDlg::ZhenxingGuide);

    PlayScreenEffect(HeroEffect);
    PlayEffectDialog(HeroEffect);
    // Starts the delay after which ShowWaitingCard() reveals the card that is opened and hidden
    // below.
    MainRole().m_nHeroDrawnAt = Now();

    if (const CHero* hero = MainRole().GetHeroColumn().GetHeroByKey(draw.heroKey)) {
        const int kind = tenfold ? CHeroInfoDlg::TenfoldDraw : tier + 1;
        if (auto* card = Show(&CHeroInfoDlg::InitData, hero, CHeroInfoDlg::Drawn, kind))
            card->SetVisible(false);
    }
    if (tenfold) Show(&CHeroShowDlg::InitData, draw.heroKeys);
}

void CSolderGetDlg::SetCopperDraws(int used) {
    MainRole().m_nSolderGetFreeUseTimes[Copper] = used;
    // The day is stored with the count. Otherwise FollowDay() could still hold an earlier day and
    // would reset the new count in the next frame.
    MainRole().m_nSolderGetDay = Now() / Day;
}

// --- Each frame

void CSolderGetDlg::RefreshGetDianjiangInfo() {
    if (MainRole().GetRoleDetail().roleId <= 0) return;
    ShowWaitingCard();
    // The order matters: a new day resets the copper count before ShowTier() prints it, and
    // RefreshMarks() needs the flags of all tiers.
    FollowDay();
    for (int tier = 0; tier < TierCount; ++tier) {
        m_bCanGetFree[tier] = Now() >= MainRole().m_nSolderGetFreeTimePoint[tier];
        IfOpen(&CSolderGetDlg::ShowTier, tier);
    }
    RefreshMarks();
}

// The card of a drawn hero stays hidden for the first second of the effect.
void CSolderGetDlg::ShowWaitingCard() {
    int64_t& drawn = MainRole().m_nHeroDrawnAt;
    // Zero means that no card is waiting. For a draw at 10,000 the card is still hidden at 11,000
    // and appears from 11,001 on.
    if (drawn == 0 || Now() - drawn <= CardDelay) return;
    drawn = 0;
    if (CHeroInfoDlg* card = CHeroInfoDlg::m_sSingletonDlg) card->SetVisible(true);
}

void CSolderGetDlg::FollowDay() {
    const int64_t day = Now() / Day;
    const int64_t lastDay = std::exchange(MainRole().m_nSolderGetDay, day);
    // A last day of 0 means that none was recorded yet, so the first frame keeps the count. Going
    // from day 100 to day 101 sets the used copper draws back to 0.
    if (day > lastDay && lastDay != 0) MainRole().m_nSolderGetFreeUseTimes[Copper] = 0;
}

void CSolderGetDlg::RefreshMarks() {
    const bool anyFree = std::count(m_bCanGetFree.begin(), m_bCanGetFree.end(), true) > 0;
    IfOpen(&CMainInterfaceNewDlg::ShowDianjiangFree, anyFree);
    IfOpen(&CMainControlDlg::setNShangchengSteat, anyFree && SeesMarks());
    const bool newsChanged = anyFree ? AddNews(NewsIds::FreeDraw) : RemoveNews(NewsIds::FreeDraw);
    const int level = MainRole().GetRoleDetail().level;
    // The exchange has to stand on the left. With newsChanged first, || would skip it whenever the
    // news changed, and the new level would not be stored.
    if (std::exchange(MainRole().m_nMarkedLevel, level) != level || newsChanged)
        MainRole().onCheckNotifyShow();
}

void CSolderGetDlg::ShowTier(int tier) {
    const bool free = m_bCanGetFree[tier];
    const bool marked = free && SeesMarks();
    const int seconds = SecondsUntil(MainRole().m_nSolderGetFreeTimePoint[tier]);
    const int used = MainRole().m_nSolderGetFreeUseTimes[tier];
    // A free tier is compared by its used draws and a waiting one by its seconds, so a countdown
    // redraws once a second and not each frame.
    if (!m_shown[tier].Changes({free, free ? used : seconds, marked})) return;

    std::wstring state = StringCover::getMessageString(free ? FreeMessage : NextFreeMessage);
    if (free && tier == Copper) {
        // Copper also shows how many free draws are left today: with 2 of 5 used, the text ends in
        // "3/5".
        const int all = m_nSolderGetFreeUseCount[Copper];
        state = StringCover::getMessageString(FreeTodayMessage) + std::to_wstring(all - used) +
                L"/" + std::to_wstring(all);
    }
    Child(Name(tier, "word1"))->setText(state);
    Child(Name(tier, "time"))->setText(StringCover::intToTimeHMS(seconds));
    Child(Name(tier, "time"))->setVisible(!free);
    Child(Name(tier, "n"))->setVisible(marked);
    SetNumber(Child(Name(tier, "yuanbao")), marked ? 0 : Tiers[tier].price);
}

// --- The dialog

void CSolderGetDlg::OnCreate() {
    CDialog::OnCreate();
    ShowStatusBar(true);
    OnClick("militarystyle/addcash", &CSolderGetDlg::HandleClickAddCash);
    Child("militarystyle/case")->setMousePassThroughEnabled(true);
    OnClick(Name(Gold, "shilianchou"), &CSolderGetDlg::HandleClickGetTen);
    for (int tier = 0; tier < TierCount; ++tier) {
        // HandleClickGet() serves all three buttons and learns the tier from this ID.
        Child(Name(tier, "ok"))->setID(tier);
        OnClick(Name(tier, "ok"), &CSolderGetDlg::HandleClickGet);
        Child(Name(tier, "n"))->setAlwaysOnTop(true);
        ShowTier(tier);
    }
    // The guide step starts only when the opening effect has ended, as it is attached to this
    // window and one of its buttons.
    if (renderAfterShow)
        On(GetWindow(), GUI::Window::EventCreateWndEffectEnd,
           &CSolderGetDlg::HandleCreateEffectEnd);
    IfOpen(&CMainControlDlg::SelectMainPage, PageRecruit);
}

void CSolderGetDlg::OnClose() {
    // Closing the dialog discards the scroll position that setVipPosition() stored.
    MainRole().m_fVipListPosition = 0;
    CDialog::OnClose();
}

void CSolderGetDlg::DestroyDialog() {
    IfOpen(&CMainControlDlg::setSelectFalse);
    CSingletonDialog::DestroyDialog();
}

void CSolderGetDlg::HandleCreateEffectEnd() {
    FinishGuideStep();
    if (!GetWindow()) return;
    if (m_bCanGetFree[Silver])
        return StartGuideStep(GuideDraw, GetWindow(), Child(Name(Silver, "ok")));
    // The player has already made the free draw, so the guide goes on with the drawn hero.
    SkipGuideSteps({GuideDraw});
    IfOpen(&CMainControlDlg::ZhenxingGuide);
}

void CSolderGetDlg::HandleClickGet(const GUI::WindowEventArgs& e) {
    FinishGuideStepIfDue(GuideDraw);
    // The silver button has ID 1 and so requests kind 2.
    if (e.window->getID() < TierCount) RequestDraw(static_cast<int>(e.window->getID()) + 1);
}

void CSolderGetDlg::HandleClickAddCash() {
    SendToServer(exchange::CRequestGoods());
}

void CSolderGetDlg::setVipPosition() {
    MainRole().m_fVipListPosition =
        Child<GUI::ScrollablePane>("militarystyle/case/items")->getVerticalScrollPosition();
}
