// The sessions of a program, and the messages that they carry.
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

// Opens sessions, finds them by their ids, and hands out what arrives. Its session table is locked
// before a session is.
class Manager {
public:
    explicit Manager(Engine& engine) : engine_(engine) {}
    virtual ~Manager() = default;

    // Any thread. The end of the attempt is told to OnAddSession or AbortSession.
    void connectTo(const ZERU::Connector& connector);
    // What is meant for a session that has ended is dropped. Send answers whether it was queued.
    bool Send(unsigned session, const Protocol& message) { return Send(session, message.encode()); }
    bool Send(unsigned session, ZERU::Octets frame);
    void Close(unsigned session, const std::string& text = "Protocol::Manager::Close");
    void CloseAll();
    void SetISecurity(unsigned session, ZERU::Security::Type type, const ZERU::Octets& key);
    void SetOSecurity(unsigned session, ZERU::Security::Type type, const ZERU::Octets& key);

    // A message that arrived. On the network thread, with no lock of this class held.
    virtual void Dispatch(unsigned session, std::unique_ptr<Protocol> message) {
        message->Process(this, session);
    }
    // For whoever does not pass over a message of an unknown type: throws ProtocolException.
    virtual void DispatchUnknownProtocol(unsigned session, uint32_t type, const ZERU::Octets& body);

    // How far the connections have come, for a program that keeps in step with its server.
    struct Traffic {
        unsigned connections = 0;  // that were asked for, without those that failed
        unsigned ended = 0;        // of them, closed, and reported
        bool isOpen = false;       // the last one, and not closing
        uint64_t sent = 0;         // its bytes: queued
        uint64_t received = 0;     // and dispatched

        // No connection is being made or closed.
        bool isSettled() const { return connections == ended + (isOpen ? 1 : 0); }
    };
    Traffic traffic();

protected:
    // On the network thread, with no lock of this class held.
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
