// The server's side of a connection, on sockets of the local machine. The demo's game server and
// the tests of the client use it.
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

// Accepts clients on 127.0.0.1.
class LoopbackListener {
public:
    // Port 0 chooses any free port. Throws when the port is taken.
    explicit LoopbackListener(uint16_t port = 0);
    ~LoopbackListener();
    LoopbackListener(const LoopbackListener&) = delete;
    LoopbackListener& operator=(const LoopbackListener&) = delete;

    uint16_t port() const { return port_; }
    // Waits for the next client and returns its socket, which the caller owns.
    int accept();

private:
    int socket_;
    uint16_t port_;
};

// The connection to one client. The functions block until they are done. They throw a
// std::exception if the login fails, the bytes of a message cannot be written, or a received
// message cannot be decoded.
class ServerSession {
public:
    // Takes ownership of the socket.
    explicit ServerSession(int socket);
    ~ServerSession();
    ServerSession(const ServerSession&) = delete;
    ServerSession& operator=(const ServerSession&) = delete;

    // Performs the whole login; after that, messages of the game can be sent. Accepts any user and
    // any password, but the client has to send the password itself, not a hash of it. Returns the
    // user's name.
    std::string logIn(int32_t version, int32_t userId);

    void send(const aio::Protocol& message);  // any thread may call this
    // If set, send() passes its bytes to this function instead of writing them. They must be passed
    // to sendBytes() later, in the same order.
    std::function<void(ZERU::Octets bytes)> onSend;
    // Returns the next message, or null when the client has disconnected. Answers keep-alive
    // messages itself.
    std::unique_ptr<aio::Protocol> receive();
    // Returns the next message. Throws when it has another type, or the client has disconnected.
    template <class Message> Message expect() {
        std::unique_ptr<aio::Protocol> message = receive();
        if (auto* expected = dynamic_cast<Message*>(message.get())) return std::move(*expected);
        throw std::runtime_error(message ? "unexpected message" : "client has gone");
    }
    // Ends the connection, so that a waiting receive() returns null. Any thread may call this.
    void end();
    // After this, both directions are encrypted, and the data to the client is also compressed.
    void exchangeKeys(const LOGINBASE::CLogin& account);

    // Writes the bytes to the socket as they are.
    void sendBytes(const ZERU::Octets& bytes);

    uint64_t bytesSent() const { return bytesSent_; }  // any thread may call this
    // Called when all complete messages are handled, before more bytes are read. Gets the number of
    // bytes received so far.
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
