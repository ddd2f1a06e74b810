// Touches on their way from the view to whoever wants them, and the gestures made of them.
// Main thread only. Points are those of the view; times are seconds of platform::Clock.
#pragma once

#include <map>
#include <memory>
#include <vector>

namespace platform {

struct Touch {
    int id = 0;
    float x = 0;
    float y = 0;
    double time = 0;
};

enum DragState { DragStart = 1, DragMove = 2, DragEnd = 3 };
enum SlideDirection { SlideRight = 1, SlideLeft = 2, SlideUp = 4, SlideDown = 8 };

class TouchDelegate {
public:
    virtual ~TouchDelegate() = default;

    // Answer true to own the touch: only its owners hear how it goes on.
    virtual bool onTouchBegan(const Touch&) { return false; }
    virtual void onTouchMoved(const Touch&) {}
    virtual void onTouchEnded(const Touch&) {}
    virtual void onTouchCancelled(const Touch&) {}

    // Gestures go to every delegate. Those that end a touch come after its end.
    virtual void onClick(float /*x*/, float /*y*/, double /*time*/) {}
    virtual void onDoubleClick(float /*x*/, float /*y*/, double /*time*/) {}
    // A finger that left the glass in motion: where to, where it was, and its speed in points per
    // second.
    virtual void onSlide(int /*direction*/, float /*x*/, float /*y*/, float /*speed*/,
                         double /*time*/) {}
    // At the start and while moving: the finger's point and its way since the last report. At the
    // end: the point where the drag started, and the one where it ended.
    virtual void onDrag(int /*state*/, float /*x*/, float /*y*/, float /*dx*/, float /*dy*/,
                        double /*time*/) {}
    virtual void onLongPress(int /*count*/, const float* /*xs*/, const float* /*ys*/, int /*id*/,
                             double /*time*/) {}
};

// Turns the way of one finger into gestures. The limits are those of the user interface's own
// recognisers, so that both see the same tap as a tap.
class TouchDispatcher {
public:
    // Lower priorities hear a touch first. One that swallows keeps the touches that it owns from
    // those behind it. A delegate that is gone is forgotten by itself.
    void addTargetedDelegate(std::weak_ptr<TouchDelegate> delegate, int priority, bool swallows);
    void removeDelegate(const TouchDelegate& delegate);

    void touchBegan(const Touch& touch);
    void touchMoved(const Touch& touch);
    void touchEnded(const Touch& touch);
    void touchCancelled(const Touch& touch);

    // Once a frame: a long press is due although nothing moves.
    void update(double now);

};

}  // namespace platform
