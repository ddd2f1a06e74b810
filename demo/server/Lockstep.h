// Keeps the server in step with one program that plays a script, so that even on a slow machine no
// answer of the server is late. Before each frame the program writes a line:
//
//     MILLISECONDS CONNECTIONS BYTES DELAY
//
// These are the time since the program's start, the number of connections that it has made, the
// bytes that it has sent on the last of them (-1: closed), and the milliseconds that each message
// of the server takes to arrive. The server handles all these bytes, advances its time, and answers
//
//     BYTES ERRORS
//
// with the bytes that it has sent on that connection (-1: closed) and the new errors in its log.
#pragma once

#include <condition_variable>
#include <cstdint>
#include <deque>
#include <functional>
#include <iosfwd>
#include <mutex>

#include "net/ServerSession.h"

namespace server {

class Lockstep {
public:
    // Tells the lockstep about a session. The session's thread destroys this object when all its
    // work for the session is done, just before the session itself.
    class Connection {
    public:
        Connection(Lockstep& lockstep, authc::ServerSession& session);
        ~Connection();
        Connection(const Connection&) = delete;
        Connection& operator=(const Connection&) = delete;

    private:
        friend class Lockstep;

        struct Message {
            int64_t leaves;
            ZERU::Octets bytes;
        };

        void sendWhatLeaves();

        Lockstep& lockstep_;
        authc::ServerSession& session_;
        // lockstep_.lock_ guards dealtWith_ and held_. dealtWith_ is the number of the client's
        // bytes that are handled, or Closed until the session first waits for bytes.
        int64_t dealtWith_ = Closed;
        std::deque<Message> held_;
    };

    // Reads lines from `input` and writes an answer to each to `output`, until `input` ends.
    void run(std::istream& input, std::ostream& output,
             const std::function<void(int64_t milliseconds)>& advanceTo);

private:
    static constexpr int64_t Closed = -1;

    void waitFor(unsigned connections, int64_t bytes);
    void setTime(int64_t milliseconds, int64_t delay);
    // Sends the messages that are due on the last connection. Returns the number of bytes sent
    // there so far, or Closed when that connection is not open.
    int64_t deliver();

    std::mutex lock_;  // guards all below
    std::condition_variable changed_;
    unsigned come_ = 0;
    unsigned gone_ = 0;
    Connection* last_ = nullptr;
    int64_t now_ = 0;
    int64_t delay_ = 0;
};

}  // namespace server
