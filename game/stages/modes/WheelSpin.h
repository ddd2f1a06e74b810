#pragma once

// The way of the lucky wheel's arrow, in steps of half a place: one turn in which it gathers speed,
// four at full speed, and then ever slower to the place that was won. The time between two steps
// changes with each frame, and a frame makes one step at most.
class WheelSpin {
public:
    static constexpr int Places = 8;
    static constexpr bool IsPlace(int place) { return place >= 1 && place <= Places; }

    void Start(int place);  // one of the places
    void Stop() { m_phase = Idle; }
    bool Advance(int delta);  // by a frame's milliseconds; true when the arrow has moved
    bool IsTurning() const { return m_phase != Idle; }
    float Angle() const;  // in radians; the last place lies at 0

private:
    enum Phase { Starting, Gathering, Running, Slowing, Idle };

    void EndPhaseAfter(int steps);

    Phase m_phase = Idle;
    int m_place = 0;
    int m_steps = 0;  // of this phase
    int m_interval = 0;
    int m_elapsed = 0;
};
