// The server's side of the connection, on plain sockets of the loopback address. The game server
// for trying things out stands on it, and so do the tests of the client.
#pragma once

#include <atomic>
#include <cstdint>
#include <functional>
#include <memory>
#include <mutex>
#include <stdexcept>
#include <string>

#include "net/CLogin.h"
#include "net/Protocol.h"
#include "net/Security.h"

namespace authc {

// Waits for clients on 127.0.0.1.
class LoopbackListener {
public:
    // Any free port when none is given. Throws when the port is taken.
    explicit LoopbackListener(uint16_t port = 0);
    ~LoopbackListener();
    LoopbackListener(const LoopbackListener&) = delete;
    LoopbackListener& operator=(const LoopbackListener&) = delete;

    uint16_t port() const { return port_; }
    // The socket of the next client.
    int accept();

private:
    int socket_;
    uint16_t port_;
};

// One client. Each operation waits until it is done. What the client must not do, and its going
// away in the middle of the login, throw std::runtime_error.
class ServerSession {
public:
    // Takes the socket over.
    explicit ServerSession(int socket);
    ~ServerSession();
    ServerSession(const ServerSession&) = delete;
    ServerSession& operator=(const ServerSession&) = delete;

    // The whole login, after which the game's messages flow. Takes any user with any password that
    // is sent as it is, and returns the user's name.
    std::string logIn(int32_t version, int32_t userId);

    // From any thread. Ends the session when the client does not take the message.
    void send(const aio::Protocol& message);
    // Takes what send would write, for somebody who hands it to sendBytes later, in the same order.
    std::function<void(ZERU::Octets bytes)> onSend;
    // The next message, or null when the client has gone. Signs of life are answered here.
    std::unique_ptr<aio::Protocol> receive();
    // The next message, which must be of this type.
    template <class Message> Message expect() {
        std::unique_ptr<aio::Protocol> message = receive();
        if (auto* expected = dynamic_cast<Message*>(message.get())) return std::move(*expected);
        throw std::runtime_error(message ? "unexpected message" : "client has gone");
    }
    // From any thread; there is no next message then.
    void end();
    // From here on both directions are encrypted, and what goes to the client is compressed.
    void exchangeKeys(const LOGINBASE::CLogin& account);

    // As it is, past the message layer.
    void sendBytes(const ZERU::Octets& bytes);

    uint64_t bytesSent() const { return bytesSent_; }  // any thread
    // Called each time that all the bytes so far are dealt with, before the wait for more.
    std::function<void(uint64_t bytesReceived)> onIdle;

private:
    const int socket_;
    std::atomic<uint64_t> bytesSent_{0};
    uint64_t bytesReceived_ = 0;
    std::unique_ptr<ZERU::Security> input_;
    std::unique_ptr<ZERU::Security> output_;
    ZERU::Marshal::OctetsStream received_;
    std::mutex sending_;
};

}  // namespace authc
