// The steps that actions are made of. Each has a window of the action's time, and does nothing
// before it. Those that are given a fighter do not own it, and leave it out when it is null.
#pragma once

#include "game/role/battle/CPicture.h"
#include "game/role/battle/CPictureAction.h"

class CBattleField;
class CBattler;

// Milliseconds; both ends belong to it.
struct STimeWindow {
    int start = 0;
    int end = 0;

    bool Holds(int time) const { return start <= time && time <= end; }
    bool IsOver(int time) const { return time > end; }
    float Part(int time) const;  // from 0 at the start to 1 at the end; 1 when they are the same
};

// Takes a value of the picture from one to another, and sets the last one once after the window.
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

// Turns the picture about a point that moves with it. The last angle stays.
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

// Throws the picture towards a place; afterwards its fighter is gone.
class CAffectorRepulse : public IPictureAffector {
public:
    enum Mode {
        Overshoot,  // as if on its way since the action began, so it ends beyond the place
        Even,
        Dash  // as Overshoot times the initial velocity, but it stops at the place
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

// A few pixels either way, by chance: from -3 to 2.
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

// Leaves an after-image at every interval.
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

// Drives the pieces of a fighter apart; afterwards it is gone.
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

// After the window the fighter has fallen.
class CAffectorDelay : public IPictureAffector {
public:
    CAffectorDelay(STimeWindow window, CBattler* fighter) : m_window(window), m_fighter(fighter) {}
    void Affect(CPicture* picture, int time) override;

private:
    STimeWindow m_window;
    CBattler* m_fighter;
};

// After the window the fighter shows the effect of its death.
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
