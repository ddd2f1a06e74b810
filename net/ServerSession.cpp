#include "net/ServerSession.h"

#include <netinet/in.h>
#include <netinet/tcp.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cerrno>
#include <system_error>

#include "net/LoginProtocols.h"

namespace authc {
namespace {

using LOGINBASE::CLogin;
using ZERU::Octets;
using ZERU::Security;

std::unique_ptr<Security> keyed(Security::Type type, const Octets& key) {
    auto security = Security::Create(type);
    security->SetParameter(key);
    return security;
}

}  // namespace

LoopbackListener::LoopbackListener(uint16_t port)
    : socket_(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0)) {
    int on = 1;
    setsockopt(socket_, SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_port = htons(port);
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    auto* generic = reinterpret_cast<sockaddr*>(&address);
    socklen_t size = sizeof address;
    if (bind(socket_, generic, size) != 0 || listen(socket_, SOMAXCONN) != 0 ||
        getsockname(socket_, generic, &size) != 0) {
        int error = errno;
        close(socket_);
        throw std::system_error(error, std::generic_category(), "cannot listen");
    }
    port_ = ntohs(address.sin_port);
}

LoopbackListener::~LoopbackListener() {
    close(socket_);
}

int LoopbackListener::accept() {
    int client = accept4(socket_, nullptr, nullptr, SOCK_CLOEXEC);
    if (client < 0) throw std::system_error(errno, std::generic_category(), "cannot accept");
    // Sends each message at once, instead of waiting until the previous one is acknowledged.
    int on = 1;
    setsockopt(client, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
    return client;
}

ServerSession::ServerSession(int socket)
    : socket_(socket),
      input_(Security::Create(Security::NONE)),
      output_(Security::Create(Security::NONE)) {
    // A client that does not read its messages blocks send() no longer than this.
    constexpr timeval longestSend{2, 0};
    setsockopt(socket_, SOL_SOCKET, SO_SNDTIMEO, &longestSend, sizeof longestSend);
}

ServerSession::~ServerSession() {
    close(socket_);
}

std::string ServerSession::logIn(int32_t version, int32_t userId) {
    zeru::Challenge challenge;
    challenge.nonce = CLogin::RandomUpdate();
    challenge.version = version;
    send(challenge);
    auto response = expect<zeru::Response>();
    std::string user(response.user.begin(), response.user.end());
    exchangeKeys({user, std::string(response.answer.begin(), response.answer.end())});

    zeru::OnlineAnnounce online;
    online.userId = userId;
    send(online);
    return user;
}

void ServerSession::exchangeKeys(const CLogin& account) {
    zeru::KeyExchange ours;
    ours.nonce = CLogin::RandomUpdate();
    send(ours);
    input_ = keyed(Security::ARCFOUR, account.GenerateKeyByPassword(ours.nonce));
    auto theirs = expect<zeru::KeyExchange>();
    output_ = keyed(Security::COMPRESS_ARCFOUR, account.GenerateKeyByPassword(theirs.nonce));
}

void ServerSession::send(const aio::Protocol& message) {
    Octets frame = message.encode();
    const std::lock_guard held(sending_);
    output_->Update(frame);
    if (onSend)
        onSend(std::move(frame));
    else
        sendBytes(frame);
}

// ::send() blocks until the socket has taken all bytes. If it has taken fewer, the client has gone,
// or does not read its messages.
void ServerSession::sendBytes(const Octets& bytes) {
    if (::send(socket_, bytes.begin(), bytes.size(), MSG_NOSIGNAL) != ssize_t(bytes.size())) {
        end();
        throw std::runtime_error("client has gone");
    }
    bytesSent_ += bytes.size();
}

void ServerSession::end() {
    shutdown(socket_, SHUT_RDWR);
}

std::unique_ptr<aio::Protocol> ServerSession::receive() {
    for (;;) {
        while (auto message = aio::Protocol::decode(received_)) {
            if (message->getType() != zeru::KeepAlive::TYPE) return message;
            try {
                send(*message);
            } catch (const std::runtime_error&) {
                return nullptr;
            }
        }
        if (onIdle) onIdle(bytesReceived_);
        uint8_t bytes[8192];
        ssize_t count = recv(socket_, bytes, sizeof bytes, 0);
        if (count <= 0) return nullptr;
        bytesReceived_ += size_t(count);
        Octets decrypted(bytes, size_t(count));
        input_->Update(decrypted);
        received_ >> ZERU::Marshal::Commit;
        received_.push_byte(decrypted.begin(), decrypted.size());
    }
}

}  // namespace authc
