#include "game/shell/CWaitingState.h"

#include <utility>

#include "net/LoginProtocols.h"
#include "platform/Clock.h"
#include "protocols/Attr.h"
#include "protocols/Msg.h"

namespace {

// These messages keep the connection alive or belong to the login. They do not end a wait.
bool BelongsToLogin(int type) {
    return type == zeru::KeepAlive::TYPE || type == zeru::Challenge::TYPE ||
           type == zeru::KeyExchange::TYPE || type == zeru::OnlineAnnounce::TYPE;
}

// Whether the server sends this message in place of a reply when it refuses a request.
bool IsRefusal(int type) {
    return type == dravel::gsp::msg::SSendMsgNotify::TYPE ||
           type == dravel::gsp::attr::SYuanbaoNotEnough::TYPE;
}

}  // namespace

bool CWaitingState::Enter(int reply, int seconds) {
    if (IsActive() || reply < 0) return false;
    m_iWaitingProtocol = reply;
    m_iWaitingDeadline = platform::Clock::milliseconds() + seconds * 1000;
    return true;
}

bool CWaitingState::Leave() {
    m_iWaitingProtocol = 0;
    return std::exchange(m_iWaitingDeadline, 0) > 0;
}

bool CWaitingState::IsEndedBy(int messageType) const {
    if (BelongsToLogin(messageType)) return false;
    return m_iWaitingProtocol == AnyReply || m_iWaitingProtocol == LoginReply ||
           m_iWaitingProtocol == static_cast<int16_t>(messageType) || IsRefusal(messageType);
}

bool CWaitingState::HasTimedOut() const {
    return IsActive() && platform::Clock::milliseconds() >= m_iWaitingDeadline;
}
