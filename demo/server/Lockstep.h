// Keeps the server in step with one program that plays without a screen, so that what the program
// sees does not depend on the speed of the machine. Before each frame the program writes a line:
//
//     MILLISECONDS CONNECTIONS BYTES
//
// which is the time since its start, how many connections it has made, and what it has sent on the
// last of them, or -1 when that is closed. The server deals with all of this, lets the time pass,
// and answers
//
//     BYTES ERRORS
//
// with what it has sent on that connection, or -1 when it is closed, and the errors of its log.
#pragma once

#include <condition_variable>
#include <cstdint>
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
        Lockstep& lockstep_;
        const authc::ServerSession& session_;
    };

    // Answers the program's lines until there are no more.
    void run(std::istream& input, std::ostream& output,
             const std::function<void(int64_t milliseconds)>& advanceTo);

private:
    static constexpr int64_t Closed = -1;

    void waitFor(unsigned connections, int64_t bytes);
    int64_t bytesSent();

    std::mutex lock_;  // guards all below
    std::condition_variable changed_;
    unsigned come_ = 0;
    unsigned gone_ = 0;
    const authc::ServerSession* last_ = nullptr;
    int64_t dealtWith_ = Closed;  // bytes of the last client, once it has been greeted
};

}  // namespace server
