#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "game/shell/CWaitingState.h"
#include "net/Login.h"

namespace KNRP {

// The game's end of the session with a game server. Requests that name a reply put the game into
// its waiting state; messages that arrive are processed on the main thread, one after another.
class CNetConnection : public authc::ILoginUI {
public:
    struct Server {
        std::wstring name;
        std::string host;
        std::string port;
    };

    // Begins to connect. The session text is a secret of the player's account.
    CNetConnection(const std::string& userId, const std::string& session, const Server& server);
    ~CNetConnection() override;

    // 1 when it is on its way, or its answer is there already. In the first case the game waits
    // for the reply, if that has a number.
    int send(const aio::Protocol& message, int reply);
    // Whether the role has entered the world on this connection, which a new one has yet to do.
    bool IsInWorld() const { return m_bInWorld; }
    const std::string& GetAddress() const { return m_address; }  // host:port, for the log
    void SetInWorld() { m_bInWorld = true; }
    // Ends the session as if the network had failed.
    void Drop();
    void sendMatrixCardResponse(const int* cells);  // three
    void sendPhoneTokenResponse(int token);

    void onAuthHandSet(int) override {}
    void onAuthMatrixCard(const int*, const int*) override {}
    void onAuthPhoneToken() override {}
    void onAuthOk(unsigned userId, int, int, int) override;
    void onAuthError(authc::Action action, int code, const std::string& text) override;
    void OnAnnounceForbidInfo(int8_t, int, int, const ZERU::Octets&) override {}
    void OnInstantAddCashRep(int, int, int) override {}
    void OnGetUserCouponRep(int, int, int, int, int, int, int) override {}
    void OnCouponExchangeRep(int, int, int, int, int, int, int) override {}
    void OnSSOGetTicketRep(int, const authc::SSOUser&, const std::string&, const std::string&,
                           const std::string&) override {}
    void dispatch(aio::Manager* manager, unsigned session, aio::Protocol* message) override;

protected:
    // For a server that is reached without the network: it takes requests in Transmit, and answers
    // through dispatch.
    CNetConnection() = default;
    virtual bool Transmit(const aio::Protocol& message);

private:
    // Messages that wait for the main thread hold it, and know by it whether the connection is
    // still there.
    const std::shared_ptr<const bool> m_pAlive = std::make_shared<bool>(true);
    const std::string m_address;
    authc::Login* m_pLogin = nullptr;  // closed, and so deleted, by the destructor
    bool m_bInWorld = false;
    bool m_bFailed = false;
};

}  // namespace KNRP

// The connection in use: null before the first login and after a logout.
KNRP::CNetConnection* GetNetConnection();

// For dialogs: sends the request, or answers false when there is no connection.
bool SendToServer(const aio::Protocol& message);
// For what costs something, or shows nothing until it is answered: keeps the player from asking
// again until the reply comes, or a refusal. Where the server has several, the first one will do,
// unless the request itself names one.
bool SendAndWait(const aio::Protocol& message, int reply = CWaitingState::AnyReply);
template <class Reply> bool SendAndWait(const aio::Protocol& message) {
    return SendAndWait(message, static_cast<int16_t>(Reply::TYPE));
}
