/*
 * Turns the time of an action into changes of a picture, a fighter or the battlefield. A step
 * compares the time with its window: places, angles and offsets follow from Part() inside it,
 * while a fall, a death effect or the end of the ground's shaking waits until the window is over.
 * Shaking and after-images also count their steps from call to call.
 */
#include "game/role/battle/Affectors.h"

#include <cstdlib>

#include "game/role/battle/CBattleField.h"
#include "game/role/battle/CBattler.h"

float STimeWindow::Part(int time) const {
    // Times outside the window are not clamped: from 200 to 700, time 0 gives -0.4. Move() relies
    // on that.
    return start == end ? 1 : (float(time) - float(start)) / (float(end) - float(start));
}

SLocation Jitter() {
    return {float(lrand48() % 6 - 3), float(lrand48() % 6 - 3)};
}

void CAffectorRotate::Affect(CPicture* picture, int time) {
    if (!m_window.Holds(time)) return;
    picture->SetRotate(picture->GetLocation() + m_offset,
                       m_from + (m_to - m_from) * m_window.Part(time));
}

void CAffectorRepulse::Affect(CPicture* picture, int time) {
    if (m_window.Holds(time))
        Move(*picture, time);
    else if (m_window.IsOver(time) && m_fighter && m_hides)
        m_fighter->setHeroVisible(false);
}

void CAffectorRepulse::Move(CPicture& picture, int time) const {
    const SLocation way = m_to - m_from;
    // A window without length must go this way: below, the part would be 1 - 1 = 0 and the picture
    // would stay at its start.
    if (m_mode == Even || m_window.start == m_window.end)
        return picture.SetLocation(m_from + way * m_window.Part(time));

    const float part = m_window.Part(time) - m_window.Part(0);
    if (m_mode == Overshoot) return picture.SetLocation(m_from + way * part);

    if (way.y == 0) return;
    const SLocation place = m_from + way * (m_velocity * part);
    const bool isThere =
        way.y > 0 ? place.x >= m_to.x || place.y >= m_to.y : place.x <= m_to.x || place.y <= m_to.y;
    picture.SetLocation(isThere ? m_to : place);
}

void CAffectorShake::Affect(CPicture* picture, int time) {
    constexpr int StepTime = 25;
    if (!m_window.Holds(time)) return;
    // As m_steps starts at 0, the first call inside the window comes in here and sets m_previous
    // before it is read.
    if (time >= m_window.start + StepTime * m_steps) {
        ++m_steps;
        m_previous = m_next;
        m_next = m_centre + Jitter();
    }
    picture->SetLocation(m_previous + (m_next - m_previous) * m_window.Part(time));
}

void CAffectorTails::Affect(CPicture* picture, int time) {
    // The interval counts from the start of the action: with 50, the tails are due after 0, 50 and
    // 100 ms, at most one per call.
    if (!m_window.Holds(time) || time <= int64_t{m_interval} * m_added) return;
    picture->SetTail(m_life);
    ++m_added;
}

void CAffectorSplit2::Affect(CPicture*, int time) {
    if (!m_fighter) return;
    if (m_window.Holds(time))
        m_fighter->SetSplitOffset(float(m_maxOffset) * m_window.Part(time));
    else if (m_window.IsOver(time))
        m_fighter->setHeroVisible(false);
}

void CAffectorDelay::Affect(CPicture*, int time) {
    if (m_fighter && m_window.IsOver(time)) m_fighter->setHeroNormalVisible(false);
}

void CAffectorDelayEffect::Affect(CPicture*, int time) {
    if (m_fighter && m_window.IsOver(time)) m_fighter->setPlayDeadEffect(true);
}

void CAffectorSpring::Affect(CPicture*, int time) {
    if (time >= m_window.start) m_field.SetShaking(m_window.Holds(time));
}
