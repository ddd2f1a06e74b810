#pragma once

// The motion of the lucky wheel's arrow, in steps of half a place. The arrow speeds up for one
// turn, makes four turns at that speed, and then slows down until it reaches the place that was
// won. While it speeds up or slows down, each frame changes the time between two steps. A frame
// makes one step at most.
class WheelSpin {
public:
    static constexpr int Places = 8;
    static constexpr bool IsPlace(int place) { return place >= 1 && place <= Places; }

    void Start(int place);  // the place that was won, 1 to Places
    void Stop() { m_phase = Idle; }
    bool Advance(int delta);  // milliseconds of the frame; true when the arrow has moved
    bool IsTurning() const { return m_phase != Idle; }
    float Angle() const;  // in radians; the last place lies at 0

private:
    enum Phase { Starting, Gathering, Running, Slowing, Idle };

    void EndPhaseAfter(int steps);

    Phase m_phase = Idle;
    int m_place = 0;
    int m_steps = 0;  // since the phase began
    int m_interval = 0;
    int m_elapsed = 0;
};
