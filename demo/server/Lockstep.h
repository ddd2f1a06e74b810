// Keeps the server in step with one program that plays without a screen, so that what the program
// sees does not depend on the speed of the machine. Before each frame the program writes a line:
//
//     MILLISECONDS CONNECTIONS BYTES DELAY
//
// which is the time since its start, how many connections it has made, what it has sent on the last
// of them, or -1 when that is closed, and how many milliseconds the server's messages are to be on
// their way. The server deals with all of this, lets the time pass, and answers
//
//     BYTES ERRORS
//
// with what has left it on that connection, or -1 when it is closed, and the errors of its log.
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
    // Stands for a session while its thread serves it, up to the last thing that the thread does
    // for it.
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
        // Guarded by the lock of the above.
        int64_t dealtWith_ = Closed;  // bytes of the client, once it has been greeted
        std::deque<Message> held_;
    };

    // Answers the program's lines until there are no more.
    void run(std::istream& input, std::ostream& output,
             const std::function<void(int64_t milliseconds)>& advanceTo);

private:
    static constexpr int64_t Closed = -1;

    void waitFor(unsigned connections, int64_t bytes);
    void setTime(int64_t milliseconds, int64_t delay);
    // Answers what has left the server for the last client.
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
