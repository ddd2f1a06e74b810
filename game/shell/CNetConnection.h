#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "game/shell/CWaitingState.h"
#include "net/Login.h"

namespace KNRP {

// The game's side of the session with a game server. Messages that arrive are processed on the main
// thread, one after another.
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

    // Sends a request. Returns 1 on success, otherwise 0. Also returns 1, without sending, while an
    // answer to this request is opening a dialog. After sending, the game waits for `reply`, except
    // when it is negative or the request only refreshes data.
    int send(const aio::Protocol& message, int reply);
    // Whether the role has entered the world on this connection. After a reconnect it has to enter
    // again.
    bool IsInWorld() const { return m_bInWorld; }
    const std::string& GetAddress() const { return m_address; }  // host:port, for the log
    void SetInWorld() { m_bInWorld = true; }
    // Ends the session as if the network had failed.
    void Drop();
    void sendMatrixCardResponse(const int* cells);  // three numbers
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
    // Makes a connection without a network. A subclass takes the requests in Transmit() and answers
    // through dispatch().
    CNetConnection() = default;
    virtual bool Transmit(const aio::Protocol& message);

private:
    // Messages that wait for the main thread observe this pointer: when the connection has gone,
    // they are dropped.
    const std::shared_ptr<const bool> m_pAlive = std::make_shared<bool>(true);
    const std::string m_address;
    authc::Login* m_pLogin = nullptr;  // closed, and so deleted, by the destructor
    bool m_bInWorld = false;
    bool m_bFailed = false;
};

}  // namespace KNRP

// The latest connection, even if it has failed. Null before the first login and after a logout.
KNRP::CNetConnection* GetNetConnection();

// Sends a request. If its type names a reply, the player usually waits for it. False when the
// request could not be sent.
bool SendToServer(const aio::Protocol& message);
// Sends a request that costs something, or that shows nothing until it is answered. CWaitingDlg
// covers the other dialogs until the reply or a refusal comes, or five seconds have passed. With
// AnyReply, any message of the game ends the wait, unless the request itself names its reply.
bool SendAndWait(const aio::Protocol& message, int reply = CWaitingState::AnyReply);
template <class Reply> bool SendAndWait(const aio::Protocol& message) {
    return SendAndWait(message, static_cast<int16_t>(Reply::TYPE));
}
