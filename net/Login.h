// The game's connection to a server. An account logs in first; then the connection carries the
// messages of the game.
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

// What ILoginUI::onAuthError() reports.
enum Action {
    eConnect,
    eServer,
    eNet,
    eTimeOut,  // not used
    eVersion,
    eProtocol,
    // No error: a login without a user name has received the server's attributes, and so is over.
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

// Receives the results of a login. The game implements it.
class ILoginUI {
public:
    virtual ~ILoginUI() = default;

    // The next three functions ask for a second factor. Send the answer with the matching function
    // of Login, such as sendHandSetResponse().
    virtual void onAuthHandSet(int nonce) = 0;
    virtual void onAuthMatrixCard(const int* columns, const int* rows) = 0;  // asks for three cells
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

    // Called on the network thread with each message of a known type that the server has sent, and
    // with an AuthError when the connection has failed or ended. Takes ownership of the message,
    // and must only put it into a queue. Then call the message's Process() on the main thread, with
    // the same manager and session. Process() may call the functions above.
    virtual void dispatch(aio::Manager* manager, unsigned session, aio::Protocol* message) = 0;
};

// The login of one account. It can log in only once, since it then forgets the name and password.
// All functions must be called on the thread that processes the messages.
class Login {
public:
    struct Param {
        std::string host;
        std::string fallbackAddress;  // an IPv4 address, used when the host name cannot be resolved
        std::string port;
        std::string user;  // empty: only asks for the server's attributes
        std::string password;
        bool checkVersion = false;
        int32_t version = 0;
        int32_t keyExchangeValue = 0;
        int32_t authType = 0;  // 1: sends the password itself; otherwise a digest of it
        std::string clientLabel = "kestrom";
        int32_t clientNumber = 0;
        std::string clientText;
    };
    struct Addiction {
        int32_t third = 0, fourth = 0;
        // the values that the server has sent under the numbers 1 to 3; 0: none
        int32_t values[3] = {};
    };
    struct ServerInfo {
        int32_t number = 0;
        int8_t kind = 0;
        std::map<int32_t, int32_t> attributes;
    };

    virtual uint64_t getId() const = 0;
    virtual void start() = 0;
    // Ends the login and its connection, and deletes this object. The ILoginUI gets no more calls.
    virtual void close() = 0;

    virtual void sendMatrixCardResponse(int first, int second, int third) = 0;
    virtual void sendHandSetResponse(int answer) = 0;
    virtual void sendPhoneTokenResponse(int answer) = 0;

    // These four send nothing before the login is complete.
    virtual void InstantAddCash(const std::string& first, const std::string& second) = 0;
    virtual void GetUserCoupon() = 0;
    virtual void CouponExchange(int first, int second, int third, int fourth) = 0;
    virtual void SSOGetTicket(const SSOGetTicketInfo& info) = 0;
    // Returns 1 when the message was queued, and 0 when it is too large, the login is not complete
    // or the connection has ended.
    virtual int send(const aio::Protocol& message) = 0;

    // getAddiction() returns false as long as the server has not sent the data. getServerInfo()
    // returns true only after a login without a user name.
    virtual bool getAddiction(Addiction& addiction) const = 0;
    virtual bool getServerInfo(ServerInfo& info) const = 0;
    virtual int getServerVersion() const = 0;
    virtual int getSecureLevel() const = 0;
    virtual int getServerPing() const = 0;  // in milliseconds
    virtual std::string getHostAddress() const = 0;
    virtual bool IsCanEnterWorld() const = 0;
    virtual unsigned GetSessionID() const = 0;
    // Sets the time between two keep-alive messages. Values from 1 to 999 count as 1000; 0 turns
    // the messages off.
    virtual void setupKeepAlive(int milliseconds) = 0;

protected:
    virtual ~Login() = default;
};

// Starts the network thread and registers the messages of the login.
void startup();
// Ends all connections without reporting it. close() may still be called for logins that are open.
void cleanup();

// Creates a login, which must be started with start(). It exists until close() is called. Returns
// null before startup() and after cleanup().
Login* newLogin(const Login::Param& param, ILoginUI& ui);
// Returns null when no open login has this id.
Login* getLogin(uint64_t id);

// Handles the messages that PushProtocol() has queued, in place of their own Process functions. The
// queue keeps the ownership of the message.
class IProcessProtocol {
public:
    virtual ~IProcessProtocol() = default;
    virtual void Process(aio::Manager* manager, unsigned session, aio::Protocol* message) = 0;
};

// A message queue for programs that have none of their own. Call PushProtocol() in your
// ILoginUI::dispatch(), and ProcessProtocol() on the main thread.
void PushProtocol(aio::Manager* manager, unsigned session, aio::Protocol* message);
void ProcessProtocol();
void ProcessProtocol(IProcessProtocol& processor);

}  // namespace authc
