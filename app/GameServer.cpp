#include "app/GameServer.h"

#include <fcntl.h>
#include <netinet/in.h>
#include <spawn.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdlib>
#include <sstream>
#include <stdexcept>
#include <thread>

#include "net/LoginManager.h"
#include "platform/Flaws.h"

namespace app {
namespace {

using Traffic = aio::Manager::Traffic;

constexpr int64_t Closed = -1;

enum class Log { Shown, Dropped };

struct Process {
    pid_t id = 0;      // 0 when it has not started
    int channel = -1;  // to its standard input and output
};

Process start(std::string program, std::string option, Log log) {
    int ends[2];
    if (socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, ends) != 0) return {};
    posix_spawn_file_actions_t files;
    posix_spawn_file_actions_init(&files);
    posix_spawn_file_actions_adddup2(&files, ends[1], STDIN_FILENO);
    posix_spawn_file_actions_adddup2(&files, ends[1], STDOUT_FILENO);
    if (log == Log::Dropped)
        posix_spawn_file_actions_addopen(&files, STDERR_FILENO, "/dev/null", O_WRONLY, 0);
    char* const arguments[] = {program.data(), option.data(), nullptr};
    pid_t id = 0;
    if (posix_spawn(&id, program.c_str(), &files, nullptr, arguments, environ) != 0) id = 0;
    posix_spawn_file_actions_destroy(&files);
    close(ends[1]);
    return {id, ends[0]};
}

// Reads the server's next line. Empty when the server has ended.
std::string readLine(int channel) {
    std::string line;
    while (line.empty() || line.back() != '\n') {
        char bytes[256];
        const ssize_t count = read(channel, bytes, sizeof bytes);
        if (count <= 0) return {};
        line.append(bytes, size_t(count));
    }
    return line;
}

// Returns the connection once the server has sent its greeting, otherwise -1. An accepted
// connection alone proves nothing: the server may be about to end, or another program may have
// taken the port.
int connectTo(int port) {
    constexpr timeval LongestSilence{2, 0};
    const int connection = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    setsockopt(connection, SOL_SOCKET, SO_RCVTIMEO, &LongestSilence, sizeof LongestSilence);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_port = htons(uint16_t(port));
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    char greeting = 0;
    if (connect(connection, reinterpret_cast<sockaddr*>(&address), sizeof address) == 0 &&
        recv(connection, &greeting, 1, 0) == 1)
        return connection;
    close(connection);
    return -1;
}

std::runtime_error doesNotStart(const std::string& program) {
    return std::runtime_error("The game server \"" + program + "\" does not start.");
}

// Waits until no connection is being opened or closed, and the traffic passes the test.
template <class Test> Traffic waitForTraffic(Test test) {
    for (;; std::this_thread::sleep_for(std::chrono::microseconds(50))) {
        authc::LoginManager* const manager = authc::getLoginManager();
        const Traffic traffic = manager ? manager->traffic() : Traffic();
        if (traffic.isSettled() && test(traffic)) return traffic;
    }
}

}  // namespace

// The server's process is not waited for: it can outlive this program, since other programs may use
// the same server.
SharedServer::SharedServer(const std::string& program) {
    constexpr int Tries = 5;
    int port = 0;
    for (int i = 0; connection_ < 0 && i < Tries; ++i) {
        const Process server = start(program, "--until-idle", Log::Dropped);
        port = std::atoi(readLine(server.channel).c_str());
        close(server.channel);
        if (port != 0) connection_ = connectTo(port);
    }
    if (connection_ >= 0) return;
    if (port == 0) throw doesNotStart(program);
    throw std::runtime_error("No game server answers on port " + std::to_string(port) +
                             ". Another program may use it.");
}

SharedServer::~SharedServer() {
    close(connection_);
}

OwnServer::OwnServer(const std::string& program, std::chrono::milliseconds delay) : delay_(delay) {
    const Process server = start(program, "--lockstep", Log::Shown);
    channel_ = server.channel;
    process_ = server.id;
    port_ = std::atoi(readLine(channel_).c_str());
    if (port_ != 0) return;
    end();
    throw doesNotStart(program);
}

OwnServer::~OwnServer() {
    end();
}

// The server ends when its standard input closes.
void OwnServer::end() {
    close(channel_);
    if (process_ != 0) waitpid(process_, nullptr, 0);
}

void OwnServer::stepTo(int64_t milliseconds) {
    const Traffic traffic = waitForTraffic([](const Traffic&) { return true; });
    const std::string step = std::to_string(milliseconds) + ' ' +
                             std::to_string(traffic.connections) + ' ' +
                             std::to_string(traffic.isOpen ? int64_t(traffic.sent) : Closed) + ' ' +
                             std::to_string(delay_.count()) + '\n';
    send(channel_, step.data(), step.size(), MSG_NOSIGNAL);

    std::istringstream answer(readLine(channel_));
    int64_t bytes = 0;
    if (!(answer >> bytes)) throw std::runtime_error("The game server has ended.");
    if (std::string errors; std::getline(answer >> std::ws, errors))
        platform::reportFlaw("in the server, " + errors, platform::Flaw::Error);
    waitForTraffic([bytes](const Traffic& now) {
        return !now.isOpen || (bytes != Closed && int64_t(now.received) >= bytes);
    });
}

}  // namespace app
