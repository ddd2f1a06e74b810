/*
 * Gives the player's requests rising step numbers, and lets an answer open its screen only if its
 * step is later than the last one answered or given up. Requests made during a refresh are counted
 * as open but get no number.
 */
#include "game/shell/Journey.h"

#include <algorithm>
#include <utility>

#include "platform/Guard.h"

void Journey::Ask(uint32_t request) {
    Asked& asked = m_asked[request];
    if (!m_refreshes) asked.step = ++m_step;
    ++asked.open;
}

void Journey::Refresh(const std::function<void()>& ask) {
    // Restoring the former value keeps an outer refresh marked after an inner one ends.
    const bool isPart = std::exchange(m_refreshes, true);  // whether another refresh calls this one
    platform::guarded("a refresh", ask);
    m_refreshes = isPart;
}

void Journey::BeginDialog(bool isStep) {
    ++m_dialogsBegun;
    if (isStep && !m_takesMessage) GiveUp();
}

void Journey::TakeMessage(const std::function<void()>& handle) {
    m_takesMessage = true;
    handle();
    m_takesMessage = false;
    m_answered.clear();
}

bool Journey::TakeAnswer(const Requests& requests, bool mayBeNews) {
    m_answered = requests;
    int step = 0;
    bool isAnswer = false;
    for (const uint32_t request : requests) {
        const auto asked = m_asked.find(request);
        if (asked == m_asked.end()) continue;
        step = std::max(step, asked->second.step);
        // One message settles one open request, even if it could answer several. The step is still
        // the greatest of them all.
        if (!isAnswer && asked->second.open > 0) {
            --asked->second.open;
            isAnswer = true;
        }
    }
    if (!isAnswer && (step == 0 || mayBeNews)) return true;
    // If steps 1 and 2 are open and 2 is answered first, the late answer to 1 is refused. A
    // request that was only refreshed has step 0 and is refused too.
    if (step <= m_lastStep) return false;
    m_lastStep = step;
    return true;
}

int Journey::CountAwaited(uint32_t request) const {
    const auto asked = m_asked.find(request);
    return asked == m_asked.end() ? 0 : asked->second.open;
}

bool Journey::IsAnswered(uint32_t request) const {
    return m_dialogsBegun > 0 &&
           std::find(m_answered.begin(), m_answered.end(), request) != m_answered.end();
}

Journey& GetJourney() {
    static Journey journey;
    return journey;
}
