/*
 * Runs one motion of a picture: Affect() turns the clock into the affectors' time, applies them
 * and tells the callback about begin and end.
 */
#include "game/role/battle/CPictureAction.h"

#include "util/WholeNumber.h"

int CPictureAction::AddAffector(std::unique_ptr<IPictureAffector> affector) {
    m_affectors.push_back(std::move(affector));
    return int(m_affectors.size()) - 1;
}

IPictureAffector* CPictureAction::GetAffector(int index) const {
    // A negative index becomes a huge size_t and so also gives null.
    return size_t(index) < m_affectors.size() ? m_affectors[index].get() : nullptr;
}

// Empties the slot but keeps it, because erasing it would shift later indexes.
void CPictureAction::RemoveAffector(int index) {
    if (GetAffector(index)) m_affectors[index].reset();
}

void CPictureAction::Start(int now, int delay, int beginDelay) {
    m_start = now;
    m_delay = delay;
    m_beginDelay = beginDelay;
}

void CPictureAction::Affect(CPicture* picture, int now) {
    const int elapsed = int(unsigned(now) - unsigned(m_start));  // the clock wraps round
    // With a delay of 200, an elapsed time of 150 gives -50.
    const int time = toWhole(double(elapsed) - m_delay);
    // m_begun is not cleared by a loop, so OnActionBegin() is called once.
    if (!m_begun && time > m_beginDelay) {
        m_begun = true;
        if (m_callback) m_callback->OnActionBegin(this);
    }
    for (const auto& affector : m_affectors)
        if (affector) affector->Affect(picture, time);

    if (elapsed <= m_duration) return;
    // This has to stay the last step: OnActionEnd() may delete the action, so no member may be
    // used after it.
    if (m_looping)
        m_start = now;
    else if (m_callback)
        m_callback->OnActionEnd(this);
}
