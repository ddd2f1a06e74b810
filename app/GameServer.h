// Starts the demo's game server for the desktop program. The constructors throw std::runtime_error
// when the server does not start.
#pragma once

#include <sys/types.h>

#include <chrono>
#include <cstdint>
#include <string>

namespace app {

// A connection to the server that programs on this machine share. The server usually ends with its
// last connection, so this object keeps it running.
class SharedServer {
public:
    explicit SharedServer(const std::string& program);
    ~SharedServer();
    SharedServer(const SharedServer&) = delete;
    SharedServer& operator=(const SharedServer&) = delete;

private:
    int connection_ = -1;
};

// A server for this program alone, on a free port. Its time passes only during stepTo()
// (demo/server/Lockstep.h). Its messages arrive after the delay.
class OwnServer {
public:
    explicit OwnServer(const std::string& program, std::chrono::milliseconds delay = {});
    ~OwnServer();
    OwnServer(const OwnServer&) = delete;
    OwnServer& operator=(const OwnServer&) = delete;

    int port() const { return port_; }

    // Lets the server's time pass until this many milliseconds after its start. On return the
    // server has handled all that the game has sent, and the messages that it has sent are ready
    // for the game's next frame. The server's errors are reported as flaws.
    void stepTo(int64_t milliseconds);

private:
    void end();

    const std::chrono::milliseconds delay_;
    int channel_ = -1;  // the server's standard input and output
    pid_t process_ = 0;
    int port_ = 0;
};

}  // namespace app
