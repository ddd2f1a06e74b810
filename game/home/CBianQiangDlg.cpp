/*
 * Shows the goals for growing stronger, each beside a button that opens a matching feature. The
 * Shortcuts table ties button, news mark and feature together and drives both the set-up and the
 * lighting of the marks. The ticks and the claim button follow the SStronger message, which is
 * requested when the dialog opens and again when the day changes. Until it arrives, the ticks are
 * hidden and the button is disabled.
 */
#include "game/home/CBianQiangDlg.h"

#include "game/home/CMainControlDlg.h"
#include "game/home/OpenPlayMode.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "game/shell/CNetConnection.h"
#include "GUI/include/Window.h"
#include "protocols/Attr.h"
#include "protocols/Task.h"

using namespace dravel::gsp;

namespace {

constexpr const char* ClaimButton = "bianqiang/back/title/get";
constexpr const char* TrainingMark = "bianqiang/case/gold/n";
constexpr const char* FragmentsMark = "bianqiang/case/silver/n";
constexpr const char* BloodBattleMark = "bianqiang/case/copper/n";
// The two marks in this group are easy to swap: n1 goes with button11, and n with button1.
constexpr const char* RaidBossMark = "bianqiang/case/luckydraw/n1";
constexpr const char* ExplorationMark = "bianqiang/case/luckydraw/n";

// The check marks of the goals, in the order in which the server sends the goals.
constexpr const char* Ticks[] = {"bianqiang/case/gold/check", "bianqiang/case/silver/check",
                                 "bianqiang/case/copper/check", "bianqiang/case/luckydraw/check",
                                 "bianqiang/case/luckydraw/check1"};
constexpr int GoalReached = 1;

struct Shortcut {
    const char* button;
    const char* mark;
    int newsRow;  // the mark appears when HasNews(News::Stronger, newsRow) is true; 0: never
    Feature feature;
};
constexpr Shortcut Shortcuts[] = {
    {"bianqiang/case/gold/ok", TrainingMark, 1, Feature::TrainingHall},
    {"bianqiang/case/silver/ok", FragmentsMark, 2, Feature::Fragments},
    {"bianqiang/case/copper/ok", BloodBattleMark, 0, Feature::BloodBattle},
    {"bianqiang/case/luckydraw/button11", RaidBossMark, 3, Feature::RaidBoss},
    {"bianqiang/case/luckydraw/button1", ExplorationMark, 0, Feature::Exploration},
};

// Returns whether the tap counts as handled.
bool Follow(const Shortcut& shortcut) {
    // OpenPlayMode() is called for every shortcut; for Fragments its result makes no difference,
    // and the tap counts as handled even if it returns false.
    return OpenPlayMode(shortcut.feature) || shortcut.feature == Feature::Fragments;
}

}  // namespace

void CBianQiangDlg::OnCreate() {
    CDialog::OnCreate();
    IfOpen(&CMainControlDlg::SelectMainPage, PageStronger);
    ShowStatusBar(true);

    for (const Shortcut& shortcut : Shortcuts) {
        // LightMarks() only turns marks on, so they have to start hidden.
        Child(shortcut.mark)->hide();
        // The handler keeps a reference to the table entry. This is valid because the table is a
        // constant of the whole program and not a local copy.
        OnClick(shortcut.button, [&shortcut] { return Follow(shortcut); });
    }
    onRefreshSetFinishFlagState();
    OnClick(ClaimButton, &CBianQiangDlg::HandleLingqu);
    Child(ClaimButton)->setEnabled(false);
    On(MainRole().m_eventNewsChange, &CBianQiangDlg::LightMarks);
    LightMarks();

    On(&CBianQiangDlg::ShowGoals);
    On(MainRole().m_eventDayChange, [] { SendToServer(attr::CStronger()); });
    SendToServer(attr::CStronger());
}

void CBianQiangDlg::DestroyDialog() {
    CSingletonDialog::DestroyDialog();
    IfOpen(&CMainControlDlg::setSelectFalse);
}

void CBianQiangDlg::ShowGoals(const attr::SStronger& message) {
    GUI::Window* claim = Child(ClaimButton);
    // A state other than these three leaves the button as it is.
    if (message.rewardState == attr::RewardStates::NotReached) {
        claim->setEnabled(false);
        claim->setText(L"未达成");
    } else if (message.rewardState == attr::RewardStates::Claimable) {
        ShowClaimState(claim, task::ClaimStates::Open);
    } else if (message.rewardState == attr::RewardStates::Claimed) {
        ShowClaimState(claim, task::ClaimStates::Taken);
    }

    auto goal = message.goals.begin();
    // The end is tested before the goal is read and the iterator moves on. Goals of 1, 0, 1 show
    // the first and third ticks and hide the second and the last two; goals beyond the fifth are
    // ignored.
    for (const char* tick : Ticks)
        Child(tick)->setVisible(goal != message.goals.end() && *goal++ == GoalReached);
}

void CBianQiangDlg::onRefreshSetFinishFlagState() {
    for (const char* tick : Ticks) Child(tick)->hide();
}

void CBianQiangDlg::HandleLingqu() {
    SendToServer(attr::CGetStrongerAward());
    // Shows the reward as taken without waiting for an answer. The next SStronger message sets the
    // button from the server's state again.
    ShowClaimState(Child(ClaimButton), task::ClaimStates::Taken);
}

void CBianQiangDlg::LightMarks() {
    for (const Shortcut& shortcut : Shortcuts)
        if (shortcut.newsRow != 0 && MainRole().HasNews(News::Stronger, shortcut.newsRow))
            Child(shortcut.mark)->show();
}

// This setter and the four below change one mark directly, whatever its newsRow says. For blood
// battle and exploration, whose newsRow is 0, they are the only way in this class to show the
// mark.
void CBianQiangDlg::OnSetShowLianwuchang(bool shown) {
    Child(TrainingMark)->setVisible(shown);
}

void CBianQiangDlg::OnSetShowSuibian(bool shown) {
    Child(FragmentsMark)->setVisible(shown);
}

void CBianQiangDlg::OnSetShowZhanmo(bool shown) {
    Child(RaidBossMark)->setVisible(shown);
}

void CBianQiangDlg::OnSetShowXuezhan(bool shown) {
    Child(BloodBattleMark)->setVisible(shown);
}

void CBianQiangDlg::OnSetShowFuben(bool shown) {
    Child(ExplorationMark)->setVisible(shown);
}
