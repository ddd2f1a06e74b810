// The messages of the login, and of the account services that use the same connection.
#pragma once

#include <array>
#include <map>
#include <vector>

#include "net/Login.h"
#include "net/Protocol.h"

namespace zeru {

using ZERU::Octets;

// An entry of AddictionControl. LoginImpl::getAddiction() uses the key to choose the place of the
// value.
struct GPair {
    int32_t key = 0, value = 0;

    // Names the members in the order in which the archive visits them. Changing that order changes
    // the message format, here and in the other structs.
    template <class Archive> void fields(Archive& a) { a(key, value); }
};

// Copied into the login's ServerInfo when the login has no user name and only queries the server.
struct ServerAttr {
    int32_t number = 0;
    int8_t kind = 0;
    std::map<int32_t, int32_t> attributes;

    template <class Archive> void fields(Archive& a) { a(number, kind, attributes); }
};

// Of AnnounceForbidInfo, only this part reaches the game.
struct RoleForbid {
    int8_t kind = 0;
    int32_t first = 0, second = 0;
    Octets text;

    template <class Archive> void fields(Archive& a) { a(kind, first, second, text); }
};

// Holds the strings as raw bytes; the reply converts them to text for the game. In a request,
// LoginImpl leaves `id` at 0.
struct SSOUser {
    int8_t kind = 0;
    int64_t id = 0;
    Octets first, second, third;

    template <class Archive> void fields(Archive& a) { a(kind, id, first, second, third); }
};

// A message that only the client sends. Process does nothing, since the server does not call it.
template <class Self, uint32_t TYPE, size_t MAX_BODY> struct Request
    : aio::Message<Self, TYPE, MAX_BODY> {
    void Process(aio::Manager*, unsigned) override {}
};

// Travels both ways: KeepAliveTimer sends it, and the returned one gives the ping. In the base
// class, the numbers are the message type and the largest allowed body.
struct KeepAlive : aio::Message<KeepAlive, 100, 16> {
    uint32_t tick = 0;  // the client's clock in milliseconds; the server sends the value back

    template <class Archive> void fields(Archive& a) { a(tick); }
    void Process(aio::Manager* manager, unsigned session) override;
};

// Accepted only as the first step of a login. The large limit leaves room for the attributes,
// whose number varies.
struct Challenge : aio::Message<Challenge, 101, 65535> {
    Octets nonce;
    int32_t version = 0;
    ServerAttr server;

    template <class Archive> void fields(Archive& a) { a(nonce, version, server); }
    void Process(aio::Manager* manager, unsigned session) override;
};

struct ErrorInfo : aio::Message<ErrorInfo, 102, 256> {
    int32_t code = 0;
    Octets text;

    template <class Archive> void fields(Archive& a) { a(code, text); }
    void Process(aio::Manager* manager, unsigned session) override;
};

// The limit of 1024 applies to all fields together. When they exceed it, encode() gives an empty
// frame, and ProcessChallenge() ends the login.
struct Response : Request<Response, 103, 1024> {
    Octets user;
    // Holds the password for authType 1, otherwise the answer computed from the server's nonce.
    Octets answer;
    int32_t authType = 0;
    Octets clientLabel;
    int32_t clientNumber = 0;
    Octets clientText;

    template <class Archive> void fields(Archive& a) {
        a(user, answer, authType, clientLabel, clientNumber, clientText);
    }
};

// Travels both ways with different nonces. The server's nonce gives the key for sending, and the
// one in the client's reply gives the key for receiving.
struct KeyExchange : aio::Message<KeyExchange, 106, 32> {
    Octets nonce;
    // In the reply, this is keyExchangeValue from the login's parameters; the server's value is
    // not read.
    int32_t value = 0;

    template <class Archive> void fields(Archive& a) { a(nonce, value); }
    void Process(aio::Manager* manager, unsigned session) override;
};

struct PortForward : Request<PortForward, 109, 65536> {
    int32_t first = 0, second = 0, third = 0;
    Octets data;

    template <class Archive> void fields(Archive& a) { a(first, second, third, data); }
};

struct OnlineAnnounce : aio::Message<OnlineAnnounce, 110, 64> {
    // `second` and `third` are read to keep the field order, but are not passed to the game.
    int32_t userId = 0, second = 0, third = 0, fourth = 0, fifth = 0, secureLevel = 0;

    template <class Archive> void fields(Archive& a) {
        a(userId, second, third, fourth, fifth, secureLevel);
    }
    void Process(aio::Manager* manager, unsigned session) override;
};

struct AnnounceForbidInfo : aio::Message<AnnounceForbidInfo, 119, 384> {
    // Not to be confused with the members of the same names in `forbid`, which are the ones that
    // the game gets.
    int32_t first = 0, second = 0;
    RoleForbid forbid;

    template <class Archive> void fields(Archive& a) { a(first, second, forbid); }
    void Process(aio::Manager* manager, unsigned session) override;
};

struct InstantAddCashReq : Request<InstantAddCashReq, 208, 128> {
    // LoginImpl fills only the two texts, so these two and `last` are sent as 0.
    int32_t first = 0, second = 0;
    Octets firstText, secondText;
    int32_t last = 0;

    template <class Archive> void fields(Archive& a) {
        a(first, second, firstText, secondText, last);
    }
};

struct InstantAddCashRep : aio::Message<InstantAddCashRep, 209, 64> {
    int32_t first = 0, second = 0, third = 0, fourth = 0;

    template <class Archive> void fields(Archive& a) { a(first, second, third, fourth); }
    void Process(aio::Manager* manager, unsigned session) override;
};

struct GetUserCouponReq : Request<GetUserCouponReq, 216, 32> {
    // Sent as 0, since GetUserCoupon() uses a default request.
    int32_t number = 0;

    template <class Archive> void fields(Archive& a) { a(number); }
};

struct GetUserCouponRep : aio::Message<GetUserCouponRep, 217, 128> {
    std::array<int32_t, 7> numbers{};

    template <class Archive> void fields(Archive& a) {
        // The numbers are visited one by one, so no element count goes with them, and the array
        // must keep its length of seven.
        for (int32_t& number : numbers) a(number);
    }
    void Process(aio::Manager* manager, unsigned session) override;
};

struct CouponExchangeReq : Request<CouponExchangeReq, 218, 64> {
    // `zero` keeps its default; the four others come from the caller in the same order.
    int32_t zero = 0, first = 0, second = 0, third = 0, fourth = 0;

    template <class Archive> void fields(Archive& a) { a(zero, first, second, third, fourth); }
};

struct CouponExchangeRep : aio::Message<CouponExchangeRep, 219, 128> {
    std::array<int32_t, 7> numbers{};

    template <class Archive> void fields(Archive& a) {
        // Like GetUserCouponRep, this has exactly seven numbers and no count.
        for (int32_t& number : numbers) a(number);
    }
    void Process(aio::Manager* manager, unsigned session) override;
};

struct MatrixChallenge : aio::Message<MatrixChallenge, 551, 64> {
    uint32_t algorithm = 0;  // the upper half is the kind of second factor
    // For a matrix card this packs three cells, for a hand set it goes to the game as it is, and
    // for a phone token it is not used.
    uint32_t nonce = 0;

    template <class Archive> void fields(Archive& a) { a(algorithm, nonce); }
    void Process(aio::Manager* manager, unsigned session) override;
};

struct MatrixResponse : Request<MatrixResponse, 552, 64> {
    // 0 when the player's answer does not belong to the kind of factor that was asked for.
    int32_t answer = 0;

    template <class Archive> void fields(Archive& a) { a(answer); }
};

struct AddictionControl : aio::Message<AddictionControl, 556, 512> {
    int32_t first = 0, second = 0, third = 0, fourth = 0;
    // May have any keys; only 1 to 3 are used. The login keeps the latest message as a whole, so a
    // new one replaces all earlier pairs.
    std::vector<GPair> pairs;

    template <class Archive> void fields(Archive& a) { a(first, second, third, fourth, pairs); }
    void Process(aio::Manager* manager, unsigned session) override;
};

struct SSOGetTicketReq : Request<SSOGetTicketReq, 8016, 2048> {
    SSOUser user;
    // LoginImpl sets only `second` and `third`.
    int32_t first = 0, second = 0, third = 0;
    Octets texts[4];

    template <class Archive> void fields(Archive& a) {
        // The four texts are always listed, so unused ones are sent as empty strings, and no count
        // is needed.
        a(user, first, second, third, texts[0], texts[1], texts[2], texts[3]);
    }
};

struct SSOGetTicketRep : aio::Message<SSOGetTicketRep, 8017, 2048> {
    int32_t result = 0;
    SSOUser user;
    Octets texts[3];

    template <class Archive> void fields(Archive& a) {
        a(result, user, texts[0], texts[1], texts[2]);
    }
    void Process(aio::Manager* manager, unsigned session) override;
};

}  // namespace zeru

namespace authc {

// An event of the connection, such as its end. It is dispatched to the game like a message, but
// never sent.
class AuthError final : public aio::Protocol {
public:
    // Type 0 is used by no message above. The event names its login directly, because a failed
    // connection has no session.
    AuthError(uint64_t login, Action action, int code, const std::string& text)
        : Protocol(0), login_(login), action_(action), code_(code), text_(text) {}

    // Required by the base class. An attempt to send this event raises an exception instead of
    // putting bytes on the connection.
    void marshal(OctetsStream&) const override { throw std::runtime_error("FakeProtocol"); }
    void unmarshal(const OctetsStream&) override { throw std::runtime_error("FakeProtocol"); }
    void Process(aio::Manager* manager, unsigned session) override;
    // The caller owns the copy.
    Protocol* Clone() const override { return new AuthError(*this); }

private:
    uint64_t login_;
    Action action_;
    int code_;
    std::string text_;
};

// These two pass the same list of message types, once to make them known and once to undo it.
void RegisterProtocols();
void UnregisterProtocols();

}  // namespace authc
