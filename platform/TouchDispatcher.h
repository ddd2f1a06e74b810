// Touches on their way from the view to whoever wants them, and the gestures made of them.
// Main thread only. Points are those of the view; times are seconds of platform::Clock.
#pragma once

#include <map>
#include <memory>
#include <optional>
#include <vector>

namespace platform {

struct Touch {
    int id = 0;
    float x = 0;
    float y = 0;
    double time = 0;
};

// A second press is a double click within these seconds.
constexpr double DoubleClickTime = 0.33;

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

// Hands touches to the delegates and makes gestures of the first finger's way. The limits are those
// of the user interface's own recognisers, which let the finger of a first click slip further.
class TouchDispatcher {
public:
    // Lower priorities hear a touch first. One that swallows keeps the touches that it owns from
    // those behind it. A delegate that is gone is forgotten by itself.
    void addTargetedDelegate(std::weak_ptr<TouchDelegate> delegate, int priority, bool swallows);

    void touchBegan(const Touch& touch);
    void touchMoved(const Touch& touch);
    void touchEnded(const Touch& touch);
    void touchCancelled(const Touch& touch);

    // Once a frame: a long press is due although nothing moves.
    void update(double now);

    // The limits of gestures are made for the game's points. This is how many points of the view
    // one of those takes.
    void setScale(float scale) { scale_ = scale; }

private:
    struct Target {
        std::weak_ptr<TouchDelegate> delegate;
        int priority;
        bool swallows;
    };
    enum class Finger { Away, Pressing, Holding, Dragging };

    template <class Call> void toAll(Call call);
    template <class Call> void toOwners(int touch, Call call);

    bool isNear(const Touch& a, const Touch& b) const;
    void press(const Touch& touch);
    void follow(const Touch& touch);
    void release(const Touch& touch);
    void click(const Touch& touch);
    void endDrag(const Touch& touch);
    void slide(const Touch& touch);
    void measureSpeed(const Touch& touch);

    std::vector<Target> targets_;  // by priority
    std::map<int, std::vector<std::weak_ptr<TouchDelegate>>> owners_;

    float scale_ = 1;
    Finger finger_ = Finger::Away;
    Touch start_;
    Touch last_;
    Touch speedFrom_;
    float speedX_ = 0;
    float speedY_ = 0;
    bool isSecondPress_ = false;
    std::optional<Touch> lastClick_;
};

}  // namespace platform
