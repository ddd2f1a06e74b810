// The chat: one channel for the whole world. Whoever opens it gets its last lines.
#include <algorithm>
#include <deque>

#include "demo/server/Mail.h"
#include "demo/server/World.h"
#include "protocols/Msg.h"

namespace server {
namespace {

// Besides capping the history, this bounds what enterChat can send in one reply.
constexpr size_t LinesKept = 50;

const msg::ChatMsg FirstLines[] = {
    {L"Hedda", L"How do I win the Bramble road?"},
    {L"Knut", L"Put your strongest hero in front."},
    {L"Linnet", L"大家好！一起去打天梯吧。"},
    {L"Hedda", L"That did it. Thank you!"},
};

struct Channel {
    std::deque<msg::ChatMsg> lines{std::begin(FirstLines), std::end(FirstLines)};
    // A player who goes offline stays in this set. Player::send does nothing without a client, and
    // the next entry into the world removes the player.
    std::set<Player*> listeners;
};

Channel& channelOf(Player& player) {
    return player.world.state<Channel>();
}

// `extra` is the number of past lines that the client wants.
void enterChat(Player& player, const msg::CEnterChat& request) {
    Channel& channel = channelOf(player);
    channel.listeners.insert(&player);
    // The clamp keeps the iterator below inside the deque: with 50 lines kept, a request for 80
    // gets 50, and a negative number gets an empty reply.
    const int count = std::clamp<int>(request.extra, 0, static_cast<int>(channel.lines.size()));
    msg::SSendChatMsg reply;
    reply.messages.assign(channel.lines.end() - count, channel.lines.end());
    player.send(reply);
}

void stopListening(Player& player) {
    channelOf(player).listeners.erase(&player);
}

void leaveChat(Player& player, const msg::CLeaveChat&) {
    stopListening(player);
}

void speak(Player& player, const msg::CSendChatMsg& request) {
    require(!request.text.empty() && request.text.size() <= LongestPlayerText);
    Channel& channel = channelOf(player);
    channel.lines.push_back({player.role.roleName, request.text});
    // speak adds one line at a time, so dropping one is enough to hold the limit.
    if (channel.lines.size() > LinesKept) channel.lines.pop_front();

    msg::SSendChatMsg news;
    news.messages = {channel.lines.back()};
    // The speaker gets the line back only by being a listener too.
    for (const Player* listener : channel.listeners) listener->send(news);
}

}  // namespace

void addChatRules(Rules& rules) {
    rules.on(enterChat);
    rules.on(leaveChat);
    rules.on(speak);
    // Entering the world starts with the chat closed, even if the player was listening before.
    rules.entered.push_back(stopListening);
}

}  // namespace server
