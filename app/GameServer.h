// The demo's game server, as the program beside it needs it. Both kinds throw std::runtime_error
// when it cannot be started.
#pragma once

#include <sys/types.h>

#include <chrono>
#include <cstdint>
#include <string>

namespace app {

// Keeps the server running, which may serve other programs too: it ends with its last client, and
// this is one.
class SharedServer {
public:
    explicit SharedServer(const std::string& program);
    ~SharedServer();
    SharedServer(const SharedServer&) = delete;
    SharedServer& operator=(const SharedServer&) = delete;

private:
    int connection_ = -1;
};

// A server that serves this program alone, on a free port, and whose time passes only when it is
// told to (demo/server/Lockstep.h). Its messages are on their way for the delay.
class OwnServer {
public:
    explicit OwnServer(const std::string& program, std::chrono::milliseconds delay = {});
    ~OwnServer();
    OwnServer(const OwnServer&) = delete;
    OwnServer& operator=(const OwnServer&) = delete;

    int port() const { return port_; }

    // Lets the server's time pass up to this moment. Then it has dealt with all that the game has
    // sent, and its messages wait for the game's next frame. Its errors are reported as flaws.
    void stepTo(int64_t milliseconds);

private:
    void end();

    const std::chrono::milliseconds delay_;
    int channel_ = -1;  // its standard input and output
    pid_t process_ = 0;
    int port_ = 0;
};

}  // namespace app
