#include "game/shell/Journey.h"

#include <algorithm>

void Journey::Ask(uint32_t request) {
    Asked& asked = m_asked[request];
    asked.step = ++m_step;
    ++asked.count;
}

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
    m_answered = answered;
    int step = 0;
    auto oldest = m_asked.end();
    for (const uint32_t request : answered) {
        const auto asked = m_asked.find(request);
        if (asked == m_asked.end()) continue;
        step = std::max(step, asked->second.step);
        if (oldest == m_asked.end() || asked->second.step < oldest->second.step) oldest = asked;
    }
    if (oldest == m_asked.end()) return true;
    if (--oldest->second.count == 0) m_asked.erase(oldest);
    if (step <= m_lastScreen) return false;
    m_lastScreen = step;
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
