// The steps that actions are made of. Each step has a time window in its action and does nothing
// before the window begins. Steps do not own the fighter that they are given; it may be null.
#pragma once

#include "game/role/battle/CPicture.h"
#include "game/role/battle/CPictureAction.h"

class CBattleField;
class CBattler;

// A span of an action's time in milliseconds, including both ends.
struct STimeWindow {
    int start = 0;
    int end = 0;

    bool Holds(int time) const { return start <= time && time <= end; }
    bool IsOver(int time) const { return time > end; }
    float Part(int time) const;  // from 0 at the start to 1 at the end; 1 when both are the same
};

// Changes a value of the picture evenly from `from` to `to`. After the window it sets `to` once.
template <class Value, auto Set> class CAffectorTween : public IPictureAffector {
public:
    CAffectorTween(Value from, Value to, STimeWindow window)
        : m_from(from), m_to(to), m_window(window) {}

    void Affect(CPicture* picture, int time) override {
        if (m_window.Holds(time)) {
            (picture->*Set)(m_from + (m_to - m_from) * m_window.Part(time));
        } else if (m_window.IsOver(time) && !m_finished) {
            (picture->*Set)(m_to);
            m_finished = true;
        }
    }

private:
    Value m_from, m_to;
    STimeWindow m_window;
    bool m_finished = false;
};
using CAffectorMove = CAffectorTween<SLocation, &CPicture::SetLocation>;
using CAffectorUMove = CAffectorMove;
using CAffectorScale = CAffectorTween<float, &CPicture::SetScale>;
using CAffectorAlpha = CAffectorTween<float, &CPicture::SetAlpha>;

// Turns the picture about a point that moves with it. After the window the last angle stays.
class CAffectorRotate : public IPictureAffector {
public:
    CAffectorRotate(SLocation centreOffset, float from, float to, STimeWindow window)
        : m_offset(centreOffset), m_from(from), m_to(to), m_window(window) {}
    void Affect(CPicture* picture, int time) override;

private:
    SLocation m_offset;
    float m_from, m_to;
    STimeWindow m_window;
};

// Throws the picture towards a place. The fighter, if there is one, falls when the window is over,
// unless setVisible(true) was called.
class CAffectorRepulse : public IPictureAffector {
public:
    enum Mode {
        // As fast as Even, but as if the picture had started when the action began. If the window
        // begins later, the picture is already part of the way ahead, and flies beyond the place by
        // as much.
        Overshoot,
        Even,
        // Like Overshoot, but its speed is multiplied by the velocity of setinitVec(), and it does
        // not fly beyond the place. It flies only to the upper left or lower right. To any other
        // place above or below, the picture jumps at once.
        Dash
    };

    CAffectorRepulse(SLocation from, SLocation to, STimeWindow window, CBattler* fighter = nullptr)
        : m_from(from), m_to(to), m_window(window), m_fighter(fighter) {}
    void Affect(CPicture* picture, int time) override;

    void setAcce(Mode mode) { m_mode = mode; }
    void setinitVec(float velocity) { m_velocity = velocity; }
    void setVisible(bool staysVisible) { m_hides = !staysVisible; }

private:
    void Move(CPicture& picture, int time) const;

    SLocation m_from, m_to;
    STimeWindow m_window;
    CBattler* m_fighter;
    Mode m_mode = Even;
    float m_velocity = 0.3f;
    bool m_hides = true;
};

// Returns a random offset: x and y are each from -3 to 2 pixels.
SLocation Jitter();

class CAffectorShake : public IPictureAffector {
public:
    CAffectorShake(SLocation centre, STimeWindow window)
        : m_centre(centre), m_next(centre), m_window(window) {}
    void Affect(CPicture* picture, int time) override;

private:
    SLocation m_centre, m_previous, m_next;
    STimeWindow m_window;
    int m_steps = 0;
};

// Every `interval` milliseconds, leaves an after-image that fades for `life` milliseconds.
class CAffectorTails : public IPictureAffector {
public:
    CAffectorTails(int interval, int life, STimeWindow window)
        : m_interval(interval), m_life(life), m_window(window) {}
    void Affect(CPicture* picture, int time) override;

private:
    int m_interval, m_life;
    STimeWindow m_window;
    int m_added = 0;
};

// Moves the pieces of a fighter apart. The fighter falls when the time window is over.
class CAffectorSplit2 : public IPictureAffector {
public:
    CAffectorSplit2(STimeWindow window, CBattler* fighter) : m_window(window), m_fighter(fighter) {}
    void Affect(CPicture* picture, int time) override;

    void setMaxOffset(int pixels) { m_maxOffset = pixels; }

private:
    STimeWindow m_window;
    CBattler* m_fighter;
    int m_maxOffset = 0;
};

// Makes the fighter fall when the time window is over.
class CAffectorDelay : public IPictureAffector {
public:
    CAffectorDelay(STimeWindow window, CBattler* fighter) : m_window(window), m_fighter(fighter) {}
    void Affect(CPicture* picture, int time) override;

private:
    STimeWindow m_window;
    CBattler* m_fighter;
};

// Makes the fighter show the effect of its death when the time window is over.
class CAffectorDelayEffect : public IPictureAffector {
public:
    CAffectorDelayEffect(STimeWindow window, CBattler* fighter)
        : m_window(window), m_fighter(fighter) {}
    void Affect(CPicture* picture, int time) override;

private:
    STimeWindow m_window;
    CBattler* m_fighter;
};

// Shakes the ground.
class CAffectorSpring : public IPictureAffector {
public:
    CAffectorSpring(STimeWindow window, CBattleField& field) : m_window(window), m_field(field) {}
    void Affect(CPicture* picture, int time) override;

private:
    STimeWindow m_window;
    CBattleField& m_field;
};
