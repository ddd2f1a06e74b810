// The base of all messages of the game server.
#pragma once

#include <cstdint>
#include <list>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "net/Protocol.h"

namespace dravel::gsp {

// Values of WAITS_FOR that are not the local id of a reply: the game waits for no reply, or for
// any.
enum : int { NoReply = -1, AnyReply = 0 };

// The largest size of a message's body, in bytes, for most messages and for receipts.
enum : size_t { UsualBody = 65535, ReceiptBody = 655350 };

// Calls the handlers of the message, which are bound as Handlers.h describes.
void callHandlers(const aio::Protocol& message);

// Base of every message. Names that begin with C belong to requests of the player, those with S to
// messages from the server. The parameters are the message's own class and its local id. Two more
// may follow: the largest body, and the reply that the player has to wait for.
//
//     struct CWatchRole : Message<CWatchRole, 10, 64, AnyReply> {
//         int64_t roleId = 0;
//
//         template <class A> void fields(A& a) { a(roleId); }
//     };
//
// A message without fields has an empty body. The game reads none of the fields called extra. Apart
// from that of CEnterChat, they only keep their place in the message. A module's BeanImport is a
// placeholder: it is registered but never sent.
template <class Self, uint16_t LOCAL_ID, size_t MAX_BODY = UsualBody, int WAITS_FOR = NoReply>
struct Message : aio::Message<Self, 0xC0000 + LOCAL_ID, MAX_BODY, WAITS_FOR> {
    template <class A> void fields(A&) {}
    void Process(aio::Manager*, unsigned) final { callHandlers(*this); }
};

// The list of a module's messages. A message that is missing there cannot be received.
template <class... Messages> struct MessageList {};

// Base of records that only give names to numbers. They have no fields, so they add no bytes.
struct Constants {
    template <class A> void fields(A&) {}
};

// isValid() tells whether a record, or the value of a map's entry, passes its own check. allValid()
// tells it of all records in a container.
template <class Record> bool isValid(const Record& record) {
    return record._validator_();
}
template <class Key, class Record> bool isValid(const std::pair<const Key, Record>& entry) {
    return entry.second._validator_();
}
template <class Records> bool allValid(const Records& records) {
    for (const auto& record : records)
        if (!isValid(record)) return false;
    return true;
}

}  // namespace dravel::gsp
