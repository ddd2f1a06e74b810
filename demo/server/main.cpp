// gameserver: the demo's game server, for players on this machine.
//
//     gameserver [--until-idle]
//
// Says its port once it can be reached, also when another one serves it already. It ends when it is
// stopped, or, if told so, when its last client has gone. Nothing is kept.
#include <atomic>
#include <chrono>
#include <cstring>
#include <filesystem>
#include <future>
#include <iostream>
#include <mutex>
#include <optional>
#include <thread>

#include "config/XMLCONFIG.h"
#include "demo/server/Client.h"
#include "demo/server/World.h"
#include "net/LoginProtocols.h"
#include "net/ServerSession.h"
#include "pfs/CMountManager.h"
#include "platform/Guard.h"
#include "protocols/ProtocolDef.h"
#include "util/StringCover.h"

namespace {

constexpr uint16_t Port = 9310;  // as the demo's server list has it
constexpr int Version = 115;

std::shared_future<void> tables;  // loaded while the first client logs in
std::mutex lock;
std::optional<server::World> world;  // made with the tables, then under the lock
std::atomic<int> clients{0};
std::atomic<int32_t> lastUser{0};
bool endsWhenIdle = false;

int64_t realTime() {
    using namespace std::chrono;
    return duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();
}

void loadTables() {
    const std::string folder = std::filesystem::read_symlink("/proc/self/exe").parent_path();
    static PFSX::CMountManager mounts;
    mounts.ParseMountElement(L"/config", s2ws(folder + "/demo/artres/config"), L"", 0);
    XMLCONFIG::Initialize(L"/config/autoconfig", L"");
    world.emplace(realTime());
}

// Whoever makes the world send to a client that has gone shall not fail for it.
void play(int socket) {
    authc::ServerSession session(socket);
    const std::string account = session.logIn(Version, ++lastUser);
    tables.wait();
    server::Client client(*world, account, [&session](const aio::Protocol& message) {
        platform::guarded("a message", [&] { session.send(message); });
    });
    platform::guarded("a request", [&] {
        while (const auto request = session.receive()) {
            const std::lock_guard held(lock);
            world->advanceTo(realTime());
            platform::guarded("a reply", [&] { client.receive(*request); });
        }
    });
    const std::lock_guard held(lock);
    client.leave();
}

void serve(int socket) {
    platform::guarded("a client", [socket] { play(socket); });
    if (--clients == 0 && endsWhenIdle) std::_Exit(0);
}

}  // namespace

int main(int count, char** arguments) {
    endsWhenIdle = count == 2 && std::strcmp(arguments[1], "--until-idle") == 0;
    if (count > 1 && !endsWhenIdle) {
        std::cerr << "gameserver takes nothing but --until-idle.\n";
        return 2;
    }
    std::unique_ptr<authc::LoopbackListener> listener;
    try {
        listener = std::make_unique<authc::LoopbackListener>(Port);
    } catch (const std::system_error& error) {
        if (error.code().value() != EADDRINUSE) throw;
    }
    std::cout << Port << std::endl;
    if (!listener) return 0;

    authc::RegisterProtocols();
    ProtocolDef::RegisterProtocols();
    tables = std::async(std::launch::async, loadTables);
    for (;;) {
        const bool accepted = platform::guarded("a connection", [&] {
            const int socket = listener->accept();
            ++clients;
            std::thread(serve, socket).detach();
        });
        if (!accepted) std::this_thread::sleep_for(std::chrono::milliseconds(100));  // too many
    }
}
