/*
 * Taps the buttons of the main control bar or opens screens from code, then checks which button is
 * selected, which dialog is open and which news marks are lit. The fixture enters as the "veteran"
 * player, so a test that needs a locked page or an empty campaign first changes the shared
 * MainRole() and taps afterwards. News travel through MainRole().m_vecNotifyIds: a test fills the
 * list, calls onCheckNotifyShow() and then looks at the marks in the windows.
 */
#include "game/home/CMainControlDlg.h"

#include <functional>

#include "game/events/CTimetaskDlg.h"
#include "game/heroes/CHeroDlg.h"
#include "game/heroes/CHeroInfoDlg.h"
#include "game/heroes/CSolderGetDlg.h"
#include "game/heroes/troop/CMyBattleHerosDlg.h"
#include "game/home/CBianQiangDlg.h"
#include "game/home/CMainInterfaceNewDlg.h"
#include "game/home/shared/Screens.h"
#include "game/shell/ui/CMessageManager.h"
#include "game/stages/campwar/CZhenyingFightDlg.h"
#include "game/stages/CStageInfoDlg.h"
#include "game/stages/CStagesDlg.h"
#include "game/stages/modes/CFragmentDlg.h"
#include "game/stages/modes/CLuckytableDlg.h"
#include "game/stages/modes/CTanxianDlg.h"
#include "game/stages/modes/CTiantiDlg.h"
#include "game/stages/modes/CXuezhanDlg.h"
#include "game/stages/modes/CZhanmoDlg.h"
#include "protocols/Role.h"
#include "tests/game/IsOpen.h"
#include "tests/game/ScreenTest.h"

using namespace dravel::gsp;

namespace {

class CMainControlDlgTest : public ScreenTest {
protected:
    CMainControlDlgTest() { Enter("veteran"); }

    // The singleton is dereferenced as it is, so a test that closes the bar has to create it again
    // before it calls this.
    static CMainControlDlg& Bar() { return *CMainControlDlg::m_sSingletonDlg; }
    bool IsSelected(const std::string& button) {
        return PropertyOf("maincontrol/" + button, "Selected") == "True";
    }
};

TEST_F(CMainControlDlgTest, EachButtonOpensItsPageAndStaysSelected) {
    // The pages follow one another without a return in between, so each tap after the first also
    // has to replace the page before it. Home comes last and therefore has another page to leave.
    const std::pair<std::string, bool (*)()> pages[] = {
        {"zhenxing", IsOpen<CMyBattleHerosDlg>},     {"ladder", IsOpen<CStageInfoDlg>},
        {"zhenyingzhan", IsOpen<CZhenyingFightDlg>}, {"battle", IsOpen<CTiantiDlg>},
        {"richang", IsOpen<CBianQiangDlg>},          {"market", IsOpen<CSolderGetDlg>},
        {"home", IsOpen<CMainInterfaceNewDlg>}};
    for (const auto& [button, isOpen] : pages) {
        Tap("maincontrol/" + button);
        EXPECT_TRUE(isOpen()) << button;
        EXPECT_TRUE(IsSelected(button)) << button;
    }
}

TEST_F(CMainControlDlgTest, TheBarsFollowWhateverIsOpened) {
    const struct {
        const char* layout;
        std::function<void()> open;
        const char* selected;
        bool hasStatusBar;
    } pages[] = {
        {"createcopylevel", [this] { Open<CStageInfoDlg>().InitData(101); }, "ladder", true},
        {"createcopy", [this] { Open<CStagesDlg>(); }, "", true},
        {"tianti", [this] { Open<CTiantiDlg>(); }, "battle", true},
        {"luckytable", [this] { Open<CLuckytableDlg>(); }, "", true},
        {"zhenying", [this] { Open<CZhenyingFightDlg>(); }, "zhenyingzhan", false},
        {"suipian", [this] { Open<CFragmentDlg>(); }, "", true},
        {"zhanmo", [this] { Open<CZhanmoDlg>(); }, "", true},
        {"tanxian", [this] { Open<CTanxianDlg>(); }, "", true},
        {"xuezhan", [this] { Open<CXuezhanDlg>(); }, "", false}};
    for (const auto& before : pages) {
        for (const auto& page : pages) {
            // A pair is worth a run if the first screen could leave something behind: a status bar
            // that the second one has differently, or a selected button. `*before.selected` is the
            // first character of the name, which is zero for an empty name. For example, "tianti"
            // then "zhanmo" runs although both have a status bar, because "battle" must be
            // deselected.
            const bool hasOtherBars = before.hasStatusBar != page.hasStatusBar || *before.selected;
            if (&before == &page || !hasOtherBars) continue;
            SCOPED_TRACE(std::string(before.layout) + ", then " + page.layout);
            before.open();
            page.open();
            EXPECT_TRUE(IsShown(page.layout));
            EXPECT_FALSE(IsShown(before.layout));
            EXPECT_EQ(IsShown("topcontrol/di"), page.hasStatusBar);
            // The names of the selected buttons are joined in one string, so a second selected
            // button fails the comparison too: home and ladder together would give "homeladder".
            std::string selected;
            for (const char* button :
                 {"home", "zhenxing", "ladder", "zhenyingzhan", "battle", "richang", "market"})
                if (IsSelected(button)) selected += button;
            EXPECT_EQ(selected, page.selected);
        }
    }
}

TEST_F(CMainControlDlgTest, ALockedPageTellsItsLevelAndGivesTheSelectionBack) {
    // This is the page that must keep its selection. As neither refused tap may leave it, the
    // second round starts from it as well.
    Tap("maincontrol/richang");
    const struct {
        const char* button;
        Feature feature;
        int message;
    } pages[] = {{"zhenyingzhan", Feature::CampWar, 383}, {"battle", Feature::Ladder, 58}};
    for (const auto& page : pages) {
        // One level below the unlock level is the highest at which the page must still be refused,
        // so this checks the exact limit.
        MainRole().GetRoleDetail().level = static_cast<int16_t>(UnlockLevel(page.feature) - 1);
        Tap(std::string("maincontrol/") + page.button);
        EXPECT_EQ(LastTip(), MessageText(page.message));
        EXPECT_FALSE(IsSelected(page.button));
        EXPECT_TRUE(IsSelected("richang"));
        EXPECT_TRUE(CBianQiangDlg::m_sSingletonDlg);
    }
    // Richang is still selected here, so going home first makes the next tap a real change of
    // page.
    Tap("maincontrol/home");
    Tap("maincontrol/richang");
    EXPECT_TRUE(CBianQiangDlg::m_sSingletonDlg) << "its button still works";
}

TEST_F(CMainControlDlgTest, ALockedPageLeavesAScreenThatBelongsToNoPageWithItsWayBack) {
    // The hero's information is reached through the hero list and has no button in the bar, so a
    // refused tap finds no earlier selection to give back.
    Open<CHeroDlg>();
    Tap("0militaryitem/item");
    MainRole().GetRoleDetail().level = 1;
    for (const std::string page : {"zhenyingzhan", "battle"}) {
        Tap("maincontrol/" + page);
        EXPECT_TRUE(IsOpen<CHeroInfoDlg>());
        // Home must stay deselected too, since falling back to it would claim a page that is not
        // on the screen.
        EXPECT_FALSE(IsSelected(page) || IsSelected("home"));
    }
    // The way back leads to the hero list, which shows that the refused taps did not make the
    // screen forget where it was opened from.
    Tap("militaryinformation/trans");
    EXPECT_TRUE(IsOpen<CHeroDlg>());
}

TEST_F(CMainControlDlgTest, APageIsLeftWithItsButton) {
    for (const std::string page :
         {"home", "zhenxing", "ladder", "zhenyingzhan", "battle", "richang", "market"}) {
        Tap("maincontrol/" + page);
        // This screen is opened from code and not by a button of the bar, so opening it must
        // itself cause the deselection.
        Open<CTimetaskDlg>();
        EXPECT_FALSE(IsSelected(page)) << page;
    }
}

TEST_F(CMainControlDlgTest, TheCampaignNeedsAStageAndThereIsNoEighthPage) {
    // The seven pages count from 0 to 6, so 7 is the first value past the last page and must
    // change nothing.
    Bar().SelectMainPage(static_cast<EMainControlPageType>(7));
    EXPECT_TRUE(IsSelected("home"));
    // Without stages the campaign has nothing to show, so the tap has to leave home both selected
    // and open.
    MainRole().GetStages().Clear();
    Tap("maincontrol/ladder");
    EXPECT_TRUE(IsSelected("home"));
    EXPECT_TRUE(CMainInterfaceNewDlg::m_sSingletonDlg);
}

TEST_F(CMainControlDlgTest, AReconnectionBringsHomeBackThoughItsButtonWasSelected) {
    // Home's button is already selected at this moment. If choosing the selected page were simply
    // ignored, no home screen would be created, so the dialog is checked as well as the button.
    Reconnect();
    EXPECT_TRUE(CMainInterfaceNewDlg::m_sSingletonDlg);
    EXPECT_TRUE(IsSelected("home"));
}

TEST_F(CMainControlDlgTest, NewsLightTheirMarksAndNeverPutThemOut) {
    const std::pair<int, const char*> marks[] = {{3, "maincontrol/battle/ntainti"},
                                                 {5, "maincontrol/market/nshangcheng"},
                                                 {61, "maincontrol/market/nrichang"}};
    // The list is emptied before the bar is built again, so that the new bar starts with its marks
    // dark.
    MainRole().m_vecNotifyIds.clear();
    CMainControlDlg::CloseDialog();
    CMainControlDlg::GetSingletonDialog();
    Bar().setNrichangSteat(false);  // the home screen has found enough fragments for an item
    for (const auto& [id, mark] : marks) {
        EXPECT_FALSE(IsShown(mark)) << mark;
        // The assignment replaces the list, so the id of the round before is gone when the marks
        // are updated.
        MainRole().m_vecNotifyIds = {id};
        MainRole().onCheckNotifyShow();
        EXPECT_TRUE(IsShown(mark));
    }
    // The list holds only 61 by now, yet the mark that 3 lit in the first round must still be
    // shown.
    EXPECT_TRUE(IsShown(marks[0].second));
}

TEST_F(CMainControlDlgTest, NewsThatAreTakenPutOutTheirMarkAlone) {
    // Several ids can share one mark, and taking any one of them has to put that mark out.
    const std::pair<std::vector<int>, std::string> marks[] = {
        {{NewsIds::Rewards}, "maininterface/*/nxinlu"},
        {{NewsIds::Friends}, "maininterface/case1/nhaoyou"},
        {{NewsIds::Meal, NewsIds::TopUp, NewsIds::Spending}, "maininterface/*/nhuodong"},
        {{NewsIds::Ladder}, "maincontrol/battle/ntainti"},
        {{NewsIds::Wheel, NewsIds::FirstExtraWheel, NewsIds::LastExtraWheel},
         "maincontrol/market/nshangcheng"},
        {{NewsIds::TrainingHall, NewsIds::Fragments, NewsIds::RaidBoss},
         "maincontrol/market/nrichang"}};
    for (const auto& [ids, mark] : marks)
        for (const int id : ids) {
            // These six ids light the six marks of the table, one each, so that every round starts
            // with all of them shown.
            MainRole().m_vecNotifyIds = {NewsIds::Rewards,  NewsIds::Ladder, NewsIds::Friends,
                                         NewsIds::FreeDraw, NewsIds::Meal,   NewsIds::TrainingHall};
            MainRole().onCheckNotifyShow();
            // The list now holds only the id that is taken. The other marks must stay lit although
            // their ids are no longer in it. With TopUp, for example, "nhuodong" was lit by Meal
            // and goes out all the same.
            MainRole().m_vecNotifyIds = {id};
            TakeNews(id);
            for (const auto& [others, other] : marks)
                EXPECT_EQ(IsShown(other), other != mark) << id << " " << other;
        }
}

TEST_F(CMainControlDlgTest, EitherAnswerToTheOfferOfFriendshipOnlyClosesIt) {
    // These are the message ids of the captions on the two answers. The box is offered again in
    // each round because the answer before has closed it.
    for (const int caption : {367, 368}) {
        Bar().ConfirmBoxOfAddFriends(7);
        Play("tap-text " + MessageText(caption));
        EXPECT_FALSE(CMessageManager::GetInstance()->HaveConfirmBox(CMessageManager::Proposal));
    }
}

}  // namespace
