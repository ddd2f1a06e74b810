// Tests the server that the players on this machine share. Ctrl-C must not end it. If another
// program uses its port and says nothing, that is an error.
#include "app/GameServer.h"

#include <gmock/gmock.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <csignal>
#include <filesystem>
#include <fstream>
#include <thread>

#include "net/LoginProtocols.h"
#include "net/ServerSession.h"
#include "tests/platform/Command.h"
#include "tests/TemporaryFolder.h"

namespace app {
namespace {

constexpr const char* Program = BINARY_DIR "/gameserver";
// The port that the server prints when it starts, as a test below checks. The tests connect to it
// directly.
constexpr uint16_t Port = 9310;

// Returns a connected socket, or -1 if nobody accepts connections on the port.
int connectToServer() {
    const int client = socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_port = htons(Port);
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    return connect(client, reinterpret_cast<sockaddr*>(&address), sizeof address) == 0 ? client
                                                                                       : -1;
}

// In a terminal, Ctrl-C sends SIGINT to the whole process group of a command. The shared server
// must go on. Exits with 0 if it still answers.
[[noreturn]] void pressCtrlCAndAskTheServer() {
    // A process group of its own keeps the SIGINT below from the test runner.
    setpgid(0, 0);
    // This process has to survive the signal in order to ask afterwards. A handler is reset to the
    // default when another program is executed, whereas an ignored signal would stay ignored there
    // and hide whether the server protects itself.
    std::signal(SIGINT, [](int) {});
    const SharedServer first(Program);
    const int second = connectToServer();
    char bytes[256];
    // The greeting is read before the signal is sent, so that the later recv waits for the answer
    // to the sign of life.
    const bool isGreeted = recv(second, bytes, sizeof bytes, 0) > 0;
    kill(0, SIGINT);
    const ZERU::Octets signOfLife = zeru::KeepAlive().encode();
    // With MSG_NOSIGNAL a closed connection gives an error instead of a SIGPIPE that would end
    // this process.
    send(second, signOfLife.begin(), signOfLife.size(), MSG_NOSIGNAL);
    const bool isAnswered = recv(second, bytes, sizeof bytes, 0) > 0;
    _exit(isGreeted && isAnswered ? 0 : 1);
}

TEST(SharedServerTest, GoesOnWhenThePlayerWhoCameFirstPressesCtrlC) {
    EXPECT_EXIT(pressCtrlCAndAskTheServer(), testing::ExitedWithCode(0), "");
}

// Here, 30 s pass in one.
TEST(SharedServerTest, EndsOnlyWhenNobodyComes) {
#if defined(__SANITIZE_ADDRESS__) || defined(__SANITIZE_THREAD__)
    // The test preloads a library into the programs it starts, which collides with a sanitizer's
    // demand to be loaded first.
    GTEST_SKIP() << "no library is loaded before that of the sanitizer";
#endif
    const TemporaryFolder folder;
    const std::string clock = folder.path / "clock.so";
    // Replaces the nanosleep of the server: whole seconds are divided by 30, the fraction stays.
    // It calls clock_nanosleep, because calling nanosleep would lead back to itself.
    std::ofstream(folder.path / "clock.cpp") << R"(
        #include <ctime>
        extern "C" int nanosleep(const timespec* time, timespec* left) {
            const timespec less{time->tv_sec / 30, time->tv_nsec};
            return clock_nanosleep(CLOCK_REALTIME, 0, &less, left);
        })";
    ASSERT_EQ(platform::outputOf("c++ -shared -fPIC '" + (folder.path / "clock.cpp").string() +
                                 "' -o '" + clock + "' 2>&1"),
              "");
    setenv("LD_PRELOAD", clock.c_str(), 1);
    // The expected text is the port, then the exit code 0. A server that does not end is stopped
    // by timeout after 20 seconds, which gives another code.
    EXPECT_EQ(platform::outputOf("timeout 20 '" + std::string(Program) + "' --until-idle; echo $?"),
              std::to_string(Port) + "\n0\n");
    const SharedServer server(Program);
    unsetenv("LD_PRELOAD");
    // For the server's long sleeps, 1.5 s count as about 45 s. It must still be there, because
    // `server` lives on.
    std::this_thread::sleep_for(std::chrono::milliseconds(1500));
    EXPECT_GE(connectToServer(), 0);
}

TEST(SharedServerTest, AnotherProgramOnItsPortThatSaysNothingIsAnError) {
    const authc::LoopbackListener silent;
    const std::string port = std::to_string(silent.port());
    const TemporaryFolder folder;
    const std::filesystem::path program = folder.path / "gameserver";
    // A script takes the place of the server and prints the port of the silent listener. A
    // connection to that port succeeds, but no greeting comes, and the error has to name the port.
    std::ofstream(program) << "#!/bin/sh\necho " << port << '\n';
    std::filesystem::permissions(program, std::filesystem::perms::owner_all);
    EXPECT_THAT([&] { SharedServer server(program); },
                testing::ThrowsMessage<std::runtime_error>(testing::HasSubstr(port)));
}

}  // namespace
}  // namespace app
