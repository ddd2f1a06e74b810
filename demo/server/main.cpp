// gameserver: the demo's game server, for players on this machine.
//
//     gameserver [--until-idle | --lockstep]
//
// Prints its port as soon as clients can connect, and then runs until it is stopped. It stores
// nothing. When the port is taken, usually by another such server, it only prints the port and
// ends.
//
// With --until-idle it ends when its last client has gone, or when none has come for 30 s. Ctrl-C
// in the terminal of the program that has started it does not end it.
//
// With --lockstep it serves one play script, on a free port. The server's time begins on a fixed
// day and advances only as its standard input says (Lockstep.h). The server ends when that input
// closes.
#include <unistd.h>

#include <atomic>
#include <chrono>
#include <filesystem>
#include <future>
#include <iostream>
#include <mutex>
#include <optional>
#include <thread>

#include "config/XMLCONFIG.h"
#include "demo/server/Client.h"
#include "demo/server/Lockstep.h"
#include "demo/server/RealTime.h"
#include "demo/server/World.h"
#include "net/LoginProtocols.h"
#include "net/ServerSession.h"
#include "pfs/CMountManager.h"
#include "platform/Guard.h"
#include "protocols/ProtocolDef.h"
#include "util/StringCover.h"

namespace {

using server::Lockstep;
using server::World;

constexpr uint16_t Port = 9310;  // the port in the demo's server list
constexpr uint16_t AnyPort = 0;
constexpr int Version = 115;

// Ready when the tables are loaded. The first clients can log in before that.
std::shared_future<void> tables;
std::mutex lock;
std::optional<World> world;  // created after the tables are loaded; guarded by `lock` from then on
std::optional<Lockstep> lockstep;
std::atomic<int> clients{0};
std::atomic<int32_t> lastUser{0};
bool endsWhenIdle = false;

void loadTables() {
    const std::string folder = std::filesystem::read_symlink("/proc/self/exe").parent_path();
    static PFSX::CMountManager mounts;
    mounts.ParseMountElement(L"/knrp", s2ws(folder + "/demo/artres"), L"", 0);
    // The tables are in the folder "config", or in the package config.pfs.
    mounts.ParseMountElement(L"/config", L"/knrp/config", L"", 0);
    XMLCONFIG::Initialize(L"/config/autoconfig", L"");
    world.emplace(lockstep ? World::FixedStart : server::realTime());
}

void advanceTo(int64_t time) {
    tables.get();
    const std::lock_guard held(lock);
    platform::guarded("a timer", [time] { world->advanceTo(time); });
}

void play(authc::ServerSession& session) {
    const std::string account = session.logIn(Version, ++lastUser);
    tables.get();
    // Catches failures to send, so that the request or timer that has caused the message goes on.
    const auto send = [&session](const aio::Protocol& message) {
        platform::guarded("a client", [&] { session.send(message); });
    };
    server::Client client(*world, account, send, [&session] { session.end(); });
    platform::guarded("a request", [&] {
        while (const auto request = session.receive()) {
            if (!lockstep) advanceTo(server::realTime());
            const std::lock_guard held(lock);
            platform::guarded("a reply", [&] { client.receive(*request); });
        }
    });
    const std::lock_guard held(lock);
    client.leave();
}

void serve(int socket) {
    authc::ServerSession session(socket);
    std::optional<Lockstep::Connection> connection;
    if (lockstep) connection.emplace(*lockstep, session);
    platform::guarded("a client", [&] { play(session); });
    if (--clients == 0 && endsWhenIdle) std::_Exit(0);
}

[[noreturn]] void acceptClients(authc::LoopbackListener& listener) {
    for (;;) {
        const bool accepted = platform::guarded("a connection", [&] {
            const int socket = listener.accept();
            ++clients;
            std::thread(serve, socket).detach();
        });
        // Probably the system has no free socket or thread, so this tries again a little later.
        if (!accepted) std::this_thread::sleep_for(std::chrono::milliseconds(100));
    }
}

[[noreturn]] void followProgram() {
    lockstep->run(std::cin, std::cout,
                  [](int64_t milliseconds) { advanceTo(World::FixedStart + milliseconds); });
    std::_Exit(0);
}

void endUnlessSomebodyComes() {
    std::this_thread::sleep_for(std::chrono::seconds(30));
    if (clients == 0) std::_Exit(0);
}

// Keeps the world's time up to date, even while no client sends a request.
[[noreturn]] void followRealTime() {
    for (;; std::this_thread::sleep_for(std::chrono::milliseconds(200)))
        advanceTo(server::realTime());
}

}  // namespace

int main(int count, char** arguments) {
    const std::string option = count == 2 ? arguments[1] : "";
    endsWhenIdle = option == "--until-idle";
    if (endsWhenIdle) setsid();
    if (option == "--lockstep") lockstep.emplace();
    if (count > 1 && !endsWhenIdle && !lockstep) {
        std::cerr << "gameserver takes nothing but --until-idle or --lockstep.\n";
        return 2;
    }
    std::optional<authc::LoopbackListener> listener;
    try {
        listener.emplace(lockstep ? AnyPort : Port);
    } catch (const std::system_error& error) {
        if (error.code().value() != EADDRINUSE) throw;
    }
    std::cout << (listener ? listener->port() : Port) << std::endl;
    if (!listener) return 0;

    authc::RegisterProtocols();
    ProtocolDef::RegisterProtocols();
    tables = std::async(std::launch::async, loadTables);
    std::thread(lockstep ? followProgram : followRealTime).detach();
    if (endsWhenIdle) std::thread(endUnlessSomebodyComes).detach();
    acceptClients(*listener);
}
