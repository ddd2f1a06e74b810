// The base of all messages in this folder.
#pragma once

#include <cstdint>
#include <list>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "net/Protocol.h"

namespace dravel::gsp {

// A request's class can name the reply that the game waits for: by the reply's local id, or as
// AnyReply if the next game message from the server may end the wait. NoReply: the class names
// none.
enum : int { NoReply = -1, AnyReply = 0 };

// The largest body that a message may have when it is sent, in bytes: by default, and for a message
// about the receipt of a purchase.
enum : size_t { UsualBody = 65535, ReceiptBody = 655350 };

// Calls the handlers that onMessage() has bound to the class of this message.
void callHandlers(const aio::Protocol& message);

// Base of every message. The client sends the messages whose names begin with C, the server those
// with S. The parameters are the message's own class and its local id. Two more may follow: the
// largest body in bytes, and the reply to wait for.
//
//     struct CWatchRole : Message<CWatchRole, 10, 64, AnyReply> {
//         int64_t roleId = 0;
//
//         template <class A> void fields(A& a) { a(roleId); }
//     };
//
// A message without fields has an empty body. Fields called extra only fill their place in the
// message, and the game does not use them; CEnterChat is the one exception. A module's BeanImport
// is a placeholder: it is registered but never sent.
template <class Self, uint16_t LOCAL_ID, size_t MAX_BODY = UsualBody, int WAITS_FOR = NoReply>
struct Message : aio::Message<Self, 0xC0000 + LOCAL_ID, MAX_BODY, WAITS_FOR> {
    template <class A> void fields(A&) {}
    void Process(aio::Manager*, unsigned) final { callHandlers(*this); }
};

// The list of a module's messages. A message that is missing there cannot be received.
template <class... Messages> struct MessageList {};

// Base of records without fields. Most of them give names to numbers.
struct Constants {
    template <class A> void fields(A&) {}
};

// isValid() tells whether a record, or the value of a map's entry, passes its own check. allValid()
// tells whether all records in a container do.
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
