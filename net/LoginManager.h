#pragma once

#include "net/Login.h"
#include "net/Manager.h"

namespace authc {

class LoginImpl;

// The client's sessions, each of which belongs to the login that asked for its connection.
class LoginManager final : public aio::Manager {
public:
    using aio::Manager::Manager;

    std::shared_ptr<LoginImpl> newLogin(const Login::Param& param, ILoginUI& ui);
    void removeLogin(uint64_t login);
    // From here on no login hears of its connection.
    void removeAllLogins();

    // Null when there is none, or none any more.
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

// Null before startup and after cleanup.
LoginManager* getLoginManager();

}  // namespace authc
