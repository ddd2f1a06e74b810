// The mail box, in which private messages arrive too. The client keeps the letters that it gets, so
// each letter is sent only once until the role enters the world again. A request to delete a letter
// gives its index; 0 is the oldest.
#include "demo/server/Mail.h"

#include <algorithm>

#include "demo/server/World.h"
#include "protocols/Friends.h"
#include "protocols/Msg.h"

namespace server {
namespace {

constexpr size_t BoxSize = 60;
constexpr int64_t RivalsDelay = 3 * World::Second;

enum Texts { Welcome = 611, FromPlayer = 861, LetterSent, BoxIsFull, RivalsAnswer };

struct Mailbox {
    std::vector<msg::SysMsg> letters;  // oldest first
    size_t delivered = 0;
};

void deliver(Player& player, const msg::CRequestSysMsg&) {
    Mailbox& box = player.state<Mailbox>();
    msg::SReplySysMsg reply;
    reply.messages.assign(box.letters.begin() + box.delivered, box.letters.end());
    box.delivered = box.letters.size();
    player.send(reply);
}

void deleteLetter(Player& player, const msg::CDeleteSysMsg& request) {
    Mailbox& box = player.state<Mailbox>();
    require(request.index >= 0 && static_cast<size_t>(request.index) < box.delivered);
    box.letters.erase(box.letters.begin() + request.index);
    --box.delivered;
}

// Letters that the client has not got yet stay in the box.
void clearBox(Player& player, const msg::CClearSysMsg&) {
    Mailbox& box = player.state<Mailbox>();
    box.letters.erase(box.letters.begin(), box.letters.begin() + box.delivered);
    box.delivered = 0;
    player.send(msg::SClearSysMsgResult());
}

// A reconnected client still has its letters, a restarted one has none. So the server clears the
// client's list, and sends all letters again at the next request.
void openBox(Player& player) {
    Mailbox& box = player.state<Mailbox>();
    if (box.delivered > 0) player.send(msg::SClearSysMsgResult());
    if (box.letters.size() > box.delivered) player.send(msg::SNotifyNewSysMsg());
    box.delivered = 0;
}

void writeTo(Player& player, const friends::CSendMsg& request) {
    Player* const other = player.world.find(request.roleId);
    if (!other) refuse(refusal::NoSuchPlayer);
    require(!request.text.empty() && request.text.size() <= LongestPlayerText);
    require(sendMail(*other, FromPlayer, {player.role.roleName, request.text},
                     msg::MailActions::Reply, player.role.roleId),
            BoxIsFull);
    player.send(notice(LetterSent));
    if (other->kind != Player::Rival) return;
    player.world.after(RivalsDelay, [&player, other] {
        sendMail(player, RivalsAnswer, {other->role.roleName}, msg::MailActions::Reply,
                 other->role.roleId);
    });
}

}  // namespace

bool sendMail(Player& to, int message, Parameters parameters, int8_t action, int64_t senderId) {
    if (to.kind == Player::Rival) return true;
    Mailbox& box = to.state<Mailbox>();
    if (box.letters.size() >= BoxSize) return false;
    // An ordinary @ would end the title or the text in the client.
    for (std::wstring& words : parameters) std::replace(words.begin(), words.end(), L'@', L'＠');

    msg::SysMsg& letter = box.letters.emplace_back();
    letter.messageId = message;
    letter.parameters = encoded(parameters);
    letter.senderId = senderId;
    letter.action = action;
    letter.time = to.world.now();
    to.send(msg::SNotifyNewSysMsg());
    return true;
}

void addMailRules(Rules& rules) {
    rules.on(deliver);
    rules.on(deleteLetter);
    rules.on(clearBox);
    rules.on(writeTo);
    rules.created.push_back([](Player& player) { sendMail(player, Welcome); });
    rules.entered.push_back(openBox);
}

}  // namespace server
