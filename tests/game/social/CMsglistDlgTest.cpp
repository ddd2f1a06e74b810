/*
 * Checks the friends dialog, which has one tab for friends and one for invitations. Opening a tab
 * requests its list, the server's answer fills the rows, and each button in a row sends a request
 * about that row's role. Later answers change the lists without another request. The tests switch
 * the server's answers off where they want to supply a list themselves or see the state before an
 * answer. Lists outlive the dialog but not the account, and the last test drives letters and chat
 * through the dialog directly.
 */
#include "game/social/CMsglistDlg.h"

#include <gmock/gmock.h>

#include "game/shell/CGameApplication.h"
#include "game/social/CNewEmailDlg.h"
#include "game/social/Social.h"
#include "GUI/include/elements/RichEditbox.h"
#include "GUI/include/WindowManager.h"
#include "protocols/Msg.h"
#include "protocols/Role.h"
#include "tests/game/OtherLayouts.h"
#include "tests/game/social/SocialScreens.h"

namespace {

using namespace dravel::gsp;
using testing::ElementsAre;
using testing::IsEmpty;

class CMsglistDlgTest : public SocialScreens {
protected:
    // The answers are held back while the dialog opens, so that each test begins with its first
    // request under way.
    CMsglistDlgTest() {
        SetAnswers(Answers::Held);
        Open<CMsglistDlg>();
        SetAnswers(Answers::On);
    }

    void ShowFriends() {
        friends::SFriendList list;
        // LargeId is 4295067297, which is 2 to the power of 32 plus 100001. Cut to 32 bits it
        // would equal Ada's id, so code that loses the upper half confuses the two. The final 1
        // marks a gift that waits to be taken.
        list.friends = {{100'001, L"Ada", 7, 0, 12, 34, 0}, {LargeId, Hostile, 9, 0, 0, 0, 1}};
        Receive(list);
        ForgetSent();
    }
    // Taps the button, and returns the role that its request names.
    template <class Request> int64_t WhomItConcerns(const std::string& button) {
        // Forgetting first makes the button's request the one at index 0. The wait is cancelled
        // afterwards, as no answer may come and the next tap would be blocked.
        ForgetSent();
        Tap(button);
        GetGameApplication()->CancelWaitingState();
        return Sent<Request>().at(0).roleId;
    }
    template <class Answer> void ReceiveAbout(int64_t roleId) {
        Answer answer;
        answer.roleId = roleId;
        Receive(answer);
    }
};

TEST_F(CMsglistDlgTest, EachTabAsksForItsListOnce) {
    EXPECT_TRUE(OfferReturnKey());
    Tap("msglist/msglistcase/invite");
    EXPECT_EQ(TextsOf("*msgitem/text1").size(), 3u);
    EXPECT_EQ(TextOf("*/friendnumber"), "0/26");
    EXPECT_FALSE(OfferReturnKey());
    Tap("msglist/msglistcase/friend");
    EXPECT_FALSE(IsShown("*msgitem"));
    // The first request was sent on opening. Coming back to the friends requests their list anew.
    EXPECT_THAT(SentTypes(), ElementsAre(friends::CFriendList::TYPE, friends::CImBy::TYPE,
                                         friends::CFriendList::TYPE));
    CMsglistDlg::m_sSingletonDlg->HandleMsglistOnBack();
    Frames(3);
    EXPECT_TRUE(IsShown("maininterface"));
    EXPECT_FALSE(IsShown("maininterface/case1/nhaoyou"));
}

TEST_F(CMsglistDlgTest, FriendsAreCountedOnceTheyAreKnown) {
    const auto reopen = [this] {
        CMsglistDlg::CloseDialog();
        Open<CMsglistDlg>();
    };
    Frames(3);
    SetAnswers(Answers::Off);
    reopen();
    // Without an answer the count stays blank on both tabs instead of claiming 0. An empty list
    // then gives "0/26".
    for (const char* tab : {"invite", "friend"}) {
        EXPECT_EQ(TextOf("*/friendnumber"), "");
        Tap(std::string("msglist/msglistcase/") + tab);
    }
    Receive(friends::SFriendList());
    EXPECT_EQ(TextOf("*/friendnumber"), "0/26");
    ShowFriends();
    Tap("msglist/msglistcase/invite");
    EXPECT_EQ(TextOf("*/friendnumber"), "2/26");
    reopen();
    EXPECT_EQ(TextOf("*/friendnumber"), "2/26") << "they are listed at once, too";
    // The count follows the removal at once, without a new list from the server.
    ReceiveAbout<friends::SDelFriend>(LargeId);
    EXPECT_EQ(TextOf("*/friendnumber"), "1/26");
}

TEST_F(CMsglistDlgTest, EachTabOpensAtItsTop) {
    SetAnswers(Answers::Off);
    friends::SFriendList friends;
    friends::SImBy invitations;
    for (int id = 1; id <= 10; ++id) {
        friends.friends.push_back({id, L"Ada", 7, 0, 0, 0, 0});
        invitations.invitations.push_back({id, L"Bea"});
    }
    Receive(invitations);
    Receive(friends);
    // Ten rows don't fit, so reaching the seventh scrolls the list and pushes the first out of
    // view. The invitations must not inherit that position.
    Tap("6frienditem/back/give");
    EXPECT_FALSE(IsInView("0frienditem/back/give"));
    Tap("msglist/msglistcase/invite");
    Receive(invitations);  // ends the wait for the invitations
    EXPECT_TRUE(IsInView("0msgitem/go"));
}

TEST_F(CMsglistDlgTest, ARowShowsItsFriendAndTakesTheGiftBeforeItGivesOne) {
    ShowFriends();
    EXPECT_THAT(TextsOf("*frienditem/back/name"), ElementsAre("Ada", ws2s(Hostile)));
    EXPECT_THAT(TextsOf("*frienditem/back/id"), ElementsAre("100001", "4295067297"));
    EXPECT_THAT(TextsOf("*frienditem/back/level"), ElementsAre("7", "9"));
    EXPECT_EQ(TextOf("0*/tianti") + " " + TextOf("0*/xuezhan"), "12 34");
    EXPECT_EQ(TextOf("1frienditem/back/give"), MessageText(312));

    SetAnswers(Answers::Off);
    // The button changes its caption and its task without waiting for an answer: the first tap
    // takes the friend's gift, the second sends one. Hence the two different requests.
    Tap("1frienditem/back/give");
    EXPECT_EQ(TextOf("1frienditem/back/give"), MessageText(278));
    EXPECT_FALSE(IsWaiting()) << "the next friend's gift may be taken at once";
    Tap("1frienditem/back/give");
    EXPECT_THAT(SentTypes(), ElementsAre(friends::CGainTi::TYPE, friends::CToTi::TYPE));
    EXPECT_EQ(Sent<friends::CToTi>()[0].roleId, LargeId);
}

TEST_F(CMsglistDlgTest, EachButtonIsAboutTheRoleOfItsRow) {
    ShowFriends();
    SetAnswers(Answers::Off);
    EXPECT_FALSE(IsShown("*frienditem/back/add"));
    EXPECT_EQ(WhomItConcerns<CWatchRole>("1frienditem/back/look"), LargeId);
    EXPECT_EQ(WhomItConcerns<friends::CDelFriend>("1frienditem/back/del"), LargeId);
    // With the answers off, the invitations have to be supplied here before their rows can be
    // tapped.
    Tap("msglist/msglistcase/invite");
    friends::SImBy list;
    list.invitations = {{100'001, L"Ada"}, {LargeId, L"Bea"}};
    Receive(list);
    EXPECT_EQ(WhomItConcerns<friends::CAgree>("1msgitem/go"), LargeId);
    EXPECT_EQ(WhomItConcerns<friends::CRefuse>("1msgitem/del"), LargeId);
    Tap("msglist/msglistcase/friend");
    Tap("1frienditem/back/msg");
    EXPECT_EQ(WhoGetsTheText(), LargeId);
}

TEST_F(CMsglistDlgTest, AnswersRemoveTheEntryWithTheWholeId) {
    ShowFriends();
    Play("tap */typeid\ntype 10");
    ReceiveAbout<friends::SDelFriend>(LargeId);
    // Nobody in the list has this id, so nothing may change.
    ReceiveAbout<friends::SDelFriend>(5);
    EXPECT_THAT(TextsOf("*frienditem/back/name"), ElementsAre("Ada"));
    // The list was rebuilt while the player was typing. The box must keep both its "10" and the
    // focus for this to give "1042".
    PlayAtOnce("type 42");
    EXPECT_EQ(TextOf("*/typeid"), "1042") << "it may be the other who has ended the friendship";

    // The rows of the mail have the same layout, but another title.
    const OtherLayouts layouts([](OtherLayouts::Texts& texts) {
        std::string& text = texts["msgitem.layout"];
        text.replace(text.find("Friendship"), 10, "Mail");
    });
    layouts.use();
    Tap("msglist/msglistcase/invite");
    friends::SImBy list;
    list.invitations = {{100'001, Hostile}, {LargeId, L"Bea"}, {LargeId + 1, L"Cleo"}};
    Receive(list);
    // Agreeing and refusing both take away their row. The ids differ from the first one's only in
    // the upper half or by one, so just the exact match may go.
    ReceiveAbout<friends::SAgree>(LargeId);
    ReceiveAbout<friends::SRefuse>(LargeId + 1);
    EXPECT_EQ(TextOf("*msgitem/text1"), MessageText(311));
    EXPECT_THAT(TextsOf("*msgitem/text"), ElementsAre(MessageText(272, {Hostile})));
}

TEST_F(CMsglistDlgTest, TheSearchSendsWhatTheBoxHolds) {
    Tap("*/searchid");
    EXPECT_THAT(Sent<CWatchRole>(), IsEmpty());
    // An empty box sent nothing, but text that isn't a number is sent as 0. The server's refusal
    // has to end the wait as well.
    Type("*/typeid", "nobody");
    Tap("*/searchid");
    EXPECT_EQ(Sent<CWatchRole>().at(0).roleId, 0);
    EXPECT_EQ(LastTip(), "There is no such player.");
    EXPECT_FALSE(IsWaiting());
}

TEST_F(CMsglistDlgTest, TheNextAccountSeesNothingOfThisOne) {
    Open<CNewEmailDlg>();
    ShowFriends();
    friends::SImBy invitations;
    invitations.invitations = {{100'001, L"Ada"}};
    Receive(invitations);
    Enter("novice");
    EXPECT_THAT(CNewEmailDlg::m_vecSysMsg, IsEmpty());
    // No answers come from here on, so a row that still appeared could only be left over from the
    // account before.
    SetAnswers(Answers::Off);
    Open<CMsglistDlg>();
    EXPECT_FALSE(IsShown("*frienditem"));
    Tap("msglist/msglistcase/invite");
    EXPECT_FALSE(IsShown("*msgitem"));
}

TEST_F(CMsglistDlgTest, ItCanListLettersAndChatOfItsOwn) {
    CMsglistDlg& dialog = *CMsglistDlg::m_sSingletonDlg;
    SetAnswers(Answers::Off);
    CMsglistDlg::AddSysMsgs({{0, {}, L"old", 0, 0, L"", 0}, {0, {}, L"new", 0, 0, L"", 0}});
    dialog.RefreshAllMsg();
    Tap("0msgitem/del");
    // The rows run from the newest to the oldest: row 0 shows "new", which is at index 1 of the
    // list. The request names the index, not the row.
    EXPECT_EQ(Sent<msg::CDeleteSysMsg>().at(0).index, 1);
    EXPECT_THAT(TextsOf("*msgitem/text"), ElementsAre("old"));
    dialog.DelAllMsg();
    EXPECT_FALSE(IsShown("*msgitem"));

    CMsglistDlg::AddChatMsgs({{L"Ada", L"hello"}});
    // The dialog has no chat box yet, and refreshing must cope with that. The same call shows the
    // text once a box has been attached.
    dialog.RefreshChat();
    GUI::Window* box = GUI::WindowManager::getSingleton().createWindow("GameLook/RichPage", "box");
    // As a child of the dialog's window, the box is destroyed together with it.
    dialog.GetWindow()->addChildWindow(box);
    dialog.m_pChatBox = static_cast<GUI::RichEditbox*>(box);
    dialog.RefreshChat();
    EXPECT_THAT(TextOf("box"), testing::StartsWith("Ada:hello"));

    Open<CMsgitemDlg>();
    ForgetSent();
    // Opened on its own, this row stands for no invitation or letter, so its button has nothing to
    // send.
    Tap("msgitem/go");
    EXPECT_THAT(SentTypes(), IsEmpty());
}

}  // namespace
