// Friends, mail and the console, as the server sees them.
#include "demo/server/Friendships.h"
#include "demo/server/Mail.h"
#include "protocols/Chips.h"
#include "protocols/Friends.h"
#include "protocols/Msg.h"
#include "protocols/Play.h"
#include "protocols/Role.h"
#include "tests/demo/ServerTest.h"

namespace server {
namespace {

class SocialTest : public ServerTest {
protected:
    template <class Request> int requestAbout(const Player& other) {
        Request message;
        message.roleId = other.role.roleId;
        return request(message);
    }
};

TEST_F(SocialTest, OnlyAnInvitationMakesFriendsAndEitherCanEndIt) {
    Player& wat = enter("novice");
    Player& tam = enter("veteran");
    EXPECT_EQ(requestAbout<friends::CAgree>(wat), refusal::Impossible);
    EXPECT_EQ(requestAbout<friends::CToTi>(wat), refusal::Impossible);
    EXPECT_EQ(requestAbout<friends::CSendFriendReq>(tam), refusal::Impossible);
    requestAbout<friends::CSendFriendReq>(wat);

    enter("novice");
    EXPECT_EQ(requestAbout<friends::CAgree>(tam), 0);
    EXPECT_EQ(tam.state<Friendships>().friends, std::set{wat.role.roleId});
    EXPECT_EQ(wat.state<Friendships>().friends, std::set{tam.role.roleId});
    requestAbout<friends::CDelFriend>(tam);
    EXPECT_TRUE(tam.state<Friendships>().friends.empty());
}

TEST_F(SocialTest, APlayerHearsOfSnatchedPiecesAndLosesFiveADayAtMostAndNoneUnderATruce) {
    constexpr int Piece = 4157, AnotherSnatch = 3005, TruceBanner = 3006, SnatchedLetter = 614;
    Player& tam = enter("veteran");
    giveItem(tam, Piece, 20);
    const int pieces = countItems(tam, Piece);
    chips::msg::CRefreshChipsRoleInfo search;
    search.itemId = Piece;
    search.itemKey = giveItem(enter("master"), Piece).itemKey;
    chips::msg::CChipsFight fight;
    fight.kind = 1;
    fight.roleId = tam.role.roleId;
    request(search);
    EXPECT_EQ(request(fight), 0);
    EXPECT_EQ(countItems(tam, Piece), pieces - 1);
    for (int more = 0; more < 6; ++more) request(fight);
    EXPECT_EQ(countItems(tam, Piece), pieces - 5);
    world.rules.uses.at(AnotherSnatch)(*client->player());
    EXPECT_EQ(received<chips::msg::SGetChipsInfo>().at(0).fights, 4);
    world.advanceTo(world.now() + World::Day);
    EXPECT_EQ(received<chips::msg::SGetChipsInfo>().back().fights, 0);
    request(search);

    enter("veteran");
    request(chips::msg::CGetChipsInfo());
    EXPECT_EQ(received<chips::msg::SGetChipsInfo>().at(0).losses, 0);
    request(msg::CRequestSysMsg());
    EXPECT_EQ(received<msg::SReplySysMsg>().at(0).messages.back().messageId, SnatchedLetter);
    world.rules.uses.at(TruceBanner)(tam);
    enter("master");
    EXPECT_EQ(request(fight), refusal::Impossible) << "though the list still has him";
    EXPECT_EQ(countItems(tam, Piece), pieces - 5);
}

TEST_F(SocialTest, StaminaIsGivenAndTakenOnceADay) {
    Player& player = enter("master");
    const Player& rival = *world.rivals().back();
    const int stamina = player.role.tili;
    for (int day = 1; day <= 2; ++day) {
        requestAbout<friends::CGainTi>(rival);
        requestAbout<friends::CGainTi>(rival);
        EXPECT_EQ(player.role.tili, stamina + 2 * day);
        EXPECT_NE(requestAbout<friends::CToTi>(rival), refusal::NoMoreToday);
        EXPECT_EQ(requestAbout<friends::CToTi>(rival), refusal::NoMoreToday);
        world.advanceTo(world.now() + World::Day);
    }
}

TEST_F(SocialTest, AFullBoxOfTheLongestLettersFitsOneReply) {
    Player& player = enter("veteran");
    friends::CSendMsg letter;
    letter.roleId = player.role.roleId;
    letter.text.assign(LongestPlayerText, L'@');
    for (int count = 0; count < 200; ++count) request(letter);
    request(msg::CRequestSysMsg());
    const auto letters = received<msg::SReplySysMsg>().at(0).messages;
    EXPECT_EQ(letters.size(), 60u);
    EXPECT_EQ(StringCover::OctectToWString(letters.back().parameters.at(1)).find(L'@'),
              std::wstring::npos);
}

TEST_F(SocialTest, AnInviteCodeIsAnotherPlayersAndPaysOnce) {
    Player& player = enter("veteran");
    const int gold = player.role.yuanbao;
    CInviteName code;
    for (const int64_t id : {player.role.roleId, int64_t{7}, int64_t{100'001}, int64_t{100'002}}) {
        code.inviterId = id;
        request(code);
        EXPECT_EQ(received<SInviteName>().size(), id == 100'001 ? 1u : 0u);
    }
    EXPECT_EQ(player.role.yuanbao, gold + 50);
}

TEST_F(SocialTest, OnlyGameMastersAreObeyed) {
    gm::CSendCommand command;
    command.command = L"//gold 5";
    for (const auto& [account, gain] : {std::pair("veteran", 0), std::pair("master", 5)}) {
        Player& player = enter(account);
        const int gold = player.role.yuanbao;
        request(command);
        EXPECT_EQ(player.role.yuanbao, gold + gain);
    }
}

}  // namespace
}  // namespace server
