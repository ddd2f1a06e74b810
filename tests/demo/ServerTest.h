#pragma once
// The fixture for tests of the demo's server: the server with its tables, and a client that records
// the messages it gets.
#include <gtest/gtest.h>

#include <algorithm>
#include <optional>
#include <sstream>

#include "config/XMLCONFIG.h"
#include "demo/server/Accounts.h"
#include "demo/server/Client.h"
#include "demo/server/Goods.h"
#include "pfs/CMountManager.h"
#include "protocols/Attr.h"
#include "protocols/Exchange.h"
#include "protocols/Msg.h"
#include "protocols/Role.h"
#include "util/StringCover.h"

namespace server {

// Writes all fields of a message or record, so that a test can compare them at once. Records within
// it stand in parentheses, the elements of a container in braces: 7 Old Tam {(1 50) (2 60)}
template <class Record> std::string textOf(Record record);

class FieldWriter {
public:
    template <class... Fields> void operator()(Fields&... fields) { (add(fields), ...); }
    std::string text() const { return text_.str(); }

private:
    template <class T> void add(T& value) {
        if constexpr (std::is_arithmetic_v<T>)
            next() << +value;
        else
            next() << '(' << textOf(value) << ')';
    }
    void add(std::wstring& text) { next() << ws2s(text); }
    void add(ZERU::Octets& bytes) { addAll(bytes); }
    template <class T> void add(std::list<T>& values) { addAll(values); }
    template <class T> void add(std::vector<T>& values) { addAll(values); }
    template <class T> void add(std::set<T>& values) { addAll(values); }
    template <class K, class T> void add(std::map<K, T>& values) { addAll(values); }
    template <class Container> void addAll(const Container& values) {
        FieldWriter elements;
        for (const auto& value : values) elements.addElement(value);
        next() << '{' << elements.text() << '}';
    }
    template <class T> void addElement(T value) { add(value); }
    template <class K, class T> void addElement(const std::pair<const K, T>& entry) {
        next() << +entry.first << ':';
        isFirst_ = true;  // no space follows the colon
        addElement(entry.second);
    }
    std::ostream& next() { return std::exchange(isFirst_, false) ? text_ : text_ << ' '; }

    std::ostringstream text_;
    bool isFirst_ = true;
};

template <class Record> std::string textOf(Record record) {
    FieldWriter writer;
    record.fields(writer);
    return writer.text();
}

class ServerTest : public testing::Test {
protected:
    // Enters the world with the account's first role. An account without a role gets one first.
    Player& enter(const std::string& account) { return enter(account, client); }
    // Like enter(account), but through another client. The messages to all clients are recorded
    // together.
    Player& enter(const std::string& account, std::optional<Client>& through) {
        if (rolesOf(world, account).empty()) createRole(world, account, s2ws(account), 9106);
        through.emplace(world, account, [this](const aio::Protocol& message) {
            EXPECT_GT(message.encode().size(), 0u) << "too large: " << message.getType();
            messages.emplace_back(message.Clone());
        });
        CEnterWorld request;
        request.roleId = rolesOf(world, account).front()->role.roleId;
        through->receive(request);
        return *through->player();
    }

    // The recorded messages of this type, in order. request() removes the older ones.
    template <class Message> std::vector<Message> received() const {
        std::vector<Message> found;
        for (const auto& message : messages)
            if (message->getType() == Message::TYPE)
                found.push_back(static_cast<const Message&>(*message));
        return found;
    }

    // Like received(), but returns each message as the text that textOf() makes of it.
    template <class Message> std::vector<std::string> told() const {
        std::vector<std::string> texts;
        for (const Message& message : received<Message>()) texts.push_back(textOf(message));
        return texts;
    }

    // Sends a request. Returns refusal::NoGold if the player lacks gold for it, otherwise the id in
    // the last SSendMsgNotify, which shows a notice to the player; 0: no notice.
    int request(const aio::Protocol& message) {
        messages.clear();
        client->receive(message);
        if (!received<attr::SYuanbaoNotEnough>().empty()) return refusal::NoGold;
        const auto notices = received<msg::SSendMsgNotify>();
        return notices.empty() ? 0 : notices.back().messageId;
    }

    // Whether the last recorded SNotifyNew contains this id. Such a message lists the features that
    // have news.
    bool isMarked(int newsId) {
        const auto news = received<SNotifyNew>();
        return !news.empty() && std::count(news.back().ids.begin(), news.back().ids.end(), newsId);
    }

    // Lets the server send the list of features that have news. Returns whether this feature is in
    // it.
    bool hasNews(int id) {
        sendNews(*client->player());
        return isMarked(id);
    }

    // Asks for the letters that the player does not have yet. Returns their message ids.
    std::vector<int> newLetters() {
        request(msg::CRequestSysMsg());
        const auto reply = received<msg::SReplySysMsg>().at(0);
        std::vector<int> ids;
        for (const msg::SysMsg& letter : reply.messages) ids.push_back(letter.messageId);
        return ids;
    }

    // Sends the store's receipt for the bill that the last request has brought.
    void pay(int goodsId) {
        exchange::CSendGooglePlayRceipt receipt;
        receipt.orderId = received<exchange::SReplyExchangeBill>().at(0).orderNumber;
        receipt.productId = std::to_wstring(goodsId);
        receipt.purchaseToken = L"token";
        request(receipt);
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
