/*
 * Moves an arrow around a wheel in half-place steps. Start stores the goal, and Advance, called
 * once a frame, leads through the phases until the arrow stops. Angle derives the direction from
 * the step count alone.
 */
#include "game/stages/modes/WheelSpin.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int StepsOfPlace = 2;
constexpr int StepsOfTurn = StepsOfPlace * WheelSpin::Places;
constexpr int FastTurns = 4;

// The time between two steps, in milliseconds.
constexpr int Slowest = 200;
constexpr int Fastest = 20;
constexpr int ChangeOfFrame = 5;  // change in each frame, while the arrow speeds up or slows down

}  // namespace

void WheelSpin::Start(int place) {
    m_phase = Starting;
    m_place = place;
    m_steps = m_elapsed = 0;
    m_interval = Slowest;
}

bool WheelSpin::Advance(int delta) {
    if (m_phase == Idle) return false;
    // The first frame only changes the phase, so its delta does not count towards a step.
    if (m_phase == Starting) {
        m_phase = Gathering;
        return false;
    }

    m_elapsed += std::clamp(delta, 0, Slowest);
    const bool moves = m_elapsed >= m_interval;
    if (moves) {
        m_elapsed = 0;
        ++m_steps;
    }

    if (m_phase == Gathering) {
        m_interval = std::max(m_interval - ChangeOfFrame, Fastest);
        EndPhaseAfter(StepsOfTurn);
    } else if (m_phase == Running) {
        EndPhaseAfter(FastTurns * StepsOfTurn);
    } else {
        m_interval = std::min(m_interval + ChangeOfFrame, Slowest);
        // The earlier phases end on whole turns, so counting restarts at angle 0: place 3 stops
        // after 6 of 16 steps.
        if (m_steps == m_place * StepsOfPlace) Stop();
    }
    return moves;
}

void WheelSpin::EndPhaseAfter(int steps) {
    if (m_steps < steps) return;
    m_steps = 0;
    m_phase = Phase(m_phase + 1);
}

float WheelSpin::Angle() const {
    return static_cast<float>(2 * M_PI * m_steps / StepsOfTurn);
}
