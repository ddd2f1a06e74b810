// How the network thread watches its sockets.
#pragma once

#include <sys/epoll.h>

#include <cstdint>
#include <memory>
#include <mutex>
#include <unordered_map>
#include <vector>

namespace ZERU {

class PollIO;

// Waits for sockets on the network thread. Other threads change what is watched at any time; the
// changes are applied together at the start of the next turn.
class Poller {
public:
    Poller();
    ~Poller();
    Poller(const Poller&) = delete;
    Poller& operator=(const Poller&) = delete;

    void Register(std::unique_ptr<PollIO> io);
    // Ends the running wait, or else the next one.
    void WakeUp();

    // One turn: applies the changes, waits, and lets the objects that are ready work.
    void Poll(int milliseconds);
    // Deletes every object, once the network thread has ended.
    void CloseAll();

private:
    friend class PollIO;

    void change(PollIO& io, uint32_t interest, bool closing);
    void noteChange(PollIO& io);
    void applyChanges();

    const int epoll_;
    const int alarm_;
    std::mutex lock_;  // guards all below, and each object's wishes
    std::unordered_map<PollIO*, std::unique_ptr<PollIO>> objects_;
    std::vector<PollIO*> changed_;
    bool waiting_ = false;
};

// A descriptor that the network thread watches, and what is done when it is ready. The poller owns
// it from Register until the turn after Close.
class PollIO {
public:
    enum : uint32_t { READ = EPOLLIN, WRITE = EPOLLOUT };

    // Takes the descriptor over.
    PollIO(Poller& poller, int descriptor, uint32_t interest);
    virtual ~PollIO();
    PollIO(const PollIO&) = delete;
    PollIO& operator=(const PollIO&) = delete;

    // Any thread.
    void PermitSend() { poller_.change(*this, READ | WRITE, false); }
    void SendFinish() { poller_.change(*this, READ, false); }
    void Close() { poller_.change(*this, 0, true); }

protected:
    // On the network thread. PollIn also hears of errors; PollClose comes after either.
    virtual void PollIn() = 0;
    virtual void PollOut() {}
    virtual void PollClose() {}

    int descriptor() const { return descriptor_; }
    // Gives the descriptor away; nothing is watched from then on.
    int release();

    Poller& poller_;

private:
    friend class Poller;

    void handle(uint32_t events);

    int descriptor_;
    bool watched_ = false;
    // Guarded by the poller's lock.
    uint32_t interest_;
    bool closing_ = false;
    bool changed_ = false;
};

}  // namespace ZERU
