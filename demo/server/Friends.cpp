// Friends, invitations to become friends, gifts of stamina, a look at another player's troop, and
// the invite code. Rivals (played by the server) accept an invitation if both have room for a
// friend, and send their friends stamina each day.
#include <algorithm>

#include "demo/server/BloodBattle.h"
#include "demo/server/Friendships.h"
#include "demo/server/Goods.h"
#include "demo/server/Invitation.h"
#include "demo/server/Ladder.h"
#include "demo/server/Mail.h"
#include "demo/server/Stats.h"
#include "protocols/Friends.h"
#include "protocols/Msg.h"
#include "protocols/Role.h"

namespace server {
namespace {

// Requests from clients and two hooks work on two kinds of state in each player: the friends in
// Friendships, and the invitations and gifts in Contacts. Friendship is mutual, so befriend() and
// endFriendship() change both players in one loop. An invitation is kept by the player who
// receives it and leads to accept(), through agree() or through the timer that invite() starts for
// a rival. A gift waits with the taker until it is taken, while givenToday on the giver's side
// limits gifts to one for each friend and day.
constexpr int GiftOfStamina = 2;
constexpr int InviteCodeGold = 50;
constexpr int64_t RivalsDelay = 3 * World::Second;
constexpr size_t FirstInvitations[] = {2, 11, 44};  // the senders' places in World::rivals()
constexpr size_t MastersFriends = 25;

enum Texts {
    // Names without a number count up from the one before, so AlreadyFriends is 866 and
    // InviteCodeTaken is 872. A name added in the middle shifts those that follow it, up to
    // NoFriends.
    InvitationSent = 865,
    AlreadyFriends,
    NoRoomForFriends,
    NewFriend,
    StaminaSent,
    StaminaTaken,
    NoGift,
    InviteCodeTaken,
    NoFriends = 876,
};

// The ids of other roles.
struct Contacts {
    std::vector<int64_t> invitations;  // oldest first
    std::set<int64_t> gifts;           // friends whose gift waits to be taken
    // The ids of those who got stamina from this player since beginDay() last cleared the set.
    std::set<int64_t> givenToday;
};

std::set<int64_t>& friendsOf(Player& player) {
    return player.state<Friendships>().friends;
}

// The limit grows by one friend every five levels, in whole steps: at level 37 it is 20 + 7 = 27,
// so a player with 26 friends still has room and one with 27 has none.
bool hasRoom(Player& player) {
    constexpr size_t AtFirst = 20, LevelsPerFriend = 5;
    return friendsOf(player).size() < AtFirst + player.role.level / LevelsPerFriend;
}

// An unknown id refuses the whole request, so callers need no check for null.
Player& playerOf(World& world, int64_t roleId) {
    Player* const player = world.find(roleId);
    if (!player) refuse(refusal::NoSuchPlayer);
    return *player;
}

// The message goes to `player` and carries the id of `other`, so the order of the arguments
// matters.
template <class Message> void tellAbout(const Player& player, const Player& other) {
    Message message;
    message.roleId = other.role.roleId;
    player.send(message);
}

// --- The lists

void sendFriends(Player& player) {
    friends::SFriendList list;
    for (const int64_t id : friendsOf(player)) {
        Player& other = playerOf(player.world, id);
        friends::FriendInfo& info = list.friends.emplace_back();
        info.roleId = id;
        info.name = other.role.roleName;
        info.level = other.role.level;
        info.ladder = ladderRankOf(other);
        info.bloodBattle = bestBloodBattleOf(other);
        info.hasGift = player.state<Contacts>().gifts.count(id) > 0;
    }
    player.send(list);
}

void sendInvitations(Player& player) {
    friends::SImBy list;
    for (const int64_t id : player.state<Contacts>().invitations)
        list.invitations.push_back({id, playerOf(player.world, id).role.roleName});
    player.send(list);
}

void listFriends(Player& player, const friends::CFriendList&) {
    sendFriends(player);
    // Opening the list clears the mark that new gifts and invitations set.
    setNews(player, NewsIds::Friends, false);
}

void listInvitations(Player& player, const friends::CImBy&) {
    sendInvitations(player);
}

// --- Stamina

bool giveStamina(Player& giver, Player& taker) {
    // The insertion is both the check and the record: it fails if the taker is already in the set,
    // and then nothing else changes. Whether the two are friends is left to the caller.
    if (!giver.state<Contacts>().givenToday.insert(taker.role.roleId).second) return false;
    // The gifts are a set, so if a gift from an earlier day still waits, a new one from the same
    // friend adds nothing to it.
    taker.state<Contacts>().gifts.insert(giver.role.roleId);
    setNews(taker, NewsIds::Friends);
    return true;
}

int giveStaminaToAll(Player& giver) {
    int count = 0;
    for (const int64_t id : friendsOf(giver))
        count += giveStamina(giver, playerOf(giver.world, id));
    return count;
}

void giveToOne(Player& player, const friends::CToTi& request) {
    Player& other = playerOf(player.world, request.roleId);
    require(areFriends(player, other.role.roleId));
    require(giveStamina(player, other), refusal::NoMoreToday);
    player.send(notice(StaminaSent));
}

void giveToAll(Player& player, const friends::CToAllTi&) {
    require(!friendsOf(player).empty(), NoFriends);
    // Friends who already had their gift today count as 0, so this refuses when nobody got
    // anything new.
    require(giveStaminaToAll(player) > 0, refusal::NoMoreToday);
    player.send(notice(StaminaSent));
}

// The callers remove the gifts from the set first and pass how many there were, so no gift pays
// twice. Seven gifts give 14 stamina.
void takeGifts(Player& player, size_t count) {
    require(count > 0, NoGift);
    const int stamina = GiftOfStamina * static_cast<int>(count);
    give(player, Currency::Stamina, stamina);
    player.send(notice(StaminaTaken, {std::to_wstring(stamina)}));
}

void takeFromOne(Player& player, const friends::CGainTi& request) {
    // For a set, erase() returns 0 or 1, so a role without a waiting gift leads to the refusal in
    // takeGifts().
    takeGifts(player, player.state<Contacts>().gifts.erase(request.roleId));
    player.send(friends::SGainTi());
}

void takeFromAll(Player& player, const friends::CGainAllTi&) {
    takeGifts(player, std::exchange(player.state<Contacts>().gifts, {}).size());
    sendFriends(player);
}

void beginDay(Player& player) {
    // This must come before the rival gives, or giveStamina() would turn down the friends who had
    // a gift the day before.
    player.state<Contacts>().givenToday.clear();
    if (player.kind == Player::Rival) giveStaminaToAll(player);
}

// --- Making and ending friendships

bool dropInvitation(Player& player, const Player& inviter) {
    std::vector<int64_t>& ids = player.state<Contacts>().invitations;
    const auto found = std::find(ids.begin(), ids.end(), inviter.role.roleId);
    if (found == ids.end()) return false;
    ids.erase(found);
    return true;
}

void addInvitation(Player& player, const Player& inviter) {
    // Dropping the old entry keeps one invitation per inviter and moves a repeated one to the end
    // of the list.
    dropInvitation(player, inviter);
    player.state<Contacts>().invitations.push_back(inviter.role.roleId);
    setNews(player, NewsIds::Friends);
}

// Either side may still hold an invitation from the other; each one found is dropped and reported
// to its holder. Room for another friend is not checked here.
void befriend(Player& one, Player& other) {
    for (const auto& [a, b] : {std::pair(&one, &other), std::pair(&other, &one)}) {
        friendsOf(*a).insert(b->role.roleId);
        if (dropInvitation(*a, *b)) tellAbout<friends::SAgree>(*a, *b);
        if (a->kind == Player::Rival) giveStamina(*a, *b);
    }
}

void accept(Player& player, Player& inviter) {
    befriend(player, inviter);
    sendMail(inviter, NewFriend, {player.role.roleName}, msg::MailActions::Reply,
             player.role.roleId);
    sendFriends(inviter);
    sendFriends(player);
}

void invite(Player& player, const friends::CSendFriendReq& request) {
    Player& other = playerOf(player.world, request.roleId);
    require(&other != &player);
    require(!areFriends(player, other.role.roleId), AlreadyFriends);
    require(hasRoom(player), NoRoomForFriends);
    addInvitation(other, player);
    sendInvitations(other);
    player.send(friends::SSendFriendReq());
    player.send(notice(InvitationSent));
    if (other.kind != Player::Rival) return;
    // Things can change during the delay, so the conditions are checked again. The invitation is
    // dropped first, and so disappears even if one side has no room. If the player invited twice,
    // the second timer finds no invitation. The lambda holds references, so both players must stay
    // at their addresses until it runs.
    player.world.after(RivalsDelay, [&player, &other] {
        if (dropInvitation(other, player) && hasRoom(player) && hasRoom(other))
            accept(other, player);
    });
}

void agree(Player& player, const friends::CAgree& request) {
    Player& inviter = playerOf(player.world, request.roleId);
    // Checked before the invitation is dropped, so that it stays in the list after a refusal for
    // lack of room.
    require(hasRoom(player) && hasRoom(inviter), NoRoomForFriends);
    require(dropInvitation(player, inviter));
    // The invitation is already gone when befriend() looks for it, so the player must be told
    // here.
    tellAbout<friends::SAgree>(player, inviter);
    accept(player, inviter);
}

void decline(Player& player, const friends::CRefuse& request) {
    const Player& inviter = playerOf(player.world, request.roleId);
    require(dropInvitation(player, inviter));
    // The message goes to the player who declined; the inviter gets none.
    tellAbout<friends::SRefuse>(player, inviter);
}

void endFriendship(Player& player, const friends::CDelFriend& request) {
    Player& other = playerOf(player.world, request.roleId);
    require(areFriends(player, other.role.roleId));
    for (const auto& [a, b] : {std::pair(&player, &other), std::pair(&other, &player)}) {
        friendsOf(*a).erase(b->role.roleId);
        // A gift that still waits is lost with the friendship. The entry in givenToday stays, so
        // ending and renewing a friendship on one day brings no second gift.
        a->state<Contacts>().gifts.erase(b->role.roleId);
        tellAbout<friends::SDelFriend>(*a, *b);
    }
}

void meetRivals(Player& player) {
    if (player.kind != Player::Veteran && player.kind != Player::Master) return;
    const std::vector<Player*> rivals = player.world.rivals();
    // Places past the end are skipped: with 40 rivals, those at 2 and 11 send invitations.
    for (const size_t place : FirstInvitations)
        if (place < rivals.size()) addInvitation(player, *rivals[place]);
    if (player.kind != Player::Master) return;
    const size_t friends = std::min(rivals.size(), MastersFriends);
    // Counts from the end of the list. With 50 rivals these are places 49 down to 25, and since 44
    // is among them, befriend() removes the invitation made above.
    for (size_t i = 0; i < friends; ++i) befriend(player, *rivals[rivals.size() - 1 - i]);
}

// --- Other players

WatchTroopInfo describe(Player& owner, const Troop& place) {
    const Hero& hero = ownHero(owner, place.heroKey);
    WatchTroopInfo info;
    info.heroId = hero.heroId;
    info.grade = hero.evolution;
    const std::pair<int16_t&, int8_t&> vices[] = {{info.viceHeroId1, info.viceHeroColor1},
                                                  {info.viceHeroId2, info.viceHeroColor2}};
    auto key = place.viceHeroKeys.begin();
    for (const auto& [id, color] : vices) {
        // The key advances even when no hero is found for it, so a missing first vice hero leaves
        // its slot at the default and the second keeps its own slot.
        const Hero* const vice =
            key == place.viceHeroKeys.end() ? nullptr : findHero(owner, *key++);
        if (!vice) continue;
        id = vice->heroId;
        color = static_cast<int8_t>(colorOf(*vice));
    }
    return info;
}

void watch(Player& player, const CWatchRole& request) {
    Player& other = playerOf(player.world, request.roleId);
    SWatchRole reply;
    reply.roleId = other.role.roleId;
    reply.name = other.role.roleName;
    reply.level = other.role.level;
    reply.vipLevel = other.role.vipLevel;
    for (const Troop& place : other.role.troops) reply.troops.push_back(describe(other, place));
    reply.isFriend = areFriends(player, other.role.roleId);
    reply.camp = other.role.camp;
    player.send(reply);
}

void enterInviteCode(Player& player, const CInviteName& request) {
    int64_t& inviterId = player.state<Invitation>().inviterId;
    // Refuses both an id that belongs to nobody and the player's own.
    require(&playerOf(player.world, request.inviterId) != &player);
    require(inviterId == 0, refusal::AlreadyTaken);
    // From now on the check for 0 above fails, so the gold is given once.
    inviterId = request.inviterId;
    give(player, Currency::Gold, InviteCodeGold);
    player.send(SInviteName());
    player.send(notice(InviteCodeTaken, {std::to_wstring(InviteCodeGold)}));
}

}  // namespace

void addFriendsRules(Rules& rules) {
    rules.on(listFriends);
    rules.on(listInvitations);
    rules.on(giveToOne);
    rules.on(giveToAll);
    rules.on(takeFromOne);
    rules.on(takeFromAll);
    rules.on(invite);
    rules.on(agree);
    rules.on(decline);
    rules.on(endFriendship);
    rules.on(watch);
    rules.on(enterInviteCode);
    rules.created.push_back(meetRivals);
    rules.newDay.push_back(beginDay);
}

}  // namespace server
