#include "net/NetSession.h"

#include <arpa/inet.h>
#include <netinet/tcp.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cerrno>
#include <system_error>

#include "net/Poller.h"

namespace ZERU {
namespace {

constexpr size_t BUFFER_SIZE = 8192;

// The connection is closed when sent data stays unacknowledged for this long. That ends the old
// connection of a phone that has changed its network: the keep-alive messages on it get no
// acknowledgement.
constexpr int LONGEST_SILENCE_MS = 20'000;

// Repeats an interrupted socket operation. Returns the number of bytes, 0 when the socket is not
// ready, or -1 for an error or the end of the connection.
template <class Operation> ssize_t retry(Operation operation) {
    for (;;) {
        ssize_t count = operation();
        if (count > 0) return count;
        if (count == 0) return -1;
        if (errno == EAGAIN || errno == EWOULDBLOCK) return 0;
        if (errno != EINTR) return -1;
    }
}

std::string peerAddress(int socket) {
    sockaddr_in address{};
    socklen_t size = sizeof address;
    if (getpeername(socket, reinterpret_cast<sockaddr*>(&address), &size) != 0) return {};
    char text[INET_ADDRSTRLEN];
    return inet_ntop(AF_INET, &address.sin_addr, text, sizeof text) ? text : "";
}

}  // namespace

// Reads and writes the socket of an open connection for its session.
class StreamIO final : public PollIO {
public:
    StreamIO(Poller& poller, int socket, std::unique_ptr<NetSession> session)
        : PollIO(poller, socket, READ), session_(std::move(session)) {
        session_->io_ = this;
    }
    ~StreamIO() override { session_->OnClose(); }

private:
    void PollIn() override {
        uint8_t bytes[BUFFER_SIZE];
        ssize_t count = retry([&] { return recv(descriptor(), bytes, sizeof bytes, 0); });
        if (count < 0) return session_->fail("recv error");
        if (count > 0) session_->received({bytes, size_t(count)});
    }
    void PollOut() override { session_->write(descriptor()); }
    void PollClose() override {
        if (session_->finished()) Close();
    }

    std::unique_ptr<NetSession> session_;
};

// A connection that is being opened.
class ActiveIO final : public PollIO {
public:
    ActiveIO(Poller& poller, int socket, std::unique_ptr<NetSession> session,
             const Connector& connector)
        : PollIO(poller, socket, WRITE), session_(std::move(session)), connector_(connector) {}

private:
    // The poller calls PollIn when the attempt has failed. PollOut handles success and failure.
    void PollIn() override { PollOut(); }
    void PollOut() override {
        if (!session_) return;
        int error = 0;
        socklen_t size = sizeof error;
        if (getsockopt(descriptor(), SOL_SOCKET, SO_ERROR, &error, &size) != 0 || error != 0) {
            connector_.text = std::generic_category().message(error);
            session_->OnAbort(connector_);
            session_.reset();
        } else {
            NetSession& session = *session_;
            std::string peer = peerAddress(descriptor());
            poller_.Register(std::make_unique<StreamIO>(poller_, release(), std::move(session_)));
            session.OnOpen(connector_, peer);
        }
        Close();
    }

    std::unique_ptr<NetSession> session_;
    Connector connector_;
};

NetSession::NetSession()
    : input_(Security::Create(Security::NONE)), output_(Security::Create(Security::NONE)) {}

void NetSession::Connect(std::unique_ptr<NetSession> session, Poller& poller,
                         const sockaddr_in& address, Connector connector) {
    int socket = ::socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, IPPROTO_TCP);
    int on = 1;
    setsockopt(socket, SOL_SOCKET, SO_KEEPALIVE, &on, sizeof on);
    setsockopt(socket, IPPROTO_TCP, TCP_USER_TIMEOUT, &LONGEST_SILENCE_MS,
               sizeof LONGEST_SILENCE_MS);
    if (connect(socket, reinterpret_cast<const sockaddr*>(&address), sizeof address) != 0 &&
        errno != EINPROGRESS) {
        connector.text = std::generic_category().message(errno);
        if (socket >= 0) close(socket);
        return session->OnAbort(connector);
    }
    poller.Register(std::make_unique<ActiveIO>(poller, socket, std::move(session), connector));
}

bool NetSession::Send(Octets frame) {
    std::lock_guard lock(lock_);
    if (closing_ || frame.size() == 0) return false;
    bytesSent_ += frame.size();
    queue_.push_back(std::move(frame));
    io_->PermitSend();
    return true;
}

void NetSession::SetISecurity(Security::Type type, const Octets& key) {
    std::lock_guard lock(lock_);
    input_ = Security::Create(type);
    input_->SetParameter(key);
}

void NetSession::SetOSecurity(Security::Type type, const Octets& key) {
    std::lock_guard lock(lock_);
    output_ = Security::Create(type);
    output_->SetParameter(key);
}

void NetSession::Close(const std::string& text) {
    std::lock_guard lock(lock_);
    if (closing_) return;
    closing_ = true;
    closeText_ = text;
    io_->PermitSend();  // lets the network thread write the queue and then close the connection
}

std::string NetSession::getCloseInfo() const {
    std::lock_guard lock(lock_);
    return closeText_;
}

bool NetSession::isClosing() const {
    std::lock_guard lock(lock_);
    return closing_;
}

void NetSession::received(Octets bytes) {
    const size_t count = bytes.size();
    try {
        {
            std::lock_guard lock(lock_);
            if (closing_) return;
            input_->Update(bytes);
        }
        OnRecv(bytes);
        bytesReceived_ += count;
    } catch (const std::exception& e) {
        Close(e.what());
    }
}

void NetSession::write(int socket) {
    std::unique_lock lock(lock_);
    while (!queue_.empty() &&
           (outgoing_.size() == 0 || outgoing_.size() + queue_.front().size() <= BUFFER_SIZE)) {
        Octets& frame = queue_.front();
        output_->Update(frame);
        outgoing_.insert(outgoing_.end(), frame.begin(), frame.size());
        queue_.pop_front();
    }
    if (outgoing_.size()) {
        ssize_t count =
            retry([&] { return send(socket, outgoing_.begin(), outgoing_.size(), MSG_NOSIGNAL); });
        if (count < 0) {
            lock.unlock();
            return fail("send error");
        }
        outgoing_.erase(0, size_t(count));
    }
    if (outgoing_.size() == 0 && queue_.empty()) io_->SendFinish();
}

void NetSession::fail(const std::string& text) {
    Close(text);
    std::lock_guard lock(lock_);
    queue_.clear();
    outgoing_.clear();
}

bool NetSession::finished() const {
    std::lock_guard lock(lock_);
    return closing_ && outgoing_.size() == 0 && queue_.empty();
}

}  // namespace ZERU
