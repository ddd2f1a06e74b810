#pragma once

#include <memory>
#include <vector>

class CPicture;
class CPictureAction;

// One of the changes that make up an action, such as a rotation. It affects the picture, its
// fighter or the battle field.
class IPictureAffector {
public:
    virtual ~IPictureAffector() = default;
    // `time`: milliseconds since the end of the action's delay; negative during the delay.
    virtual void Affect(CPicture* picture, int time) = 0;
};

class CActionCallBack {
public:
    virtual void OnActionBegin(CPictureAction* action) = 0;
    virtual void OnActionEnd(CPictureAction* action) = 0;  // may delete the action

protected:
    ~CActionCallBack() = default;
};

// One motion of a picture. Affect() calls all affectors in the order in which they were added, so a
// later one overrides an earlier one. Times are milliseconds.
class CPictureAction {
public:
    explicit CPictureAction(CActionCallBack* callback) : m_callback(callback) {}

    int AddAffector(std::unique_ptr<IPictureAffector> affector);  // returns its index
    IPictureAffector* GetAffector(int index) const;               // null when there is none
    void RemoveAffector(int index);                               // the others keep their indexes

    void SetDuration(int duration) { m_duration = duration; }  // from the start, delays included
    void SetLooping(bool looping) { m_looping = looping; }
    // The time of the affectors begins after `delay`. OnActionBegin() is called `beginDelay` later.
    void Start(int now, int delay, int beginDelay);

    // To be called in each frame. After the end, each call also calls OnActionEnd(), unless the
    // action loops.
    void Affect(CPicture* picture, int now);

private:
    std::vector<std::unique_ptr<IPictureAffector>> m_affectors;
    int m_start = 0;
    int m_duration = 0;
    int m_delay = 0;
    int m_beginDelay = 0;
    bool m_looping = false;
    bool m_begun = false;
    CActionCallBack* m_callback;
};
