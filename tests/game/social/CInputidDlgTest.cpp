/*
 * Checks the dialog for an inviter's id: it closes on the server's answer, not on the tap, and the
 * settings are then requested again.
 */
#include "game/social/CInputidDlg.h"

#include "game/home/CChangenameDlg.h"
#include "protocols/Role.h"
#include "tests/game/social/SocialScreens.h"

namespace {

using namespace dravel::gsp;

using CInputidDlgTest = SocialScreens;

TEST_F(CInputidDlgTest, TakesDigitsAndStaysUntilTheServerAgrees) {
    Open<CInputidDlg>();
    // The letter is dropped, so 0 is sent and the dialog stays open.
    Type("inputid/case/number", "x");
    Tap("inputid/yes");
    EXPECT_EQ(TextOf("inputid/case/number"), "");
    EXPECT_EQ(Sent<CInviteName>().at(0).inviterId, 0);

    Type("inputid/case/number", "100001");
    Tap("inputid/yes");
    EXPECT_FALSE(IsShown("inputid"));
    EXPECT_EQ(Sent<CSettingView>().size(), 1u);
}

TEST_F(CInputidDlgTest, CancelAndALateAnswerEachRefreshTheSettings) {
    Open<CInputidDlg>();
    Tap("inputid/no");
    Receive(SInviteName());
    EXPECT_FALSE(IsShown("inputid"));
    // One request comes from the cancelling, the other from the answer that arrives after it.
    EXPECT_EQ(Sent<CSettingView>().size(), 2u);
}

TEST_F(CInputidDlgTest, ALateAnswerLetsThePlayerTypeOnElsewhere) {
    Open<CChangenameDlg>();
    Type("randomname2/name", "An");
    Receive(SInviteName());
    // Typing continues without another tap, so the answer must have left the focus in the name
    // box.
    Play("type na");
    EXPECT_EQ(TextOf("randomname2/name"), "Anna");
}

}  // namespace
