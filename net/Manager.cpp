/*
 * Opens connections, keeps the open sessions by number and turns received bytes into messages.
 * connectTo() resolves the host aside and then starts a Session, which enters itself into
 * sessions_ when it opens and leaves when it closes. Other code knows a session only by its
 * number, and withSession() looks it up under the lock, so calls for a session that is gone do
 * nothing.
 */
#include "net/Manager.h"

#include <arpa/inet.h>
#include <netdb.h>

#include <atomic>
#include <cstdlib>

#include "platform/Log.h"

namespace aio {
namespace {

// Returns the first IPv4 address of the host, or else the fallback address, or else nothing. On a
// bad network this can take many seconds.
std::optional<sockaddr_in> resolve(const ZERU::Connector& connector) {
    addrinfo hints{};
    // Limits the results to IPv4, so that the found address fits the sockaddr_in copied below.
    hints.ai_family = AF_INET;
    hints.ai_socktype = SOCK_STREAM;
    addrinfo* found = nullptr;
    sockaddr_in address{};
    if (getaddrinfo(connector.host.c_str(), connector.service.c_str(), &hints, &found) == 0) {
        std::memcpy(&address, found->ai_addr, sizeof address);
        freeaddrinfo(found);
        return address;
    }
    address.sin_family = AF_INET;
    // No name lookup happens here, so the fallback works only when the service is a port number.
    address.sin_port = htons(uint16_t(std::atoi(connector.service.c_str())));
    if (inet_pton(AF_INET, connector.fallbackAddress.c_str(), &address.sin_addr) == 1) {
        return address;
    }
    return {};
}

}  // namespace

class Manager::Session final : public ZERU::NetSession {
public:
    explicit Session(Manager& manager) : manager_(manager) {}

private:
    void OnOpen(const ZERU::Connector& connector, const std::string& peer) override {
        {
            // The session is entered before OnAddSession(), which may close it by number at once.
            // That call takes this lock too, so the lock must be released first.
            std::lock_guard lock(manager_.lock_);
            manager_.sessions_[id_] = this;
        }
        manager_.OnAddSession(id_, connector, peer);
    }

    void OnAbort(const ZERU::Connector& connector) override { manager_.abort(connector); }

    void OnRecv(const ZERU::Octets& bytes) override {
        input_.push_byte(bytes.begin(), bytes.size());
        // One read may bring several messages or only part of one. An incomplete message waits in
        // input_ for more bytes.
        while (auto message = Protocol::decode(input_)) {
            message.release()->Dispatch(id_, &manager_);
        }
        input_ >> ZERU::Marshal::Commit;
    }

    void OnClose() override {
        {
            std::lock_guard lock(manager_.lock_);
            // Removed before the report, so that Send() and Close() no longer find the session.
            manager_.sessions_.erase(id_);
        }
        manager_.OnDelSession(id_, getCloseInfo());
        ++manager_.ended_;
    }

    static unsigned nextId() {
        // The first number is 1, so 0 can stand for no session.
        static std::atomic<unsigned> last{0};
        return ++last;
    }

    Manager& manager_;
    const unsigned id_ = nextId();
    ZERU::Marshal::OctetsStream input_;
};

void Manager::connectTo(const ZERU::Connector& connector) {
    ++connections_;
    // The outer function does the slow lookup and returns the inner one, which connects with the
    // result. The connector is copied, because the caller's may be gone by then.
    engine_.runAside([this, connector] {
        return [this, connector, address = resolve(connector)] { connectNow(connector, address); };
    });
}

void Manager::connectNow(const ZERU::Connector& connector,
                         const std::optional<sockaddr_in>& address) {
    if (address) {
        ZERU::NetSession::Connect(std::make_unique<Session>(*this), engine_.poller(), *address,
                                  connector);
    } else {
        ZERU::Connector unknown = connector;
        unknown.text = "host not found";
        abort(unknown);
    }
}

void Manager::abort(const ZERU::Connector& connector) {
    AbortSession(connector);
    // Takes back the count from connectTo(), so failed attempts do not count.
    --connections_;
}

Manager::Traffic Manager::traffic() {
    std::lock_guard lock(lock_);
    // After three requests, of which one failed and one has closed again, this gives 2 and 1.
    Traffic traffic{connections_, ended_};
    if (sessions_.empty()) return traffic;
    // Numbers only grow, so the last entry is the newest session.
    const Session& last = *sessions_.rbegin()->second;
    traffic.isOpen = !last.isClosing();
    traffic.sent = last.bytesSent();
    traffic.received = last.bytesReceived();
    return traffic;
}

template <class Action> bool Manager::withSession(unsigned session, Action action) {
    // Held during the action, since OnClose() needs it to remove the session. The action must
    // therefore not call back into functions that take this lock.
    std::lock_guard lock(lock_);
    auto found = sessions_.find(session);
    if (found == sessions_.end()) return false;
    action(*found->second);
    return true;
}

bool Manager::Send(unsigned session, ZERU::Octets frame) {
    bool queued = false;
    withSession(session, [&](Session& s) { queued = s.Send(std::move(frame)); });
    // False if the session is gone or has refused the frame.
    return queued;
}

void Manager::Close(unsigned session, const std::string& text) {
    withSession(session, [&](Session& s) { s.Close(text); });
}

void Manager::CloseAll() {
    std::lock_guard lock(lock_);
    // The entries stay in the map here; each is removed by its session's OnClose().
    for (const auto& [id, session] : sessions_) session->Close("Protocol::Manager::CloseAll");
}

void Manager::DispatchUnknownProtocol(unsigned, uint32_t type, const ZERU::Octets& body) {
    throw ProtocolException(type, body.size(), "Protocol Unknown");
}

void Manager::SetISecurity(unsigned session, ZERU::Security::Type type, const ZERU::Octets& key) {
    // Has no effect if the session has closed meanwhile.
    withSession(session, [&](Session& s) { s.SetISecurity(type, key); });
}

void Manager::SetOSecurity(unsigned session, ZERU::Security::Type type, const ZERU::Octets& key) {
    withSession(session, [&](Session& s) { s.SetOSecurity(type, key); });
}

}  // namespace aio
