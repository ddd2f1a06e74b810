// The game's way to a server: an account logs in on a connection, which then carries the game's
// messages.
#pragma once

#include <cstdint>
#include <map>
#include <string>

#include "net/Octets.h"

namespace aio {
class Manager;
class Protocol;
}  // namespace aio

namespace authc {

// What a login reports through onAuthError. Only eServerAttributes is no failure: a login without
// a user name ends with it, having asked the server for its attributes.
enum Action {
    eConnect,
    eServer,
    eNet,
    eTimeOut,
    eVersion,
    eProtocol,
    eServerAttributes,
};

struct SSOUser {
    int8_t kind = 0;
    int64_t id = 0;
    std::string first, second, third;
};

struct SSOGetTicketInfo {
    int8_t kind = 0;
    std::string userFirst, userSecond, userThird;
    int32_t firstNumber = 0, secondNumber = 0;
    std::string firstText, secondText;
};

// What the game implements to hear of a login.
class ILoginUI {
public:
    virtual ~ILoginUI() = default;

    // A second factor is asked for; the answer goes back through Login.
    virtual void onAuthHandSet(int nonce) = 0;
    virtual void onAuthMatrixCard(const int* columns, const int* rows) = 0;  // three cells
    virtual void onAuthPhoneToken() = 0;
    virtual void onAuthOk(unsigned userId, int fourth, int fifth, int secureLevel) = 0;
    virtual void onAuthError(Action action, int code, const std::string& text) = 0;

    virtual void OnAnnounceForbidInfo(int8_t kind, int first, int second,
                                      const ZERU::Octets& text) = 0;
    virtual void OnInstantAddCashRep(int first, int second, int fourth) = 0;
    virtual void OnGetUserCouponRep(int, int, int, int, int, int, int) = 0;
    virtual void OnCouponExchangeRep(int, int, int, int, int, int, int) = 0;
    virtual void OnSSOGetTicketRep(int result, const SSOUser& user, const std::string& first,
                                   const std::string& second, const std::string& third) = 0;

    // Every message that arrived, and every report of the connection, on the network thread. Takes
    // the message over; must only queue it, for its Process to be called once with the same manager
    // and session. The operations above are called from there.
    virtual void dispatch(aio::Manager* manager, unsigned session, aio::Protocol* message) = 0;
};

// One account on one connection. All operations belong to the thread that processes the messages.
class Login {
public:
    struct Param {
        std::string host;
        std::string fallbackAddress;  // in dotted form, for when the host has no address
        std::string port;
        std::string user;  // empty: only the server's attributes are asked for
        std::string password;
        bool checkVersion = false;
        int32_t version = 0;
        int32_t keyExchangeValue = 0;
        int32_t authType = 0;  // 1 sends the password itself, anything else a digest of it
        std::string clientLabel = "kestrom";
        int32_t clientNumber = 0;
        std::string clientText;
    };
    struct Addiction {
        int32_t third = 0, fourth = 0;
        int32_t values[3] = {};  // with the keys 1 to 3
    };
    struct ServerInfo {
        int32_t number = 0;
        int8_t kind = 0;
        std::map<int32_t, int32_t> attributes;
    };

    virtual uint64_t getId() const = 0;
    virtual void start() = 0;
    // Ends the login and its connection, and deletes this object. Its ILoginUI hears no more.
    virtual void close() = 0;

    virtual void sendMatrixCardResponse(int first, int second, int third) = 0;
    virtual void sendHandSetResponse(int answer) = 0;
    virtual void sendPhoneTokenResponse(int answer) = 0;

    virtual void InstantAddCash(const std::string& first, const std::string& second) = 0;
    virtual void GetUserCoupon() = 0;
    virtual void CouponExchange(int first, int second, int third, int fourth) = 0;
    virtual void SSOGetTicket(const SSOGetTicketInfo& info) = 0;
    // 1 when the message was queued; 0 when it is too large, or the login is not online. Before
    // that the stream has no keys, so the four requests above are not sent either.
    virtual int send(const aio::Protocol& message) = 0;

    // False while the server has told nothing of it.
    virtual bool getAddiction(Addiction& addiction) const = 0;
    virtual bool getServerInfo(ServerInfo& info) const = 0;
    virtual int getServerVersion() const = 0;
    virtual int getSecureLevel() const = 0;
    virtual int getServerPing() const = 0;  // milliseconds
    virtual std::string getHostAddress() const = 0;
    virtual bool IsCanEnterWorld() const = 0;
    virtual unsigned GetSessionID() const = 0;
    // Milliseconds between two signs of life, at least 1000; 0 for none.
    virtual void setupKeepAlive(int milliseconds) = 0;

protected:
    virtual ~Login() = default;
};

// Starts the network thread and registers the login's messages.
void startup();
// Ends all connections without a report. Logins can still be closed.
void cleanup();

// A login that has not started. It lives until its close().
Login* newLogin(const Login::Param& param, ILoginUI& ui);
// Null when there is none with that id, or none any more.
Login* getLogin(uint64_t id);

// Processes queued messages in its own way. The message stays the queue's.
class IProcessProtocol {
public:
    virtual ~IProcessProtocol() = default;
    virtual void Process(aio::Manager* manager, unsigned session, aio::Protocol* message) = 0;
};

// For programs without a task queue of their own: dispatch may push what it gets, and the main
// thread processes it.
void PushProtocol(aio::Manager* manager, unsigned session, aio::Protocol* message);
void ProcessProtocol();
void ProcessProtocol(IProcessProtocol& processor);

}  // namespace authc
