#pragma once

#include <atomic>
#include <memory>
#include <mutex>
#include <optional>

#include "net/CLogin.h"
#include "net/Engine.h"
#include "net/LoginProtocols.h"

namespace authc {

class LoginManager;

// The implementation of a login. A function that handles a server message may call the game only as
// its last step, since the game may close the login in that call.
class LoginImpl final : public Login, public std::enable_shared_from_this<LoginImpl> {
public:
    LoginImpl(uint64_t id, const Param& param, ILoginUI& ui);

    // Keeps this object alive until close().
    Login* keep();

    uint64_t getId() const override { return id_; }
    void start() override;
    void close() override;

    void sendMatrixCardResponse(int first, int second, int third) override;
    void sendHandSetResponse(int answer) override;
    void sendPhoneTokenResponse(int answer) override { sendHandSetResponse(answer); }

    void InstantAddCash(const std::string& first, const std::string& second) override;
    void GetUserCoupon() override;
    void CouponExchange(int first, int second, int third, int fourth) override;
    void SSOGetTicket(const SSOGetTicketInfo& info) override;
    int send(const aio::Protocol& message) override;

    bool getAddiction(Addiction& addiction) const override;
    bool getServerInfo(ServerInfo& info) const override;
    int getServerVersion() const override { return param_.version; }
    int getSecureLevel() const override { return secureLevel_; }
    int getServerPing() const override { return ping_; }
    std::string getHostAddress() const override;
    bool IsCanEnterWorld() const override { return true; }
    unsigned GetSessionID() const override { return session_; }
    void setupKeepAlive(int milliseconds) override;

    // These two are called on the network thread. connected() returns false when the login has been
    // closed meanwhile.
    bool connected(unsigned session, const std::string& peer);
    void dispatch(aio::Manager* manager, unsigned session, std::unique_ptr<aio::Protocol> message);

    // Called by the Process functions of the messages.
    void ProcessChallenge(const zeru::Challenge& challenge);
    void ProcessKeyExchange(const zeru::KeyExchange& exchange);
    void ProcessMatrixChallenge(const zeru::MatrixChallenge& challenge);
    void handle(const zeru::OnlineAnnounce& online);
    void handle(const zeru::KeepAlive& echo);
    void handle(const zeru::AddictionControl& control) { addiction_ = control; }
    ILoginUI& ui() { return *ui_; }

private:
    // The progress of the login. Challenge, KeyExchange and OnlineAnnounce are each allowed at one
    // step only. Between Challenge and OnlineAnnounce, the server may also ask for a second factor.
    enum Step { CONNECTED, CHALLENGED, KEYED, ONLINE, OVER };

    bool advance(Step from, Step to);
    // Ends the connection, and reports the reason to the game.
    void end(Action action, int code, const std::string& text);
    // like send(), but works even before the login is complete
    bool sendAtAnyStep(const aio::Protocol& message);
    void sendMatrixAnswer(bool asked, int answer);

    const uint64_t id_;
    Param param_;  // without user name and password
    LOGINBASE::CLogin credentials_;
    std::shared_ptr<LoginImpl> self_;  // keeps this object alive until close()

    Step step_ = CONNECTED;
    uint32_t secondFactor_ = 0;
    std::optional<ServerInfo> serverInfo_;
    std::optional<zeru::AddictionControl> addiction_;
    int secureLevel_ = 0;
    int ping_ = 0;
    std::shared_ptr<ZERU::Timer::Observer> keepAlive_;

    // The network thread reads ui_, and writes peer_ and session_, while it holds this lock.
    mutable std::mutex lock_;
    ILoginUI* ui_;
    std::string peer_;
    std::atomic<unsigned> session_{0};
};

}  // namespace authc
