/*
 * Holds the process's single network and a message queue behind free functions. startup() creates
 * the engine and the login manager, and cleanup() destroys them; outside that time, lookups return
 * null. Queued messages wait until some thread calls ProcessProtocol(), which handles them in
 * order of arrival.
 */
#include "net/Login.h"

#include "net/LoginImpl.h"
#include "net/LoginManager.h"

namespace authc {
namespace {

struct Network {
    ~Network() {
        logins.removeAllLogins();
        engine.cleanup();
    }

    // The engine must be declared first, because `logins` takes a reference to it and has to be
    // destroyed before it.
    aio::Engine engine;
    LoginManager logins{engine};
};

std::unique_ptr<Network> network;

struct ProtocolQueue {
    struct Item {
        aio::Manager* manager;
        unsigned session;
        std::unique_ptr<aio::Protocol> message;
    };

    // Emptying the queue in one go frees the lock before processing, so a handler may push
    // messages; they wait for the next call.
    std::vector<Item> takeAll() {
        std::lock_guard guard(lock);
        return std::exchange(items, {});
    }

    std::mutex lock;
    std::vector<Item> items;
};

ProtocolQueue queue;

}  // namespace

LoginManager* getLoginManager() {
    return network ? &network->logins : nullptr;
}

void startup() {
    RegisterProtocols();
    network = std::make_unique<Network>();
    network->engine.startup();
}

void cleanup() {
    if (!network) return;
    // This ends the network thread, so the message types are unregistered only after it has
    // stopped.
    network.reset();
    UnregisterProtocols();
}

Login* newLogin(const Login::Param& param, ILoginUI& ui) {
    return network ? network->logins.newLogin(param, ui)->keep() : nullptr;
}

Login* getLogin(uint64_t id) {
    return network ? network->logins.findLogin(id).get() : nullptr;
}

void PushProtocol(aio::Manager* manager, unsigned session, aio::Protocol* message) {
    std::lock_guard lock(queue.lock);
    queue.items.push_back({manager, session, std::unique_ptr<aio::Protocol>(message)});
}

void ProcessProtocol() {
    for (const auto& item : queue.takeAll()) item.message->Process(item.manager, item.session);
}

void ProcessProtocol(IProcessProtocol& processor) {
    for (const auto& item : queue.takeAll()) {
        processor.Process(item.manager, item.session, item.message.get());
    }
}

}  // namespace authc
