/*
 * Answers the requests of one player. reply() finds a handler by the request's type, in rows that
 * on() builds; the rows of InWorld count only after enterWorld() has set player.role. A request
 * without a row goes to replyEmpty(), which sends a blank message of the awaited kind.
 */
#include "demo/server/Replies.h"

#include <algorithm>
#include <ctime>
#include <functional>

#include "protocols/Item.h"

using namespace dravel::gsp;

namespace {

using Reply = std::function<void(Player&, const aio::Protocol&)>;

// Key and cast come from the same Request, so the unchecked static_cast holds as long as rows are
// chosen by getType().
template <class Request>
std::pair<const uint32_t, Reply> on(void (*reply)(Player&, const Request&)) {
    return {Request::TYPE, [reply](Player& player, const aio::Protocol& request) {
                reply(player, static_cast<const Request&>(request));
            }};
}

// --- Into the world

void sendRoles(Player& player, const CRoleList&) {
    SRoleList list;
    for (const Role& role : player.roles.of(player.account)) list.roles.push_back(role.info());
    player.send(list);
}

void createRole(Player& player, const CCreateRole& request) {
    SCreateRole answer;
    if (const Role* role = player.roles.create(player.account, request.name, request.heroId)) {
        answer.role = role->info();
        answer.result = 1;
    }
    player.send(answer);
}

void enterWorld(Player& player, const CEnterWorld& request) {
    std::list<Role>& roles = player.roles.of(player.account);
    const auto role = std::find_if(roles.begin(), roles.end(), [&](const Role& role) {
        return role.detail.roleId == request.roleId;
    });
    if (role == roles.end()) return;
    // The pointer survives the creation of further roles, because a std::list does not move its
    // elements.
    player.role = &*role;
    role->detail.serverTime = int64_t(std::time(nullptr)) * 1000;
    SEnterWorld world;
    world.role = role->detail;
    player.send(world);
    stage::SSendStages stages;
    stages.stages = role->stages;
    player.send(stages);
}

// --- In the world

void changeName(Player& player, const CChangeName& request) {
    SChangeName answer;
    // A role's own present name counts as taken too. The answer carries the name that is in force
    // afterwards, changed or not.
    answer.result = player.roles.isFree(request.name);
    if (answer.result) player.role->detail.roleName = request.name;
    answer.name = player.role->detail.roleName;
    player.send(answer);
}

void sendTime(Player& player, const CGameTime&) {
    SGameTime time;
    time.time = int64_t(std::time(nullptr)) * 1000;
    player.send(time);
}

void sendBag(Player& player, const item::CGetBagInfo& request) {
    item::SGetBagInfo bag;
    bag.bag = request.bag;
    bag.content = player.role->detail.bags[request.bag];
    player.send(bag);
}

void enterStage(Player& player, const stage::CEnterStage& request) {
    stage::SEnterStage answer;
    answer.stageId = request.stageId;
    for (const stage::StageInfo& stage : player.role->stages)
        if (stage.stageId == request.stageId) answer.battles = stage.battles;
    player.send(answer);
}

// A row for each request. Those that have none get an empty reply of the kind that they wait for.
const std::map<uint32_t, Reply> Outside = {
    on(sendRoles),
    on(createRole),
    on(enterWorld),
};
// Handlers that use player.role without a null check belong here, not in Outside.
const std::map<uint32_t, Reply> InWorld = {
    on(changeName),
    on(sendTime),
    on(sendBag),
    on(enterStage),
};

// An awaited number is an offset from firstType: 0x21 makes a message of type 0xC0021. If the
// number is not positive or Create() returns null, nothing is sent.
void replyEmpty(Player& player, const aio::Protocol& request) {
    constexpr uint32_t firstType = 0xC0000;
    const int awaited = request.WaitingProtocol();
    if (awaited == AnyReply) return sendTime(player, {});
    const std::unique_ptr<aio::Protocol> answer(
        awaited > 0 ? aio::Protocol::Create(firstType + awaited) : nullptr);
    if (answer) player.send(*answer);
}

}  // namespace

void reply(Player& player, const aio::Protocol& request) {
    // Outside comes first and stays open to a player in the world, who can thus list roles or
    // enter with another one. Without a role it is searched twice, which changes nothing.
    for (const auto* table : {&Outside, player.role ? &InWorld : &Outside}) {
        const auto row = table->find(request.getType());
        if (row != table->end()) return row->second(player, request);
    }
    replyEmpty(player, request);
}
