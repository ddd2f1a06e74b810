#pragma once

#include "net/Login.h"
#include "net/Manager.h"

namespace authc {

class LoginImpl;

// Manages the client's connections. Each belongs to the login that has requested it.
class LoginManager final : public aio::Manager {
public:
    using aio::Manager::Manager;

    std::shared_ptr<LoginImpl> newLogin(const Login::Param& param, ILoginUI& ui);
    void removeLogin(uint64_t login);
    // Messages and events that arrive after this no longer reach the logins.
    void removeAllLogins();

    // These return null when there is no such login, or it has been closed.
    std::shared_ptr<LoginImpl> findLogin(uint64_t login);
    std::shared_ptr<LoginImpl> findLoginOfSession(unsigned session);

    ZERU::Timer& timer() { return engine_.timer(); }

private:
    void OnAddSession(unsigned session, const ZERU::Connector& connector,
                      const std::string& peer) override;
    void OnDelSession(unsigned session, const std::string& closeText) override;
    void AbortSession(const ZERU::Connector& connector) override;
    void Dispatch(unsigned session, std::unique_ptr<aio::Protocol> message) override;

    std::mutex lock_;
    std::map<uint64_t, std::shared_ptr<LoginImpl>> logins_;
    uint64_t lastId_ = 0;
};

// Returns null before startup() and after cleanup().
LoginManager* getLoginManager();

}  // namespace authc
