#include "game/shell/CNetConnection.h"

#include <algorithm>
#include <utility>

#include "engine/core/IRunnable.h"
#include "engine/IEngine.h"
#include "game/shell/CGameApplication.h"
#include "game/shell/ChannelPlatformInterface.h"
#include "game/shell/Journey.h"
#include "game/shell/login/CLoginManager.h"
#include "net/LoginManager.h"
#include "platform/Guard.h"
#include "platform/Log.h"
#include "util/SystemUIUtil.h"

namespace KNRP {
namespace {

constexpr int ServerVersion = 115;

// Carries a message from the network thread to the main thread, and handles it there.
class CMessageTask : public Vendrake::IRunnable {
public:
    CMessageTask(std::weak_ptr<const bool> connection, aio::Manager* manager, unsigned session,
                 aio::Protocol* message)
        : m_connection(std::move(connection)),
          m_pManager(manager),
          m_iSession(session),
          m_pMessage(message) {}

    // The wait for this message ends after its handlers have run, unless one of them has called
    // GoOnWaiting(): then the game waits for another message.
    void Run() override {
        if (m_connection.expired()) return;
        const int type = static_cast<int>(m_pMessage->getType());
        platform::log(platform::LogPriority::Debug, "main", "protocol%d", type);
        GetJourney().TakeMessage([this] {
            platform::guarded("a message", [this] { m_pMessage->Process(m_pManager, m_iSession); });
        });
        GetGameApplication()->EndWaitingState(type);
    }

private:
    std::weak_ptr<const bool> m_connection;
    aio::Manager* m_pManager;
    unsigned m_iSession;
    std::unique_ptr<aio::Protocol> m_pMessage;
};

authc::Login::Param MakeLoginParam(const std::string& userId, const std::string& session,
                                   const CNetConnection::Server& server) {
    const ChannelPlatformInterface& channel = GetChannelPlatformInterface();
    const std::string platformId = channelPlatformGetString(channel.GetPlatformID);
    const std::string channelId = channelPlatformGetString(channel.GetChannelID);

    authc::Login::Param param;
    param.host = server.host;
    param.port = server.port;
    param.user = platformId.empty() ? userId : userId + "$" + platformId;
    param.password = session;
    param.checkVersion = true;
    param.version = ServerVersion;
    param.keyExchangeValue = 1;
    param.authType = 1;
    if (!channelId.empty()) param.clientLabel = channelId;
    return param;
}

}  // namespace

CNetConnection::CNetConnection(const std::string& userId, const std::string& session,
                               const Server& server)
    : m_address(server.host + ":" + server.port) {
    m_pLogin = authc::newLogin(MakeLoginParam(userId, session, server), *this);
    if (m_pLogin) m_pLogin->start();
}

CNetConnection::~CNetConnection() {
    if (m_pLogin) m_pLogin->close();
    GetJourney().ForgetRequests();
    GetGameApplication()->CancelWaitingState();
}

// The game waits for a reply only when the request was sent.
int CNetConnection::send(const aio::Protocol& message, int reply) {
    if (GetJourney().IsAnswered(message.getType())) return 1;
    // Before the role is in the world, requests that only refresh data are not sent: entering the
    // world brings the role's data anyway, and closes or refreshes the open pages.
    if (GetJourney().IsRefreshing() && !m_bInWorld) return 0;
    if (!Transmit(message)) return 0;
    GetJourney().Ask(message.getType());
    if (!GetJourney().IsRefreshing()) GetGameApplication()->EnterWaitingState(reply, 5);
    return 1;
}

bool CNetConnection::Transmit(const aio::Protocol& message) {
    return m_pLogin && m_pLogin->send(message);
}

void CNetConnection::Drop() {
    if (m_pLogin) authc::getLoginManager()->Close(m_pLogin->GetSessionID(), "dropped");
}

void CNetConnection::sendMatrixCardResponse(const int* cells) {
    if (m_pLogin) m_pLogin->sendMatrixCardResponse(cells[0], cells[1], cells[2]);
}

void CNetConnection::sendPhoneTokenResponse(int token) {
    if (m_pLogin) m_pLogin->sendPhoneTokenResponse(token);
}

void CNetConnection::dispatch(aio::Manager* manager, unsigned session, aio::Protocol* message) {
    Vendrake::GetEngine()->PutTask(
        std::make_unique<CMessageTask>(m_pAlive, manager, session, message));
}

void CNetConnection::onAuthOk(unsigned, int, int, int) {
    CLoginManager::GetInstance()->LoginGS();
}

// A failed session may report several errors; only the first one counts. ExitGame() may delete this
// connection, so it is called last.
void CNetConnection::onAuthError(authc::Action action, int code, const std::string& text) {
    static const char* const Causes[] = {"connect",  "server",  "net",
                                         "time-out", "version", "protocol"};
    if (action == authc::eServerAttributes || std::exchange(m_bFailed, true)) return;
    platform::log(platform::LogPriority::Warn, "main", "%s %s (%s %d): %s",
                  m_bInWorld ? "lost the connection to" : "cannot log in to", m_address.c_str(),
                  Causes[action], code, text.c_str());
    CGameApplication* application = GetGameApplication();
    application->CancelWaitingState();
    if (action == authc::eVersion) {
        SystemUIUtil::showNewVersionMessage();
        application->ExitGame(CGameApplication::ExitOldVersion);
    } else {
        application->ExitGame(CGameApplication::ExitNoConnection);
    }
}

}  // namespace KNRP

KNRP::CNetConnection* GetNetConnection() {
    CLoginManager* login = CLoginManager::GetInstance();
    return login ? login->GetNetConnection() : nullptr;
}

bool SendToServer(const aio::Protocol& message) {
    return SendAndWait(message, message.WaitingProtocol());
}

bool SendAndWait(const aio::Protocol& message, int reply) {
    KNRP::CNetConnection* connection = GetNetConnection();
    return connection && connection->send(message, std::max(reply, message.WaitingProtocol()));
}
