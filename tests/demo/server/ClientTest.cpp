// Tests which requests the server answers.
#include <gmock/gmock.h>

#include "platform/Flaws.h"
#include "protocols/Heroes.h"
#include "protocols/Role.h"
#include "tests/demo/ServerTest.h"
#include "tests/protocols/Filled.h"

namespace server {
namespace {

using ClientTest = ServerTest;

TEST_F(ClientTest, EveryRequestOfTheGameHasARule) {
    // Collects the names without their namespaces. For a name without a colon, rfind returns npos,
    // and npos + 1 wraps round to 0, so the whole name is kept.
    std::vector<std::string> others;
    for (const MessageKind& kind : messageKinds())
        if (kind.isRequest() && !world.rules.answerTo(kind.type))
            others.push_back(kind.name.substr(kind.name.rfind(':') + 1));

    EXPECT_THAT(others,
                testing::UnorderedElementsAre(
                    // Client answers these itself, without a rule.
                    "CRoleList", "CCreateRole", "CEnterWorld",
                    // The game never sends these.
                    "CCancelExchangeBill", "CResponseExchangeBill", "CSendAppStoreRceipt",
                    "CSelectHeros", "CFirstShowStageBattle", "CFriendRequest", "CFlushHelpers"));
}

TEST_F(ClientTest, ARequestWithoutARuleIsAnErrorAndGetsNoReply) {
    enter("veteran");
    // Has to exist before the request, so that the error is caught here and can be compared.
    platform::FlawWatcher flaws;

    request(hero::CSelectHeros());

    EXPECT_TRUE(messages.empty());
    const std::vector<platform::Flaw> found = flaws.take();
    ASSERT_EQ(found.size(), 1u);
    EXPECT_THAT(found[0].text, testing::HasSubstr("has no rule"));
}

TEST_F(ClientTest, ARequestThatIsWaitedForGetsAReplyWhateverItHolds) {
    enter("master");
    for (const MessageKind& kind : messageKinds()) {
        if (!kind.isRequest() || !world.rules.answerTo(kind.type)) continue;
        // No values are set by hand, so a request may well name things the player lacks. A refusal
        // counts as a reply too. The player is not renewed between the kinds, so each request
        // meets what the earlier ones left behind.
        FieldValues values;
        const auto message = kind.make(values, nullptr);

        request(*message);

        EXPECT_TRUE(message->WaitingProtocol() == NoReply || !messages.empty()) << kind.name;
    }
}

}  // namespace
}  // namespace server
