// Lets the network thread wait for its sockets.
#pragma once

#include <sys/epoll.h>

#include <cstdint>
#include <memory>
#include <mutex>
#include <unordered_map>
#include <vector>

namespace ZERU {

class PollIO;

// Waits for sockets on the network thread. Other threads may change at any time what it waits for.
// The changes take effect at the start of the next Poll().
class Poller {
public:
    Poller();
    ~Poller();
    Poller(const Poller&) = delete;
    Poller& operator=(const Poller&) = delete;

    void Register(std::unique_ptr<PollIO> io);
    // Ends the current wait. If there is none, the next wait ends at once.
    void WakeUp();

    // Applies the changes, waits for at most `milliseconds` (-1: without a limit), and calls the
    // objects whose sockets are ready.
    void Poll(int milliseconds);
    // Deletes all objects. Called after the network thread has ended.
    void CloseAll();

private:
    friend class PollIO;

    void change(PollIO& io, uint32_t interest, bool closing);
    void noteChange(PollIO& io);
    void applyChanges();

    const int epoll_;
    const int alarm_;
    // guards all members below, and interest_, closing_ and changed_ of each PollIO
    std::mutex lock_;
    std::unordered_map<PollIO*, std::unique_ptr<PollIO>> objects_;
    std::vector<PollIO*> changed_;
    bool waiting_ = false;
};

// A socket that the network thread watches. Derived classes define what happens when it is ready.
// The poller owns the object from Register() on. It deletes the object in the next Poll() after
// Close(), or in CloseAll().
class PollIO {
public:
    enum : uint32_t { READ = EPOLLIN, WRITE = EPOLLOUT };

    // Takes ownership of the descriptor.
    PollIO(Poller& poller, int descriptor, uint32_t interest);
    virtual ~PollIO();
    PollIO(const PollIO&) = delete;
    PollIO& operator=(const PollIO&) = delete;

    // Any thread may call these. From PermitSend() to SendFinish(), PollOut() is called whenever
    // the socket can take data.
    void PermitSend() { poller_.change(*this, READ | WRITE, false); }
    void SendFinish() { poller_.change(*this, READ, false); }
    void Close() { poller_.change(*this, 0, true); }

protected:
    // When the socket is ready, the network thread calls PollIn (to read, or after an error), then
    // PollOut (to write), and finally PollClose. If one of them throws, the next ones are not
    // called, and the socket is closed.
    virtual void PollIn() = 0;
    virtual void PollOut() {}
    virtual void PollClose() {}

    int descriptor() const { return descriptor_; }
    // Hands ownership of the descriptor to the caller. The poller no longer watches it.
    int release();

    Poller& poller_;

private:
    friend class Poller;

    void handle(uint32_t events);

    int descriptor_;
    bool watched_ = false;
    // The poller's lock guards these.
    uint32_t interest_;
    bool closing_ = false;
    bool changed_ = false;
};

}  // namespace ZERU
