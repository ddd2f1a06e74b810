// Tests the server's rules for friends, fragments that players snatch from each other, letters,
// invite codes and the commands of game masters.
#include <gmock/gmock.h>

#include "demo/server/Fight.h"
#include "demo/server/Friendships.h"
#include "demo/server/Ladder.h"
#include "demo/server/Mail.h"
#include "protocols/Chips.h"
#include "protocols/Friends.h"
#include "protocols/Msg.h"
#include "protocols/Play.h"
#include "protocols/Role.h"
#include "tests/demo/ServerTest.h"

namespace server {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::Not;

class SocialTest : public ServerTest {
protected:
    // Serves the requests that need nothing but the id of another role, and returns the message
    // that answers them.
    template <class Request> int requestAbout(const Player& other) {
        Request message;
        message.roleId = other.role.roleId;
        return request(message);
    }

    // A second client that stays online beside the first; empty until enter() fills it. What the
    // server sends to either ends up in the same list of messages.
    std::optional<Client> other;
};

TEST_F(SocialTest, OnlyAnInvitationMakesFriendsAndEitherCanEndIt) {
    Player& wat = enter("novice");
    Player& tam = enter("veteran");
    // Without an invitation there is nothing to agree to and no friend to send stamina to. The
    // third refusal is for inviting oneself.
    EXPECT_EQ(requestAbout<friends::CAgree>(wat), refusal::Impossible);
    EXPECT_EQ(requestAbout<friends::CToTi>(wat), refusal::Impossible);
    EXPECT_EQ(requestAbout<friends::CSendFriendReq>(tam), refusal::Impossible);
    requestAbout<friends::CSendFriendReq>(wat);

    // The novice must be the client again to agree; the references taken above are still used
    // after this login.
    enter("novice");
    EXPECT_EQ(requestAbout<friends::CAgree>(tam), 0);
    EXPECT_EQ(tam.state<Friendships>().friends, std::set{wat.role.roleId});
    EXPECT_EQ(wat.state<Friendships>().friends, std::set{tam.role.roleId});
    // One side ends it, and the other side's list is checked.
    requestAbout<friends::CDelFriend>(tam);
    EXPECT_TRUE(tam.state<Friendships>().friends.empty());
}

TEST_F(SocialTest, FriendsHearAtOnceWhatTheOtherDoes) {
    // The last one follows on as 870.
    enum { InvitationSent = 865, StaminaSent = 869, StaminaTaken };
    enter("bob");
    Player& ann = enter("ann");
    Player& bob = enter("bob", other);
    const auto idOf = [](const Player& player) { return std::to_string(player.role.roleId); };
    // Builds the expected row from the role itself, so level and ladder rank need no fixed numbers
    // here.
    const auto rowOf = [&](Player& player, bool hasGift) {
        friends::FriendInfo row;
        row.roleId = player.role.roleId;
        row.name = player.role.roleName;
        row.level = player.role.level;
        row.ladder = ladderRankOf(player);
        row.hasGift = hasGift;
        return "{(" + textOf(row) + ")}";
    };

    // Success is answered with a message of its own here, not with 0.
    EXPECT_EQ(requestAbout<friends::CSendFriendReq>(bob), InvitationSent);
    EXPECT_THAT(told<friends::SImBy>(), ElementsAre("{(" + idOf(ann) + " ann)}"));
    EXPECT_THAT(received<SNotifyNew>().at(0).ids, Contains(int{NewsIds::Friends}));
    // The second client receives directly rather than through request(), so the list is emptied by
    // hand before it does.
    messages.clear();
    friends::CAgree agreement;
    agreement.roleId = ann.role.roleId;
    other->receive(agreement);
    EXPECT_THAT(told<friends::SAgree>(), ElementsAre(idOf(ann)));
    // Both are online and each gets a new list: first ann's with bob in it, then bob's with ann.
    EXPECT_THAT(told<friends::SFriendList>(), ElementsAre(rowOf(bob, false), rowOf(ann, false)));

    EXPECT_EQ(request(friends::CToAllTi()), StaminaSent);
    EXPECT_EQ(request(friends::CToAllTi()), refusal::NoMoreToday);
    messages.clear();
    other->receive(friends::CFriendList());
    EXPECT_THAT(told<friends::SFriendList>(), ElementsAre(rowOf(ann, true)));
    // Once bob has looked at his list, the mark for friends is gone, though the gift still waits.
    EXPECT_THAT(received<SNotifyNew>().at(0).ids, Not(Contains(int{NewsIds::Friends})));
    messages.clear();
    const int stamina = bob.role.tili;
    other->receive(friends::CGainAllTi());
    EXPECT_EQ(bob.role.tili, stamina + 2);
    EXPECT_EQ(received<msg::SSendMsgNotify>().at(0).messageId, int{StaminaTaken});
    EXPECT_THAT(told<friends::SFriendList>(), ElementsAre(rowOf(ann, false)));

    requestAbout<CWatchRole>(bob);
    EXPECT_EQ(received<SWatchRole>().at(0).isFriend, 1);
    requestAbout<CWatchRole>(*world.rivals().front());
    EXPECT_EQ(received<SWatchRole>().at(0).isFriend, 0);
}

TEST_F(SocialTest, ThoseWhoHoldAPieceAreDescribedByTheirCaptains) {
    constexpr int Piece = 4157;
    Player& player = enter("veteran");
    // Gives the captains a grade that differs from the 0 of a hired sword.
    for (Player* rival : world.rivals()) rival->role.heroes.front().evolution = 2;
    chips::msg::CGetChipsRoleInfo search;
    search.itemId = Piece;
    search.itemKey = giveItem(player, Piece).itemKey;
    EXPECT_EQ(request(search), 0);
    const auto holders = received<chips::msg::SGetChipsRoleInfo>().at(0).roles;
    ASSERT_EQ(holders.size(), 4u);
    // Must be a reference, since the first holder is recognised by its address below.
    for (const chips::ChipsRoleInfo& holder : holders) {
        Player* const role = world.find(holder.roleId);
        // Exactly the first of the four has no role behind it; the other three are players.
        ASSERT_EQ(!role, &holder == &holders.front()) << "a hired sword";
        // A hired sword has no name and shows the level of the player who searches, while his
        // colour is that of a fighter of level 30.
        const Fighter leader = role ? captainOf(*role) : npcFighter(holder.heroId, 30);
        chips::ChipsRoleInfo expected;
        expected.kind = role ? chips::HolderKinds::Role : chips::HolderKinds::Computer;
        expected.roleId = holder.roleId;
        expected.name = role ? role->role.roleName : L"";
        expected.level = role ? role->role.level : player.role.level;
        expected.heroId = leader.id;
        expected.grade = role ? 2 : 0;
        expected.color = static_cast<int8_t>(leader.color);
        EXPECT_EQ(textOf(holder), textOf(expected));
    }
}

TEST_F(SocialTest, TheFurtherACampTheFewerPiecesMakeAWholeOne) {
    Player& player = enter("veteran");
    // For 4157 the test clears the bag, gives 7 and is refused, then gives 2 more: 9 - 8 leaves 1.
    // The whole item has the id of the piece less 50, here 4107.
    for (const auto& [piece, need] : {std::pair(4157, 8), {4357, 7}, {4557, 6}, {4657, 5}}) {
        if (const int owned = countItems(player, piece)) takeItems(player, piece, owned);
        giveItem(player, piece, need - 1);
        chips::msg::CChipsCompose composition;
        composition.itemId = piece;
        EXPECT_EQ(request(composition), refusal::TooFew) << piece;
        giveItem(player, piece, 2);
        EXPECT_EQ(request(composition), 0) << piece;
        EXPECT_EQ(countItems(player, piece), 1);
        EXPECT_EQ(received<item::SShowAddItem>().at(0).items.at(0).itemId, piece - 50);
    }
}

TEST_F(SocialTest, ATruceLastsEightHoursAndASecondOneLengthensIt) {
    constexpr int TruceBanner = 3006;
    Player& player = enter("veteran");
    for (const int hours : {8, 16}) {
        // The banner's rule is called directly, without a request, so old messages must be cleared
        // by hand.
        messages.clear();
        world.rules.uses.at(TruceBanner)(player);
        // The clock stands still, so 16 hours show that the second banner counts from the end of
        // the first and not from now.
        EXPECT_EQ(received<chips::msg::SGetChipsInfo>().at(0).truceEnd,
                  world.now() + hours * World::Hour);
    }
}

TEST_F(SocialTest, ALetterIsSentOnceUntilTheNextLogin) {
    const Player& player = enter("ann");
    // Returns the ids of the letters in the reply, and checks on the way that each bears the
    // present time; this holds because the clock does not move in this test.
    const auto lettersOfNow = [&] {
        const std::vector<int> ids = newLetters();
        const auto reply = received<msg::SReplySysMsg>().at(0);
        for (const msg::SysMsg& letter : reply.messages) EXPECT_EQ(letter.time, world.now());
        return ids;
    };
    const auto write = [&] {
        friends::CSendMsg letter;
        letter.roleId = player.role.roleId;
        letter.text = L"Hello";
        request(letter);
    };
    constexpr int Welcome = 611, Written = 861;
    EXPECT_THAT(lettersOfNow(), ElementsAre(Welcome));
    write();
    EXPECT_THAT(lettersOfNow(), ElementsAre(Written));
    msg::CDeleteSysMsg deletion;
    // Two letters lie in the box at 0 and 1, so 2 is just past the end. Letters already sent to
    // the client still count.
    deletion.index = 2;
    EXPECT_EQ(request(deletion), refusal::Impossible);
    deletion.index = 0;
    EXPECT_EQ(request(deletion), 0);

    messages.clear();
    enter("ann");
    EXPECT_EQ(received<msg::SClearSysMsgResult>().size(), 1u) << "the client's own list";
    // After a login the box is sent afresh. The welcome was deleted above, so the written letter
    // is left alone.
    EXPECT_THAT(lettersOfNow(), ElementsAre(Written));
    request(msg::CClearSysMsg());
    EXPECT_EQ(received<msg::SClearSysMsgResult>().size(), 1u);
    // The box was just emptied, so this letter arrives by itself, and asking again brings nothing.
    write();
    EXPECT_THAT(lettersOfNow(), ElementsAre(Written));
    EXPECT_THAT(lettersOfNow(), ElementsAre());
}

TEST_F(SocialTest, APlayerHearsOfSnatchedPiecesAndLosesFiveADayAtMostAndNoneUnderATruce) {
    constexpr int Piece = 4157, AnotherSnatch = 3005, TruceBanner = 3006, SnatchedLetter = 614;
    Player& tam = enter("veteran");
    giveItem(tam, Piece, 20);
    // Counted after the gift, so that pieces the veteran already had are included.
    const int pieces = countItems(tam, Piece);
    chips::msg::CRefreshChipsRoleInfo search;
    search.itemId = Piece;
    search.itemKey = giveItem(enter("master"), Piece).itemKey;
    chips::msg::CChipsFight fight;
    fight.kind = 1;
    fight.roleId = tam.role.roleId;
    // The search comes before the fight, because it puts the veteran on the list of those who can
    // be fought.
    request(search);
    // Online, the veteran is told of the loss at once; the first message is his, with 1 loss.
    enter("veteran", other);
    EXPECT_EQ(request(fight), 0);
    EXPECT_EQ(countItems(tam, Piece), pieces - 1);
    EXPECT_EQ(received<chips::msg::SGetChipsInfo>().at(0).losses, 1);
    // Offline from here on, he learns of later snatches by letter.
    other.reset();
    tam.role.level = 1000;  // nobody beats him now
    request(fight);
    EXPECT_LT(received<fight::msg::SSendBattleScript>().at(0).result.outcome, 0);
    tam.role.level = 30;
    // One piece is gone already, so four of these six fights take a piece and the last two take
    // none.
    for (int more = 0; more < 6; ++more) request(fight);
    EXPECT_EQ(countItems(tam, Piece), pieces - 5);
    world.rules.uses.at(AnotherSnatch)(*client->player());
    // Five fights won and one lost make six; the item takes one off, which leaves 5.
    EXPECT_EQ(received<chips::msg::SGetChipsInfo>().at(0).fights, 5) << "the lost one too";
    world.advanceTo(world.now() + World::Day);
    EXPECT_EQ(received<chips::msg::SGetChipsInfo>().back().fights, 0);
    // Searching again on the new day keeps him on the list, so that the refusal at the end can
    // come from the truce.
    request(search);

    enter("veteran");
    request(chips::msg::CGetChipsInfo());
    // His losses start from 0 on the new day, as the fights of the other side did.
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
        // The second request of the day brings nothing: the total is 2 after the first day and 4
        // after the second.
        requestAbout<friends::CGainTi>(rival);
        EXPECT_EQ(player.role.tili, stamina + 2 * day);
        // The first gift of a day may be answered with any other message; what matters is that the
        // second is refused.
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
    // More letters than the box holds: 200 are sent and 60 are kept.
    for (int count = 0; count < 200; ++count) request(letter);
    request(msg::CRequestSysMsg());
    const auto letters = received<msg::SReplySysMsg>().at(0).messages;
    EXPECT_EQ(letters.size(), 60u);
    // The second parameter carries the text, in which no @ may be left.
    EXPECT_EQ(StringCover::OctectToWString(letters.back().parameters.at(1)).find(L'@'),
              std::wstring::npos);
}

TEST_F(SocialTest, AnInviteCodeIsAnotherPlayersAndPaysOnce) {
    Player& player = enter("veteran");
    const int gold = player.role.yuanbao;
    CInviteName code;
    // The player's own id and 7 are refused, 100,001 is accepted, and 100,002 comes too late
    // because one code has been used. The order matters, as a second accepted code would show in
    // the gold below.
    for (const int64_t id : {player.role.roleId, int64_t{7}, int64_t{100'001}, int64_t{100'002}}) {
        code.inviterId = id;
        request(code);
        EXPECT_EQ(received<SInviteName>().size(), id == 100'001 ? 1u : 0u);
    }
    EXPECT_EQ(player.role.yuanbao, gold + 50);
    request(CSettingView());
    // The first accepted inviter stays on record, and the later attempt does not replace him.
    EXPECT_EQ(received<SSettingView>().at(0).inviterId, 100'001);
}

TEST_F(SocialTest, OnlyGameMastersAreObeyed) {
    gm::CSendCommand command;
    command.command = L"//gold 5";
    // Both accounts send the same command, so the account alone makes the difference between 0 and
    // 5 gold.
    for (const auto& [account, gain] : {std::pair("veteran", 0), std::pair("master", 5)}) {
        Player& player = enter(account);
        const int gold = player.role.yuanbao;
        request(command);
        EXPECT_EQ(player.role.yuanbao, gold + gain);
    }
}

}  // namespace
}  // namespace server
