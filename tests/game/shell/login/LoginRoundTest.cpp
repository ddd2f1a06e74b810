// The way from the login screen into the world, with each dialog on it.
#include <gmock/gmock.h>

#include <regex>
#include <set>

#include "game/JavaEntries.h"
#include "game/shell/CGameApplication.h"
#include "game/shell/ChannelPlatformInterface.h"
#include "game/shell/CNetConnection.h"
#include "game/shell/login/CLoginAccountDialog.h"
#include "game/shell/login/CLoginDialog.h"
#include "game/shell/login/CLoginManager.h"
#include "game/shell/login/CRandomnameDlg.h"
#include "game/shell/login/RoleName.h"
#include "game/shell/login/StoredSecret.h"
#include "GUI/include/elements/PushButton.h"
#include "GUI/include/Window.h"
#include "platform/Audio.h"
#include "platform/DesktopJava.h"
#include "protocols/Role.h"
#include "tests/game/ScreenTest.h"
#include "util/CIniManager.h"
#include "util/MessageText.h"

namespace {

class LoginRoundTest : public ScreenTest {
protected:
    // Asks the stored settings and not a dialog, so a test can tell what is kept from what is
    // merely shown.
    static std::string Setting(const std::string& section, const std::string& name) {
        std::string value;
        CIniManager().GetValueByName(section, name, value);
        return value;
    }

    CLoginManager& login = *CLoginManager::GetInstance();
    const KNRP::CNetConnection::Server nobody{L"Six Rivers", "127.0.0.1", "1"};
};

TEST_F(LoginRoundTest, TheLoginShowsTheNewsOnceAndRemembersTheServer) {
    // The flag is static and may be set by an earlier login. With false this login counts as the
    // first and brings the news; the second ShowLogin below must not bring them again.
    CLoginDialog::m_bShowUpdateInfo = false;
    login.ShowLogin();
    Wait(MillisecondsToSlideIn);
    EXPECT_THAT(TextOf("baseinfomation/case/text"), testing::HasSubstr("Bramble road"));
    Tap("baseinfomation/sure");
    EXPECT_FALSE(IsShown("logininfo"));
    EXPECT_EQ(TextOf("logindialog/back/ver"), "Ver:1.0");
    EXPECT_EQ(TextOf("logindialog/nameEdit"), "guest");
    EXPECT_EQ(TextOf("logindialog/servername/Text"), "Six Rivers") << "the newest server";

    Tap("logindialog/servername");
    EXPECT_FALSE(IsShown("logindialog"));
    EXPECT_EQ(TextOf("selectserver/imageback/new"), "Six Rivers");
    // The second entry of the list is the older server. The tap chooses it and closes the list,
    // and only the login button writes it to the settings.
    Tap("0selectserveritem/num2");
    EXPECT_FALSE(IsShown("selectserver"));
    EXPECT_EQ(TextOf("logindialog/servername/Text"), "Old Merrow");
    Tap("logindialog/LoginBtn");
    ASSERT_TRUE(GetNetConnection());
    EXPECT_EQ(GetNetConnection()->GetAddress(), "127.0.0.1:1");
    EXPECT_EQ(Setting("Server", "server"), "Old Merrow");
    EXPECT_EQ(Setting("Host", "host"), "127.0.0.1");

    login.ShowLogin();
    EXPECT_EQ(TextOf("logindialog/servername/Text"), "Old Merrow");
    EXPECT_EQ(TextOf("logindialog/nameEdit"), "guest") << "at once";
    EXPECT_FALSE(IsShown("logininfo"));
    CLoginDialog::m_sSingletonDlg->LoginGame();
    EXPECT_EQ(GetNetConnection()->GetAddress(), "127.0.0.1:1");
    EXPECT_TRUE(IsWaiting()) << "for the new connection, though the former one has ended";
}

TEST_F(LoginRoundTest, ThePlatformsAccountIsShownAndKeptIfItsLoginSucceeded) {
    constexpr int Succeeded = 0, Failed = 1, NameChanged = 3;
    const struct {
        int result;
        const char* shown;
        const char* kept;
    } cases[] = {{Failed, "former", "former"},
                 {NameChanged, "guest", "former"},
                 {Succeeded, "guest", "guest"}};
    // Each round starts from "former" both in the settings and on the screen. A failure leaves
    // both alone, a changed name reaches only the screen, and a success replaces both, together
    // with the session that is kept as the password.
    for (const auto& c : cases) {
        login.SetAccount("former", "former session");
        CLoginDialog::m_sSingletonDlg->SetLoginAccount("former");
        androidOnLogin(&login, c.result);
        EXPECT_EQ(TextOf("logindialog/nameEdit"), c.shown) << c.result;
        EXPECT_EQ(Setting("Account", "LastAccount"), c.kept) << c.result;
        EXPECT_EQ(DecryptSecret(Setting("Account", "LastPassword")),
                  c.result == Succeeded ? channelPlatformGetSessionId() : "former session");
    }
    EXPECT_FALSE(GetNetConnection()) << "the player has not asked for it";
}

// The platform may report a login long after the player has tapped the button.
TEST_F(LoginRoundTest, OnlyALoginThatWasAskedForConnects) {
    constexpr int SucceededAndGoesOn = 0x100;
    // Reports a login, gives the game three frames and looks for a connection. It only sees
    // whether one exists, so the case that connects has to come last.
    const auto connects = [this] {
        androidOnLogin(&login, SucceededAndGoesOn);
        Frames(3);
        return GetNetConnection() != nullptr;
    };
    login.SetServerInfo(nobody);
    // Set again before each case, because reopening the screen and tapping the account are each
    // expected to cancel it.
    login.SetAutoLogin(true);
    login.ShowLogin();
    EXPECT_FALSE(connects()) << "the screen has opened anew";
    login.SetAutoLogin(true);
    Tap("logindialog/nameback");
    EXPECT_FALSE(connects()) << "the player has only changed the account";
    login.SetAutoLogin(true);
    EXPECT_TRUE(connects());

    constexpr const char* Proxy = "com/kestrom/orvel/dravel/JniProxy";
    platform::DesktopJava java;
    int reports = 0;
    java.add(Proxy, "isLogined", [] { return true; });
    java.add(Proxy, "loginGameCallback", [&reports] { ++reports; });
    login.Login();
    EXPECT_EQ(reports, 1) << "the platform hears that its player enters the game";
}

TEST_F(LoginRoundTest, AnAccountWithAPasswordIsKeptAndLogsIn) {
    login.SetAccount("ada", "secret");
    Open<CLoginAccountDialog>().SetServer(nobody);
    EXPECT_EQ(TextOf("loginname/back/top/email"), "ada");
    EXPECT_EQ(WindowOf("loginname/back/top/key").getText(), "secret");
    EXPECT_EQ(PropertyOf("loginname/back/top/key", "MaskText"), "True");
    // The account is still filled in, so the empty password alone must prevent the connection.
    Type("loginname/back/top/key", "");
    Tap("loginname/back/mid/login");
    EXPECT_FALSE(GetNetConnection()) << "without a password";

    Type("loginname/back/top/email", "bea");
    Type("loginname/back/top/key", "another");
    Tap("loginname/back/mid/login");
    ASSERT_TRUE(GetNetConnection());
    // The address is that of the server given to SetServer, not one chosen on the login screen.
    EXPECT_EQ(GetNetConnection()->GetAddress(), "127.0.0.1:1");
    EXPECT_EQ(Setting("Account", "LastAccount"), "bea");
    EXPECT_EQ(DecryptSecret(Setting("Account", "LastPassword")), "another");
    PlayAtOnce("keyboard down");

    Tap("loginname/back/mid/cansel");
    EXPECT_FALSE(IsShown("loginname"));
    EXPECT_TRUE(IsShown("logindialog"));
}

TEST_F(LoginRoundTest, AnAccountEntersWithItsOnlyRoleOrChoosesOne) {
    constexpr const char* Name = "topcontrol/diban1/name";
    // These are 23 characters. The address set below has a 24th, which must be missing from the
    // message that enters the world.
    const std::string device = "0123456789abcdef0123456";
    SetMacAddress(device + "7");
    Connect("veteran");
    LogInAgain();
    // Emptied again so that the later logins of this test do not use the long id.
    SetMacAddress("");
    const auto entered = Sent<dravel::gsp::CEnterWorld>();
    ASSERT_EQ(entered.size(), 1u);
    EXPECT_EQ(std::string(entered[0].deviceId.begin(), entered[0].deviceId.end()), device)
        << "a longer id is cut";
    EXPECT_EQ(TextOf(Name), "Old Tam");
    // An account with a single role returns to the world without a question, also after a lost
    // connection. The one with several roles further down is asked again each time, even though it
    // had already chosen.
    PlayAtOnce("lose-connection\n until network");
    LogInAgain();
    EXPECT_FALSE(IsShown("network"));
    EXPECT_EQ(TextOf(Name), "Old Tam");

    Connect("captain");
    LogInAgain();
    Wait(MillisecondsToSlideIn);
    EXPECT_FALSE(IsShown(Name));
    EXPECT_THAT(TextOf("rolechoose/case/case4/role1/text1"), testing::StartsWith("Bea, level "));
    Tap("rolechoose/case/case4/role2");
    EXPECT_FALSE(IsShown("rolechoose"));
    EXPECT_EQ(TextOf(Name), "Bea");
    PlayAtOnce("lose-connection\n until network");
    LogInAgain();
    EXPECT_TRUE(IsShown("rolechoose"));
    EXPECT_FALSE(IsShown("topcontrol") || IsShown("maincontrol") || IsShown("network"));
}

TEST_F(LoginRoundTest, ANewPlayerReadsTheStoryAndEntersWithTheNameAndCampOfHisChoice) {
    // Times are in milliseconds. A round waits 2440, 2000 and 400, so it looks at the page once
    // shortly before its middle, when it is fully visible, and once near its end, when it fades.
    constexpr int Pages[] = {22, 23, 24, 25}, HalfAPage = 2500, Frame = 20;
    const std::string taken = "Bea", own = "Wendel";
    RoleOf(taken);
    Connect("newcomer");
    LogInAgain();
    for (const int page : Pages) {
        Wait(HalfAPage - 3 * Frame);
        // The last page has its text in another window, and the two are never shown together.
        const bool isLast = page == Pages[3];
        EXPECT_EQ(
            TextOf(isLast ? "screen/text1" : "screen/text"),
            std::regex_replace(ws2s(BWLD_UTILS::GetTipsMsg(page)), std::regex(R"(\\n)"), "\n"));
        EXPECT_FALSE(IsShown(isLast ? "screen/text" : "screen/text1"));
        EXPECT_EQ(WindowOf("screen").getAlpha(), 1);
        Wait(HalfAPage - 500);
        EXPECT_LT(WindowOf("screen").getAlpha(), 1) << "it fades out";
        Wait(500 - 5 * Frame);
    }
    Wait(MillisecondsToSlideIn);
    EXPECT_FALSE(IsShown("screen"));
    Tap("initmilitary/icon4");

    // The taken name comes first, since its refusal leaves the dialog open for the second round.
    // The name box itself refuses only the empty name; that another player has the name shows
    // after the tap on the create button.
    for (const std::string& name : {taken, own}) {
        const std::string proposed = TextOf("initmilitary/nameback/nametext");
        Tap("initmilitary/nameback/nametext");
        EXPECT_EQ(TextOf("randomname/name"), proposed);
        Type("randomname/name", "");
        Tap("randomname/ok");
        EXPECT_EQ(LastTip(), MessageText(BadNameMessage));
        Type("randomname/name", name);
        Tap("randomname/ok");
        PlayAtOnce("keyboard down\n gone randomname");
        EXPECT_EQ(TextOf("initmilitary/nameback/nametext"), name);
        Wait(5000);  // until the tip has gone
        Tap("initmilitary/createbutton");
        EXPECT_EQ(IsShown("initmilitary"), name == taken);
        EXPECT_EQ(LastTip(), name == taken ? MessageText(BadNameMessage) : "");
    }
    EXPECT_EQ(RoleOf("newcomer").role.roleName, L"Wendel");
    // The number of the icon tapped above, which neither the refusal nor the change of name may
    // alter.
    EXPECT_EQ(countryInd, 4);
    PlayAtOnce("until maininterface");
}

TEST_F(LoginRoundTest, AProposedNameCanBeDrawnAnewOrReplaced) {
    Open<CRandomnameDlg>();
    Wait(MillisecondsToSlideIn);
    // A set, because a draw may repeat a name. Of the five names, one at the start and four drawn,
    // at least three must differ.
    std::set<std::string> names{TextOf("randomname/name")};
    for (int draw = 0; draw < 4; ++draw) {
        Tap("randomname/choose");
        names.insert(TextOf("randomname/name"));
    }
    EXPECT_GT(names.size(), 2u);
    EXPECT_EQ(names.count(""), 0u);

    Type("randomname/name", "");
    Tap("randomname/ok");
    EXPECT_EQ(LastTip(), MessageText(BadNameMessage));
    // A refused name must not lead on to the next dialog; "Zyx" does and arrives in its name box.
    EXPECT_FALSE(IsShown("initmilitary"));
    Type("randomname/name", "Zyx");
    Tap("randomname/ok");
    EXPECT_EQ(TextOf("initmilitary/nameback/nametext"), "Zyx");
}

TEST_F(LoginRoundTest, AfterALostConnectionThePlatformLogsInAnew) {
    Enter();
    login.SetServerInfo(nobody);
    PlayAtOnce("lose-connection\n until network");
    const KNRP::CNetConnection* const lost = GetNetConnection();
    GUI::WindowEventArgs click(&WindowOf("network/image/"));
    // The event is fired directly so that no frame passes before the next checks. They see the
    // moment when the old session is closed and the platform has not answered yet.
    click.window->fireEvent(GUI::PushButton::EventClicked, click);
    EXPECT_FALSE(GetChannelPlatformInterface().IsLogined()) << "its session may have ended";
    // The lost connection stays in place until the platform has logged in again; a few frames
    // later the one to the server set above has replaced it.
    EXPECT_EQ(GetNetConnection(), lost);
    Frames(3);
    EXPECT_TRUE(GetChannelPlatformInterface().IsLogined());
    EXPECT_EQ(GetNetConnection()->GetAddress(), "127.0.0.1:1");
}

// The platform reports the first of two logouts in the next frame. The test reports the second one.
TEST_F(LoginRoundTest, ALogoutByTheGameIsExpectedForAMinute) {
    // One case on each side of 60 seconds. At 59 the second report still belongs to the game's own
    // logout and the player stays in the world. At 60.5 it counts as a new logout and leads to the
    // login screen. This case comes last because the checks after the loop need its result.
    const std::pair<int, int> cases[] = {{59'000, CGameApplication::StateWorld},
                                         {60'500, CGameApplication::StateLogin}};
    for (const auto& [milliseconds, state] : cases) {
        Enter();
        login.LogoutPlatform();
        // Two requests but only one report so far, so one logout is still expected when the wait
        // begins.
        login.LogoutPlatform();
        Wait(milliseconds);
        Java_com_kestrom_orvel_dravel_JniProxy_nativeOnLogout(nullptr, nullptr);
        Frames(2);
        EXPECT_EQ(GetGameApplication()->GetGameState(), state) << milliseconds;
    }
    EXPECT_FALSE(GetNetConnection());
    EXPECT_EQ(platform::Audio::instance().backgroundMusic(), "sound/login.mp3");
}

}  // namespace
