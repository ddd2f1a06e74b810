/*
 * Keeps the open logins by number and routes connection events and messages to them. Before a
 * session exists, a login is found by the owner number in the connector; afterwards by its
 * session. The lookups return a shared_ptr and release the lock, so a login stays alive while it
 * is used, even if another thread removes it.
 */
#include "net/LoginManager.h"

#include "net/LoginImpl.h"

namespace authc {

std::shared_ptr<LoginImpl> LoginManager::newLogin(const Login::Param& param, ILoginUI& ui) {
    std::lock_guard lock(lock_);
    auto login = std::make_shared<LoginImpl>(++lastId_, param, ui);
    logins_.emplace(lastId_, login);
    return login;
}

void LoginManager::removeLogin(uint64_t login) {
    std::lock_guard lock(lock_);
    logins_.erase(login);
}

void LoginManager::removeAllLogins() {
    std::lock_guard lock(lock_);
    logins_.clear();
}

std::shared_ptr<LoginImpl> LoginManager::findLogin(uint64_t login) {
    std::lock_guard lock(lock_);
    auto found = logins_.find(login);
    return found == logins_.end() ? nullptr : found->second;
}

std::shared_ptr<LoginImpl> LoginManager::findLoginOfSession(unsigned session) {
    std::lock_guard lock(lock_);
    for (const auto& [id, login] : logins_) {
        // A login that has not connected yet holds 0, while session numbers start at 1.
        if (login->GetSessionID() == session) return login;
    }
    return nullptr;
}

void LoginManager::OnAddSession(unsigned session, const ZERU::Connector& connector,
                                const std::string& peer) {
    auto login = findLogin(connector.owner);
    // The login may have been closed while the connection was being made. Nobody would use the
    // session then.
    if (!login || !login->connected(session, peer)) {
        Close(session, "OnAddSession: Login has closed");
    }
}

void LoginManager::OnDelSession(unsigned session, const std::string& closeText) {
    if (auto login = findLoginOfSession(session)) {
        // After LoginImpl::close(), the lookup finds nothing, so a closing that the game requested
        // itself is not reported.
        login->dispatch(this, session,
                        std::make_unique<AuthError>(login->getId(), eNet, 0, closeText));
    }
}

void LoginManager::AbortSession(const ZERU::Connector& connector) {
    if (auto login = findLogin(connector.owner)) {
        // No session was ever opened, hence the 0. The event carries the login number instead.
        login->dispatch(
            this, 0,
            std::make_unique<AuthError>(login->getId(), eConnect, connector.code, connector.text));
    }
}

void LoginManager::Dispatch(unsigned session, std::unique_ptr<aio::Protocol> message) {
    auto login = findLoginOfSession(session);
    if (!login) return Close(session, "Dispatch: Login has closed");
    login->dispatch(this, session, std::move(message));
}

}  // namespace authc
