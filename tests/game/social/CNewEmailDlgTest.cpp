/*
 * Puts letters into the mail dialog, both directly and through the demo server, and checks the
 * rows it shows and the requests its buttons send. The newest letter is in row 0, while a request
 * to delete counts places from the oldest. The list of letters is static and outlives a dialog, so
 * a test that wants a single letter in row 0 has to empty it first.
 */
#include "game/social/CNewEmailDlg.h"

#include <gmock/gmock.h>

#include "demo/server/Mail.h"
#include "GUI/include/Window.h"
#include "protocols/Fight.h"
#include "protocols/Msg.h"
#include "tests/game/social/SocialScreens.h"

namespace {

using namespace dravel::gsp;
using testing::ElementsAre;
using testing::IsEmpty;

constexpr int FromPlayer = 861;

class CNewEmailDlgTest : public SocialScreens {
protected:
    void ReceiveOnly(const msg::SysMsg& letter) {
        CNewEmailDlg::DelAllMsg();
        msg::SReplySysMsg mail;
        mail.messages = {letter};
        Receive(mail);
    }
    void Post(const std::wstring& title) { server::sendMail(Role(), FromPlayer, {title, L"text"}); }
};

TEST_F(CNewEmailDlgTest, SplitsALetterIntoTitleAndText) {
    Open<CNewEmailDlg>();
    // The first @ ends the title and a second one ends the text, so A@b@c loses its c. Without an
    // @ the whole letter is the text below a stock title, and an empty letter gets a placeholder
    // for each.
    const std::wstring cases[][3] = {{L"A@b@c", L"A", L"b"},
                                     {L"Only text", L"消息", L"Only text"},
                                     {L"", L"title", L"msg"},
                                     {Hostile + L"@" + Hostile, Hostile, Hostile}};
    for (const auto& [full, title, text] : cases) {
        ReceiveOnly({0, {}, full, 0, 3, L"", 0});
        EXPECT_EQ(TextOf("0msgitem/text1"), ws2s(title));
        EXPECT_EQ(TextOf("0msgitem/text"), ws2s(text));
        EXPECT_FALSE(IsShown("0msgitem/time") || IsShown("0msgitem/go"));
    }
    ReceiveOnly({FromPlayer, {ZERU::Octets("odd", 3)}, L"", 0, 0, L"", 0});
    EXPECT_EQ(TextOf("0msgitem/text"), "msg");

    // 0xD83D is the first half of a surrogate pair, here without its second half. The long text
    // has to make the row grow.
    ReceiveOnly({0, {}, L"\xD83D\n" + std::wstring(10'000, L'x'), 0, 2, L"", 1});
    EXPECT_GT(WindowOf("0msgitem").getPixelSize().d_height, 5000);
    EXPECT_NE(TextOf("0msgitem/time"), "");
    EXPECT_EQ(TextOf("0msgitem/go"), MessageText(295));
    Tap("0msgitem/go");
    EXPECT_EQ(Sent<fight::msg::CEnterLadder>().size(), 1u);

    Open<CNewEmailDlg>();
    // LargeId needs more than 32 bits. Cut to 32 it would be 100001, and the reply would go to
    // another role.
    ReceiveOnly({0, {}, L"Hello", LargeId, msg::MailActions::Reply, L"", 0});
    EXPECT_EQ(TextOf("0msgitem/go"), MessageText(294));
    Tap("0msgitem/go");
    EXPECT_EQ(WhoGetsTheText(), LargeId);
}

TEST_F(CNewEmailDlgTest, DeletesByThePlaceFromTheOldest) {
    Post(L"Second");
    Post(L"Third");
    // The three letters have the places 0 to 2, so 3 is just past the end and must delete nothing.
    Open<CNewEmailDlg>().DelSysMsg(3);
    Post(L"Unseen");
    Tap("0msgitem/del");
    Tap("1msgitem/del");
    const auto deletes = Sent<msg::CDeleteSysMsg>();
    ASSERT_EQ(deletes.size(), 2u);
    // Row 0 is Third at place 2, as the dialog does not list Unseen yet. The rows then move up, so
    // row 1 is the oldest letter at place 0.
    EXPECT_EQ(deletes[0].index, 2);
    EXPECT_EQ(deletes[1].index, 0);

    Reconnect();
    Open<CNewEmailDlg>();
    EXPECT_THAT(TextsOf("*msgitem/text1"), ElementsAre("Unseen", "Second"));
}

TEST_F(CNewEmailDlgTest, TheAnswerToAClearCountsAlsoWhenItIsClosed) {
    Open<CNewEmailDlg>();
    // The answer is held back until the dialog is closed. The row stays until then, and the static
    // list must still be emptied afterwards.
    SetAnswers(Answers::Held);
    Tap("email/emailcase/clear");
    EXPECT_TRUE(IsShown("0msgitem"));
    CNewEmailDlg::CloseDialog();
    SetAnswers(Answers::On);
    EXPECT_THAT(CNewEmailDlg::m_vecSysMsg, IsEmpty());
}

TEST_F(CNewEmailDlgTest, BackLeadsToWhereThePlayerCameFrom) {
    Tap("maincontrol/ladder");
    Tap("topcontrol/di/di1/youjian");
    Tap("email/emailcase/back");
    EXPECT_EQ(PropertyOf("maincontrol/ladder", "Selected"), "True");
}

}  // namespace
