// What all messages of the game server share.
#pragma once

#include <cstdint>
#include <list>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "net/Protocol.h"

namespace dravel::gsp {

// What a request waits for, unless it names the local id of its reply.
enum : int { NoReply = -1, AnyReply = 0 };

// The largest bodies that are sent, where a message does not have its own.
enum : size_t { UsualBody = 65535, ReceiptBody = 655350 };

// Calls whoever answers the message; see Handlers.h.
void callHandlers(const aio::Protocol& message);

// Base of every message. Names that begin with C are the player's requests, those with S come from
// the server. A message names itself, its local id and, where they are not the usual, its largest
// body and the reply for which the game stops and waits:
//
//     struct CWatchRole : Message<CWatchRole, 10, 64, AnyReply> {
//         int64_t roleId = 0;
//
//         template <class A> void fields(A& a) { a(roleId); }
//     };
//
// A message without fields has nothing but its name. A field called extra is carried along; nobody
// here reads it. A module's BeanImport is a placeholder that is known but never sent.
template <class Self, uint16_t LOCAL_ID, size_t MAX_BODY = UsualBody, int WAITS_FOR = NoReply>
struct Message : aio::Message<Self, 0xC0000 + LOCAL_ID, MAX_BODY, WAITS_FOR> {
    template <class A> void fields(A&) {}
    void Process(aio::Manager*, unsigned) final { callHandlers(*this); }
};

// The messages of a module. What is not in its module's list cannot arrive.
template <class... Messages> struct MessageList {};

// Base of the records that only name numbers for both sides. They add no bytes.
struct Constants {
    template <class A> void fields(A&) {}
};

// Whether every record passes its own check. In a map, the values are the records.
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
