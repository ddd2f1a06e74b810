#include "app/GameServer.h"

#include <fcntl.h>
#include <netinet/in.h>
#include <spawn.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cstdlib>
#include <stdexcept>

namespace app {
namespace {

// The port that the server says when it can be reached; 0 when it does not start. It lives on after
// this program, which may have started it for others too, so it takes nothing else of it.
int start(const std::string& program) {
    int output[2];
    if (pipe2(output, O_CLOEXEC) != 0) return 0;
    posix_spawn_file_actions_t files;
    posix_spawn_file_actions_init(&files);
    posix_spawn_file_actions_adddup2(&files, output[1], STDOUT_FILENO);
    posix_spawn_file_actions_addopen(&files, STDIN_FILENO, "/dev/null", O_RDONLY, 0);
    posix_spawn_file_actions_addopen(&files, STDERR_FILENO, "/dev/null", O_WRONLY, 0);
    std::string name = program;
    std::string option = "--until-idle";
    char* const arguments[] = {name.data(), option.data(), nullptr};
    pid_t server = 0;
    posix_spawn(&server, program.c_str(), &files, nullptr, arguments, environ);
    posix_spawn_file_actions_destroy(&files);
    close(output[1]);

    char port[16] = "";
    const bool says = read(output[0], port, sizeof port - 1) > 0;
    close(output[0]);
    return says ? std::atoi(port) : 0;
}

// A server that is just ending takes the connection, but says nothing.
int connectTo(int port) {
    const int connection = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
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

}  // namespace

GameServer::GameServer(const std::string& program) {
    constexpr int tries = 5;
    for (int i = 0; connection_ < 0 && i < tries; ++i)
        if (const int port = start(program)) connection_ = connectTo(port);
    if (connection_ < 0)
        throw std::runtime_error("The game server \"" + program + "\" does not start.");
}

GameServer::~GameServer() {
    close(connection_);
}

}  // namespace app
