/*
 * Sends chat lines at the edges of the allowed length, then enters the chat again to read what was
 * kept, with the oldest line first.
 */
#include "demo/server/Mail.h"
#include "protocols/Msg.h"
#include "tests/demo/ServerTest.h"

namespace server {
namespace {

using ChatTest = ServerTest;

TEST_F(ChatTest, OnlyALineOfAFitLengthIsHeardAndKept) {
    enter("veteran");
    msg::CEnterChat entry;
    request(entry);
    msg::CSendChatMsg line;
    for (const size_t length : {size_t{0}, size_t{1}, LongestPlayerText, LongestPlayerText + 1}) {
        const bool isFit = length > 0 && length <= LongestPlayerText;
        line.text.assign(length, L'a');
        EXPECT_EQ(request(line), isFit ? 0 : int{refusal::Impossible}) << length;
        // Each request starts with an empty list of messages, so the count does not add up over
        // the loop, and a refused line leaves it at 0.
        EXPECT_EQ(received<msg::SSendChatMsg>().size(), isFit ? 1u : 0u) << length;
    }
    entry.extra = 2;
    request(entry);
    const auto kept = received<msg::SSendChatMsg>().at(0).messages;
    ASSERT_EQ(kept.size(), 2u);
    EXPECT_EQ(kept.front().text.size(), 1u);
    EXPECT_EQ(kept.back().text.size(), LongestPlayerText);
    EXPECT_EQ(kept.back().name, client->player()->role.roleName);
}

}  // namespace
}  // namespace server
