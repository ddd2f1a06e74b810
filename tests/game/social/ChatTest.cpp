// The world's chat, and the dialog in which the player types lines for it and private messages.
#include <gmock/gmock.h>

#include "game/social/CNewChatDlg.h"
#include "game/social/CTypeinDlg.h"
#include "GUI/include/elements/RichEditbox.h"
#include "GUI/include/elements/Scrollbar.h"
#include "protocols/Friends.h"
#include "protocols/Msg.h"
#include "protocols/Role.h"
#include "tests/game/social/SocialScreens.h"

namespace {

using namespace dravel::gsp;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

constexpr const char* History = "chat/chatcase/case/msglist";

class ChatTest : public SocialScreens {
protected:
    void Hear(const std::wstring& name, const std::wstring& text) {
        msg::SSendChatMsg news;
        news.messages = {{name, text}};
        Receive(news);
    }
};

TEST_F(ChatTest, LeavesAndEntersTheChannelAroundEachLine) {
    Open<CNewChatDlg>();
    Tap("chat/chatcase/case/fayan");
    Tap("typein/case/enter");
    EXPECT_EQ(LastTip(), MessageText(195));
    Type("typein/edit", "你好");
    Tap("typein/case/enter");
    // Opening the chat enters the channel. It is left before the line goes out and entered again
    // afterwards, and the refused empty line adds nothing to this order.
    EXPECT_THAT(SentTypes(), ElementsAre(msg::CEnterChat::TYPE, msg::CLeaveChat::TYPE,
                                         msg::CSendChatMsg::TYPE, msg::CEnterChat::TYPE));
    EXPECT_EQ(Sent<msg::CEnterChat>()[0].extra, 50);
    EXPECT_THAT(TextOf(History), HasSubstr("Old Tam:你好"));
    EXPECT_FALSE(IsShown("typein"));
}

TEST_F(ChatTest, SaysNoGoodbyeBeforeARoleIsChosenAgain) {
    Enter("captain");
    Open<CNewChatDlg>();
    Play("lose-connection\n frames 1");
    ForgetSent();
    LogInAgain();
    EXPECT_TRUE(IsShown("rolechoose"));
    // The chat was open when the connection broke, so closing it could send a CLeaveChat. At this
    // point no role is chosen on the new connection, and only the request for the roles may go
    // out.
    EXPECT_THAT(SentTypes(), ElementsAre(CRoleList::TYPE));
    EXPECT_EQ(LastTip(), "");
}

TEST_F(ChatTest, ShowsEachLineOnceAndOnlyThoseSinceItOpened) {
    // Without answers from the demo server, the history holds just the lines that the test sends
    // itself.
    SetAnswers(Answers::Off);
    Hear(L"Ada", L"before");
    CNewChatDlg& chat = Open<CNewChatDlg>();
    Hear(L"Ada", L"one");
    Hear(L"Bea", L"two");
    const std::string shown = TextOf(History);
    EXPECT_THAT(shown, testing::MatchesRegex("Ada:one.Bea:two.?"));
    // A refresh has to rebuild the text. If it appended, both lines would appear twice.
    chat.RefreshChat();
    EXPECT_EQ(TextOf(History), shown);
}

TEST_F(ChatTest, WhoReadsBackStaysWhereHeIs) {
    SetAnswers(Answers::Off);
    CNewChatDlg& chat = Open<CNewChatDlg>();
    for (int line = 0; line < 40; ++line) Hear(L"Ada", L"old");
    GUI::Scrollbar& bar = *static_cast<GUI::RichEditbox&>(WindowOf(History)).getVertScrollbar();
    // Forty lines overflow the box, so 100 lies above the end. A new line must not move a reader
    // away from there, while an explicit refresh goes to the newest line.
    bar.setScrollPosition(100);
    Hear(L"Bea", L"new");
    EXPECT_EQ(bar.getScrollPosition(), 100);
    chat.RefreshChat();
    EXPECT_THAT(TextOf(History), HasSubstr("Bea:new"));
    EXPECT_TRUE(bar.isThumbOnEnd());
}

TEST_F(ChatTest, WhatOthersWriteIsPlainText) {
    Open<CNewChatDlg>();
    Hear(Hostile, Hostile);
    EXPECT_THAT(TextOf(History), HasSubstr(ws2s(Hostile + L":" + Hostile)));

    const auto& box = static_cast<GUI::RichEditbox&>(WindowOf(History));
    const size_t lines = box.GetLineCount();
    // The break inside the text must not begin a line that looks as if Bea had written it, so the
    // whole message adds exactly one line.
    Hear(L"Ada", L"hi\nBea:forged");
    EXPECT_EQ(box.GetLineCount(), lines + 1);
    // The name is half a surrogate pair, and the text has no space to wrap at. It still has to
    // wrap, into more than 100 lines.
    Hear(L"\xD83D", std::wstring(10'000, L'x'));
    EXPECT_GT(box.GetLineCount(), lines + 100);
}

TEST_F(ChatTest, WhatCannotBeSentStaysInTheBox) {
    Open<CTypeinDlg>();
    // The box holds 266 letters, so the y that follows is dropped.
    Play("type " + std::string(266, 'x'));  // without a tap on the box
    Play("type y");
    EXPECT_EQ(TextOf("typein/edit"), std::string(266, 'x'));

    // With the limit raised, the y makes 267 letters, which sending refuses. The text stays in the
    // box, and once one letter is deleted the remaining 266 go out.
    WindowOf("typein/edit").setProperty("MaxTextLength", "300");
    Play("type y");
    Tap("typein/case/enter");
    EXPECT_EQ(TextOf("typein/edit").size(), 267u);
    EXPECT_EQ(LastTip(), "That could not be sent.");

    Play("back");
    Tap("typein/case/enter");
    EXPECT_EQ(Sent<msg::CSendChatMsg>().at(0).text.size(), 266u);
}

TEST_F(ChatTest, APrivateMessageGoesToTheWholeIdAndLeadsToTheFriends) {
    // Init turns the box to one role. The id is above 32 bits, so a cut anywhere on the way would
    // show in the request.
    Open<CTypeinDlg>().Init(CTypeinDlg::PrivateMessage, LargeId);
    Type("typein/edit", "Psst");
    Tap("typein/case/enter");
    EXPECT_EQ(Sent<friends::CSendMsg>().at(0).roleId, LargeId);
    EXPECT_EQ(PropertyOf("msglist/msglistcase/friend", "Selected"), "True");

    Open<CTypeinDlg>();
    Tap("typein/case/cancel");
    EXPECT_TRUE(IsShown("chat")) << "a new box is for the world again";
    EXPECT_THAT(TextOf(History), Not(HasSubstr("Psst")));
}

}  // namespace
