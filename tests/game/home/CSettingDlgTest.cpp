/*
 * Checks the settings page from the player's side, by tapping through the running game and then
 * reading window texts, stored values or the page that has opened. A setting is followed from the
 * tap to the live game, into storage and over a logout into the next session. Later tests change
 * what surrounds the page, namely the Java methods of the platform and the timing of the server's
 * answers.
 */
#include "game/home/CSettingDlg.h"

#include "demo/server/Invitation.h"
#include "game/heroes/CTujianDlg.h"
#include "game/home/CBaseinfomationDlg.h"
#include "game/home/shared/Screens.h"
#include "game/role/MainRoleDataAdapter.h"
#include "game/shell/CSoundManager.h"
#include "game/shell/login/CLogininfoDlg.h"
#include "game/shell/ui/CGameUImanager.h"
#include "game/social/CInputidDlg.h"
#include "platform/DesktopJava.h"
#include "tests/game/IsOpen.h"
#include "tests/game/ScreenTest.h"
#include "util/CIniManager.h"

using namespace dravel::gsp;

namespace {

constexpr const char* Head = "topcontrol/di/di1/touxiang";
constexpr const char* InviteButton = "setting/case/yaoqing/reward1";

class CSettingDlgTest : public ScreenTest {
protected:
    CSettingDlgTest() { Enter("veteran"); }
};

TEST_F(CSettingDlgTest, ShowsIdsInFullSinceFriendsTypeThem) {
    Tap(Head);
    EXPECT_TRUE(IsEnabled(InviteButton));
    EXPECT_FALSE(IsShown("setting/case/yinliang1/pp*")) << "the platform has no pages";
    EXPECT_EQ(WindowOf("setting/case/godname").getText(),
              GUI::String(CMainRoleDataManager::GetCampName(1)));
    EXPECT_EQ(PropertyOf("setting/case/yinliang1/st", "Image"), "set:zuozhe image:1");
    // Copied before the page is left, so that the comparison shows whether leaving it touched the
    // waiting notices.
    const std::vector<int> news = MainRole().m_vecNotifyIds;
    Tap("setting/case/login1");
    EXPECT_EQ(MainRole().m_vecNotifyIds, news) << "which still waits";

    // Too large for a signed 32-bit number, which ends at 2147483647, and the inviter's id exceeds
    // even the unsigned limit of 4294967295. A narrower type on the way would show a different
    // number.
    MainRole().GetRoleDetail().roleId = 3'000'000'001;
    Role().state<server::Invitation>().inviterId = 5'000'000'002;
    Tap(Head);
    EXPECT_EQ(TextOf("setting/case/title1112"), "3000000001");
    EXPECT_EQ(TextOf(InviteButton), "ID:5000000002");
    EXPECT_FALSE(IsEnabled(InviteButton));
}

// The phone may end the game while this page is open. So each change has to be stored at once.
TEST_F(CSettingDlgTest, SettingsAreStoredAtOnce) {
    Tap(Head);
    for (const auto& [box, setting] :
         {std::pair("setting/case/yinliang/check", "SoundEnable"),
          std::pair("setting/case/yinliang/touxiangcheck", "HeadFlag")}) {
        Tap(box);
        std::string stored;
        // Asks a manager of its own, so the value does not come from the state of the check box.
        // Both boxes start selected, hence the tap stores 0.
        CIniManager().GetValueByName("Sound", setting, stored);
        EXPECT_EQ(stored, "0") << setting;
    }
}

TEST_F(CSettingDlgTest, SettingsWorkAtOnceAndOutlastALogout) {
    const std::string crest = CMainRoleDataManager::GetCampIconSelected(1);
    Tap(Head);
    Tap("setting/case/yinliang/check");
    Tap("setting/case/yinliang/touxiangcheck");
    EXPECT_FALSE(CSoundManager::GetInstance()->IsSoundEnable());
    // With the box for the head cleared, the bar shows the picture of the role's camp instead of
    // the chosen one.
    EXPECT_EQ(PropertyOf(Head, "Image"), crest);

    Tap("setting/case/login");
    EXPECT_TRUE(IsShown("logindialog"));
    EXPECT_FALSE(IsShown("topcontrol"));
    Enter("veteran");
    EXPECT_EQ(PropertyOf(Head, "Image"), crest);
    Tap(Head);
    EXPECT_EQ(PropertyOf("setting/case/yinliang/check", "Selected"), "False");
    EXPECT_EQ(PropertyOf("setting/case/yinliang/touxiangcheck", "Selected"), "False");
}

TEST_F(CSettingDlgTest, LeadsToTheInviteCodeTheCatalogueAndTheRolesNumbers) {
    // IsOpen is named without being called, so the table holds functions that run after the tap.
    const std::pair<std::string, bool (*)()> roads[] = {
        {InviteButton, IsOpen<CInputidDlg>},
        {"setting/case/yinliang1/help", IsOpen<CTujianDlg>},
        {"setting/case/yinliang1/notice", IsOpen<CLogininfoDlg>},
        {"setting/case/role", IsOpen<CBaseinfomationDlg>}};
    for (const auto& [button, isOpen] : roads) {
        // Each road starts without the dialog of the one before, which might cover the next
        // button.
        CGameUImanager::GetInstance()->RemoveAllUIDialog(false);
        Open<CSettingDlg>();
        Tap(button);
        EXPECT_TRUE(isOpen()) << button;
    }
}

TEST_F(CSettingDlgTest, OffersThePagesThatThePlatformHas) {
    constexpr const char* Proxy = "com/kestrom/orvel/dravel/JniProxy";
    // Provides the Java methods that a phone would have. They are added before the page opens, and
    // after the platform's id is added the page is opened anew to show the other text.
    platform::DesktopJava java;
    int visits = 0;
    java.add(Proxy, "hasPlatformForum", [] { return true; });
    java.add(Proxy, "getPlatformForumName", [] { return std::string("Forum"); });
    java.add(Proxy, "enterPlatformForum", [&visits] { ++visits; });
    Open<CSettingDlg>();
    EXPECT_EQ(TextOf("setting/case/title112"), MessageText(251));
    EXPECT_FALSE(IsShown("setting/case/yinliang1/pp"));
    EXPECT_EQ(TextOf("setting/case/yinliang1/pp1"), "Forum");
    Tap("setting/case/yinliang1/pp1");
    EXPECT_EQ(visits, 1);

    CSettingDlg::CloseDialog();
    java.add(Proxy, "getPlatformID", [] { return std::string("dravel"); });
    Open<CSettingDlg>();
    EXPECT_EQ(TextOf("setting/case/title112"), MessageText(336));
}

TEST_F(CSettingDlgTest, WhoPlaysOnIsNotInterruptedByALateCatalogue) {
    Open<CSettingDlg>();
    SetAnswers(Answers::Held);
    Tap("setting/case/yinliang1/help");
    // The request for the catalogue is still unanswered when the player leaves. The late answer
    // must not pull the player away from the home screen.
    Wait(5500);
    Tap("setting/case/login1");
    SetAnswers(Answers::On);
    Wait(500);
    EXPECT_TRUE(IsShown("maininterface"));
    EXPECT_FALSE(IsOpen<CTujianDlg>());
}

TEST_F(CSettingDlgTest, TheAdapterLogsOutAsItsButtonDoes) {
    // Goes round the settings page, and yet has to end at the same login dialog as the button
    // there.
    MainRoleDataAdapter::Logout();
    Frames();
    EXPECT_TRUE(IsShown("logindialog"));
    EXPECT_FALSE(IsShown("network")) << "nothing is lost that could be connected again";
}

}  // namespace
