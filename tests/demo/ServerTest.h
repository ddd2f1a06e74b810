#pragma once
// The demo's server with its tables, and a client that records the messages it gets. There is no
// user interface.
#include <gtest/gtest.h>

#include <optional>

#include "config/XMLCONFIG.h"
#include "demo/server/Accounts.h"
#include "demo/server/Client.h"
#include "demo/server/Goods.h"
#include "pfs/CMountManager.h"
#include "protocols/Attr.h"
#include "protocols/Msg.h"
#include "protocols/Role.h"
#include "util/StringCover.h"

namespace server {

class ServerTest : public testing::Test {
protected:
    // Enters the world with the account's first role. A new account creates one first.
    Player& enter(const std::string& account) {
        if (rolesOf(world, account).empty()) createRole(world, account, s2ws(account), 9106);
        client.emplace(world, account, [this](const aio::Protocol& message) {
            EXPECT_GT(message.encode().size(), 0u) << "too large: " << message.getType();
            messages.emplace_back(message.Clone());
        });
        CEnterWorld request;
        request.roleId = rolesOf(world, account).front()->role.roleId;
        client->receive(request);
        return *client->player();
    }

    // The messages of this type since the last request, in order.
    template <class Message> std::vector<Message> received() const {
        std::vector<Message> found;
        for (const auto& message : messages)
            if (message->getType() == Message::TYPE)
                found.push_back(static_cast<const Message&>(*message));
        return found;
    }

    // Sends a request. Returns the number of the last message that the server shows to the player,
    // usually a refusal; 0 for none.
    int request(const aio::Protocol& message) {
        messages.clear();
        client->receive(message);
        if (!received<attr::SYuanbaoNotEnough>().empty()) return refusal::NoGold;
        const auto notices = received<msg::SSendMsgNotify>();
        return notices.empty() ? 0 : notices.back().messageId;
    }

    struct Tables {
        Tables() {
            mounts.ParseMountElement(L"/config", s2ws(BINARY_DIR "/demo/artres/config"), L"", 0);
            XMLCONFIG::Initialize(L"/config/autoconfig", L"");
        }
        ~Tables() { XMLCONFIG::Uninitialize(); }

        PFSX::CMountManager mounts;
    } tables;
    World world;
    std::vector<std::unique_ptr<aio::Protocol>> messages;
    std::optional<Client> client;
};

}  // namespace server
