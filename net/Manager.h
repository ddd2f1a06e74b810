// The connections of a program.
#pragma once

#include <atomic>
#include <map>
#include <memory>
#include <mutex>
#include <optional>

#include "net/Engine.h"
#include "net/NetSession.h"
#include "net/Protocol.h"

namespace aio {

// Opens sessions, finds them by their ids, and dispatches the messages that arrive. Lock order:
// first the manager's lock, then that of a session.
class Manager {
public:
    explicit Manager(Engine& engine) : engine_(engine) {}
    virtual ~Manager() = default;

    // Any thread may call this. OnAddSession or AbortSession reports the result.
    void connectTo(const ZERU::Connector& connector);
    // Calls for a session that has ended do nothing. Send returns whether the message was queued.
    bool Send(unsigned session, const Protocol& message) { return Send(session, message.encode()); }
    bool Send(unsigned session, ZERU::Octets frame);
    void Close(unsigned session, const std::string& text = "Protocol::Manager::Close");
    void CloseAll();
    void SetISecurity(unsigned session, ZERU::Security::Type type, const ZERU::Octets& key);
    void SetOSecurity(unsigned session, ZERU::Security::Type type, const ZERU::Octets& key);

    // Called on the network thread for each message of a known type that has arrived. This class
    // holds no lock then.
    virtual void Dispatch(unsigned session, std::unique_ptr<Protocol> message) {
        message->Process(this, session);
    }
    // Throws ProtocolException. Not used, since messages of an unknown type are skipped.
    virtual void DispatchUnknownProtocol(unsigned session, uint32_t type, const ZERU::Octets& body);

    // Counts connections and bytes. With it, a program can wait until client and server have
    // handled everything that was sent.
    struct Traffic {
        unsigned connections = 0;  // connections that were requested, without those that failed
        unsigned ended = 0;        // how many of them have ended; counted after OnDelSession()
        bool isOpen = false;       // false: no connection is open, or the newest is closing
        uint64_t sent = 0;         // bytes that were queued for the newest open connection
        uint64_t received = 0;     // bytes received and handled by the newest open connection

        // Whether no connection is being opened or closed. Only right if at most one is open at a
        // time.
        bool isSettled() const { return connections == ended + (isOpen ? 1 : 0); }
    };
    Traffic traffic();

protected:
    // These three are called on the network thread, and OnDelSession also by Engine::cleanup().
    // This class holds no lock then.
    virtual void OnAddSession(unsigned session, const ZERU::Connector& connector,
                              const std::string& peer) = 0;
    virtual void OnDelSession(unsigned session, const std::string& closeText) = 0;
    virtual void AbortSession(const ZERU::Connector& connector) = 0;

    Engine& engine_;

private:
    class Session;

    void connectNow(const ZERU::Connector& connector, const std::optional<sockaddr_in>& address);
    void abort(const ZERU::Connector& connector);
    template <class Action> bool withSession(unsigned session, Action action);

    std::mutex lock_;
    std::map<unsigned, Session*> sessions_;
    std::atomic<unsigned> connections_{0};
    std::atomic<unsigned> ended_{0};
};

}  // namespace aio
