// A single connection that transfers bytes. The messages are handled in Protocol.h and Manager.h.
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

// A request to connect. It is passed on to OnOpen or OnAbort.
struct Connector {
    std::string host;
    std::string service;          // the port number as a text
    std::string fallbackAddress;  // an IPv4 address, used when the host name cannot be resolved
    int code = 0;                 // a number that the caller chooses; OnAbort gets it
    std::string text;             // the reason when the connection fails
    uint64_t owner = 0;
};

// Sends frames and receives bytes. Each direction has its own transform, such as encryption. A
// frame is transformed when it is written, not when it is queued.
class NetSession {
public:
    NetSession();
    virtual ~NetSession() = default;

    // Any thread may call these functions. Send returns false for an empty frame, or when the
    // session is closing.
    bool Send(Octets frame);
    void SetISecurity(Security::Type type, const Octets& key);
    void SetOSecurity(Security::Type type, const Octets& key);
    // Closes the connection after all queued frames are written. If this is called several times,
    // the first text is kept as the reason.
    void Close(const std::string& text);
    std::string getCloseInfo() const;
    bool isClosing() const;
    // bytesSent() counts the bytes of all frames that Send() has accepted. bytesReceived() counts
    // the bytes that OnRecv() has handled, in the form in which they arrived.
    uint64_t bytesSent() const { return bytesSent_; }
    uint64_t bytesReceived() const { return bytesReceived_; }

    // Starts to connect. OnOpen or OnAbort reports the result. Called on the network thread.
    static void Connect(std::unique_ptr<NetSession> session, Poller& poller,
                        const sockaddr_in& address, Connector connector);

protected:
    // These are called on the network thread, with no lock held. After OnAbort or OnClose, the
    // session is deleted. When the network thread has ended, Poller::CloseAll() calls OnClose for
    // each open session. It deletes a session that is still connecting, and calls none of these
    // functions for it.
    virtual void OnOpen(const Connector& connector, const std::string& peer) = 0;
    virtual void OnAbort(const Connector& connector) = 0;
    // If this throws, the session is closed with the exception's text.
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

    mutable std::mutex lock_;  // guards all members below
    PollIO* io_ = nullptr;
    std::unique_ptr<Security> input_;
    std::unique_ptr<Security> output_;
    std::deque<Octets> queue_;  // frames that are not transformed yet
    Octets outgoing_;           // bytes that are transformed, but not written yet
    bool closing_ = false;
    std::string closeText_;
};

}  // namespace ZERU
