#include "game/shell/Journey.h"

#include <algorithm>
#include <utility>

void Journey::BeginDialog(bool isScreen) {
    ++m_dialogsBegun;
    if (isScreen && !m_takesMessage) m_lastScreen = m_step;
}

void Journey::TakeMessage(const std::function<void()>& handle) {
    m_takesMessage = true;
    handle();
    m_takesMessage = false;
    m_answered.clear();
}

bool Journey::IsWelcome(const Requests& answered) {
    int asked = 0;
    for (const uint32_t request : answered)
        asked = std::max(asked, std::exchange(m_asked[request], 0));
    m_answered = answered;
    if (asked != 0 && asked <= m_lastScreen) return false;
    m_lastScreen = std::max(m_lastScreen, asked);
    return true;
}

bool Journey::IsAnswered(uint32_t request) const {
    return m_dialogsBegun > 0 &&
           std::find(m_answered.begin(), m_answered.end(), request) != m_answered.end();
}

Journey& GetJourney() {
    static Journey journey;
    return journey;
}
