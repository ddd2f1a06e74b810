/*
 * Turns the requests of one connection into calls of the game's rules. Listing, creating and
 * entering a role are handled here and work without a player, while other requests need one and go
 * to the rule registered for their type. A rule refuses by throwing, and receive() turns that into
 * a message for the client. Client and Player point at each other while the role is online, and
 * enter() and leave() keep the two pointers in step.
 */
#include "demo/server/Client.h"

#include "demo/server/Accounts.h"
#include "demo/server/Goods.h"
#include "demo/server/LuckyWheel.h"
#include "platform/Log.h"
#include "protocols/Attr.h"
#include "protocols/Msg.h"
#include "protocols/Role.h"

namespace server {
namespace {

RoleInfo infoOf(const Player& player) {
    return {player.role.roleId, player.role.roleName, player.role.level};
}

}  // namespace

void Player::send(const aio::Protocol& message) const {
    if (client_) client_->send(message);
}

Client::Client(World& world, std::string account, Send send, std::function<void()> disconnect)
    : world_(world),
      account_(std::move(account)),
      send_(std::move(send)),
      disconnect_(std::move(disconnect)) {}

// Nothing is rolled back when a rule throws, so a rule has to make its checks before it changes
// anything.
void Client::receive(const aio::Protocol& request) {
    try {
        answer(request);
    } catch (const Refusal& refused) {
        if (refused.message == refusal::NoGold)
            send(attr::SYuanbaoNotEnough());
        else
            send(notice(refused.message, refused.parameters));
    }
}

void Client::answer(const aio::Protocol& request) {
    switch (request.getType()) {
        case CRoleList::TYPE:
            return sendRoles();
        case CCreateRole::TYPE:
            return create(static_cast<const CCreateRole&>(request));
        case CEnterWorld::TYPE:
            return enter(static_cast<const CEnterWorld&>(request));
    }
    require(player_);
    const Rules::Answer* const rule = world_.rules.answerTo(request.getType());
    if (!rule) {
        return platform::log(platform::LogPriority::Error, "server", "request %u has no rule",
                             request.getType() & 0xFFFF);
    }
    (*rule)(*player_, request);
    // Set before the answered rules run, because they read it. A request that was refused or has
    // no rule doesn't get this far.
    player_->lastRequest = request.getType();
    run(world_.rules.answered, *player_);
}

// All guests share one account. A new guest is offered only the roles that nobody is playing. If
// there is none, the guest creates a new role.
void Client::sendRoles() const {
    SRoleList list;
    for (const Player* player : rolesOf(world_, account_))
        if (account_ != GuestAccount || !player->isOnline()) list.roles.push_back(infoOf(*player));
    send(list);
}

void Client::create(const CCreateRole& request) const {
    SCreateRole reply;
    if (const Player* player = createRole(world_, account_, request.name, request.heroId)) {
        reply.role = infoOf(*player);
        reply.result = 1;
    }
    send(reply);
}

void Client::enter(const CEnterWorld& request) {
    Player* const player = world_.find(request.roleId);
    // Checked before leave(), so a refused request keeps the client in its present role.
    require(player && player->kind != Player::Rival && player->account == account_);
    // This also clears the link when the client enters the role it already plays, so it doesn't
    // disconnect itself below.
    leave();
    if (Client* const older = player->client_) {
        // The older client must drop its player here. Otherwise its destructor would later call
        // leave() and cut the new client off from the role.
        older->leave();
        older->disconnect_();
    }
    player_ = player;
    // The link has to stand before sendRole, since Player::send drops messages while client_ is
    // null.
    player->client_ = this;
    sendRole(*player);
    offerNewWheels(*player);
}

void Client::leave() {
    if (player_) player_->client_ = nullptr;
    player_ = nullptr;
}

void sendRole(Player& player) {
    // Both times are refreshed in the role itself, because the reply carries a copy of it.
    player.role.serverTime = player.world.now();
    player.role.topBarTime = player.world.untilNext(recoveryInterval());
    SEnterWorld reply;
    reply.role = player.role;
    player.send(reply);
    run(player.world.rules.entered, player);
}

}  // namespace server
