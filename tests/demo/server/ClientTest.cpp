// Every request has a rule of its own, which lets nobody wait in vain.
#include <gmock/gmock.h>

#include "platform/Flaws.h"
#include "protocols/Heroes.h"
#include "tests/demo/ServerTest.h"
#include "tests/protocols/Filled.h"

namespace server {
namespace {

using ClientTest = ServerTest;

// Another window in which somebody plays.
struct Visitor {
    Visitor(World& world, const std::string& account)
        : client(
              world, account,
              [this](const aio::Protocol& message) {
                  if (message.getType() == SRoleList::TYPE)
                      roles = static_cast<const SRoleList&>(message).roles;
              },
              [this] { isDisconnected = true; }) {
        client.receive(CRoleList());
    }

    void enter(int64_t roleId) {
        CEnterWorld request;
        request.roleId = roleId;
        client.receive(request);
    }

    std::list<RoleInfo> roles;
    bool isDisconnected = false;
    Client client;
};

TEST_F(ClientTest, WhoEntersWithARoleThatIsPlayedEndsTheOlderConnection) {
    Visitor first(world, "veteran");
    Visitor second(world, "veteran");
    ASSERT_EQ(second.roles.size(), 1u);
    const int64_t role = first.roles.front().roleId;

    first.enter(role);
    EXPECT_FALSE(first.isDisconnected);
    second.enter(role);

    EXPECT_TRUE(first.isDisconnected);
    EXPECT_FALSE(second.isDisconnected);
    EXPECT_FALSE(first.client.player());
    EXPECT_EQ(second.client.player(), world.find(role));
}

TEST_F(ClientTest, AGuestGetsOnlyRolesThatNobodyPlays) {
    const int64_t role = createRole(world, GuestAccount, L"Mira", 9106)->role.roleId;
    std::optional<Visitor> first(std::in_place, world, GuestAccount);
    ASSERT_EQ(first->roles.size(), 1u);
    first->enter(role);
    EXPECT_TRUE(Visitor(world, GuestAccount).roles.empty());

    first.reset();
    EXPECT_EQ(Visitor(world, GuestAccount).roles.size(), 1u);
}

TEST_F(ClientTest, EveryRequestOfTheGameHasARule) {
    std::vector<std::string> others;
    for (const MessageKind& kind : messageKinds())
        if (kind.isRequest() && !world.rules.answerTo(kind.type))
            others.push_back(kind.name.substr(kind.name.rfind(':') + 1));

    EXPECT_THAT(others,
                testing::UnorderedElementsAre(
                    // These come before a role is in the world.
                    "CRoleList", "CCreateRole", "CEnterWorld",
                    // The game never sends these.
                    "CCancelExchangeBill", "CResponseExchangeBill", "CSendAppStoreRceipt",
                    "CSelectHeros", "CFirstShowStageBattle", "CFriendRequest", "CFlushHelpers"));
}

TEST_F(ClientTest, ARequestWithoutARuleIsAnErrorAndGetsNoReply) {
    enter("veteran");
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
        FieldValues values;
        const auto message = kind.make(values, nullptr);

        request(*message);

        EXPECT_TRUE(message->WaitingProtocol() == NoReply || !messages.empty()) << kind.name;
    }
}

}  // namespace
}  // namespace server
