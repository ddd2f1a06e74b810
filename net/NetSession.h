// One connection, below the messages.
#pragma once

#include <netinet/in.h>

#include <atomic>
#include <deque>
#include <memory>
#include <mutex>
#include <string>

#include "net/Security.h"

namespace ZERU {

class Poller;
class PollIO;

// What a request to connect carries to the report of its end.
struct Connector {
    std::string host;
    std::string service;          // the port
    std::string fallbackAddress;  // in dotted form, for when the host has no address
    int code = 0;                 // comes back when the connection fails
    std::string text;             // the reason then
    uint64_t owner = 0;
};

// Frames go out and bytes come in, each through its transform. The first is applied when a frame is
// written, not when it is queued.
class NetSession {
public:
    NetSession();
    virtual ~NetSession() = default;

    // Any thread. False for an empty frame, or when the session is closing.
    bool Send(Octets frame);
    void SetISecurity(Security::Type type, const Octets& key);
    void SetOSecurity(Security::Type type, const Octets& key);
    // Ends the connection once what is queued was written. The first text tells why.
    void Close(const std::string& text);
    std::string getCloseInfo() const;
    bool isClosing() const;
    // As they are on the wire: all that Send has taken, and all that OnRecv is done with.
    uint64_t bytesSent() const { return bytesSent_; }
    uint64_t bytesReceived() const { return bytesReceived_; }

    // Begins to connect. The session hears of the end: OnOpen or OnAbort. Network thread.
    static void Connect(std::unique_ptr<NetSession> session, Poller& poller,
                        const sockaddr_in& address, Connector connector);

protected:
    // On the network thread, with no lock held. After OnAbort or OnClose the session is deleted.
    virtual void OnOpen(const Connector& connector, const std::string& peer) = 0;
    virtual void OnAbort(const Connector& connector) = 0;
    // An exception closes the session with its text.
    virtual void OnRecv(const Octets& bytes) = 0;
    virtual void OnClose() = 0;

private:
    friend class ActiveIO;
    friend class StreamIO;

    void received(Octets bytes);
    void write(int socket);
    void fail(const std::string& text);
    bool finished() const;

    std::atomic<uint64_t> bytesSent_{0};
    std::atomic<uint64_t> bytesReceived_{0};

    mutable std::mutex lock_;  // guards all below
    PollIO* io_ = nullptr;
    std::unique_ptr<Security> input_;
    std::unique_ptr<Security> output_;
    std::deque<Octets> queue_;  // frames not transformed yet
    Octets outgoing_;           // transformed and not written yet
    bool closing_ = false;
    std::string closeText_;
};

}  // namespace ZERU
