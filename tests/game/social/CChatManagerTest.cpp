/*
 * Checks what becomes of server notices and of the text that players type. A notice is filled with
 * its parameters and then either floats as a tip or joins the scrolling messages, depending on its
 * record. The other tests use a bare manager, set its public lists by hand and cover masking,
 * trimming, command aliases and the message pool.
 */
#include "game/social/CChatManager.h"

#include <gmock/gmock.h>

#include "demo/server/Refusal.h"
#include "game/home/CMessagetipsDlg.h"
#include "protocols/Msg.h"
#include "tests/game/ScreenTest.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

using ServerNoticeTest = ScreenTest;

constexpr int HasDrawn = 601;  // a notice that scrolls

TEST_F(ServerNoticeTest, FloatsOrScrollsAsItsRecordSays) {
    Enter();
    CMessagetipsDlg::m_vecMsgs.clear();
    // The first parameter looks like a placeholder itself. It must come out as it is, so inserted
    // text isn't searched for placeholders again; the surplus third one is ignored.
    Receive(server::notice(HasDrawn, {L"$parameter2$", L"关羽", L"unused"}));
    EXPECT_THAT(CMessagetipsDlg::m_vecMsgs, ElementsAre(L"$parameter2$ has drawn 关羽!"));
    EXPECT_EQ(LastTip(), "");

    Receive(server::notice(server::refusal::TooFew, {L"<T t=\"x\"></T>"}));
    EXPECT_EQ(LastTip(), "You need more of this: <T t=\"x\"></T>.");
    EXPECT_EQ(CMessagetipsDlg::m_vecMsgs.size(), 1u);
    Enter("master");
    EXPECT_THAT(CMessagetipsDlg::m_vecMsgs, IsEmpty()) << "it was for another role";
}

TEST_F(ServerNoticeTest, AnUnknownOrBrokenOneShowsNothing) {
    Enter();
    Allow("no record 987654");
    Receive(server::notice(987654));
    auto broken = server::notice(server::refusal::TooFew, {L"tea"});
    // The first parameter alone would do for this notice, but an unreadable one behind it makes
    // the whole notice void.
    broken.parameters.emplace_back("odd", 3);
    Receive(broken);
    EXPECT_EQ(LastTip(), "");
}

TEST(CChatManagerTest, MasksShieldWords) {
    CChatManager chat;
    std::wstring masked;
    EXPECT_FALSE(chat.ShiedText(L"a bad word", masked));
    EXPECT_EQ(masked, L"a bad word");

    // The empty word would match everywhere and "**" matches the mask itself; neither may spoil
    // the text or keep the search from ending.
    chat.m_vecShiedTexts = {L"", L"bad", L"**"};
    EXPECT_TRUE(chat.ShiedText(L"badbad, not so bad", masked));
    EXPECT_EQ(masked, L"******, not so ***");
}

TEST(CChatManagerTest, ErasesTabsAndOuterBlanks) {
    // Tabs go wherever they are, blanks only at both ends: the one between the two words stays.
    const std::pair<std::wstring, std::wstring> cases[] = {
        {L"\t two wo\trds \t", L"two words"}, {L" \t ", L""}, {L"", L""}};
    for (auto [text, erased] : cases) {
        CChatManager::EraseSpaceOfString(text);
        EXPECT_EQ(text, erased);
    }
}

TEST(CChatManagerTest, SpellsOutTheAliasOfACommand) {
    CChatManager chat;
    chat.m_mapGmCommands = {{L"g", L"gold"}, {L"s", L"silver"}};
    // Only a whole word directly after the slashes counts as an alias, so "gg" stays. "//s gold"
    // is also left alone; it already contains a full command name.
    const std::pair<std::wstring, std::wstring> cases[] = {
        {L"//s 5", L"//silver 5"},  {L"//g", L"//gold"}, {L"//gg 5", L"//gg 5"},
        {L"//s gold", L"//s gold"}, {L"/", L"/"},        {L" //g", L" //g"}};
    for (const auto& [line, parsed] : cases) EXPECT_EQ(chat.ParseGMCommand(line), parsed);
}

TEST(CChatManagerTest, DrainsTenOfThePoolAtOnce) {
    CChatManager chat;
    for (int id = 0; id < 12; ++id) chat.m_listMsgPool.push_back({0, id, 0, L"", L""});
    chat.PopMsg();
    // Ids 0 to 11 are waiting. The first call takes 0 to 9, the second the remaining two.
    EXPECT_EQ(chat.m_listMsgPool.front().roleId, 10);
    chat.PopMsg();
    EXPECT_TRUE(chat.m_listMsgPool.empty());
}

}  // namespace
