// Passes touches from the view to the delegates, and recognises gestures. Main thread only.
// Coordinates are in points of the view, times in seconds of platform::Clock.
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

// The longest time between the two presses of a double click, in seconds.
constexpr double DoubleClickTime = 0.33;

enum DragState { DragStart = 1, DragMove = 2, DragEnd = 3 };
enum SlideDirection { SlideRight = 1, SlideLeft = 2, SlideUp = 4, SlideDown = 8 };

class TouchDelegate {
public:
    virtual ~TouchDelegate() = default;

    // Return true to own the touch. Only its owners receive the other three calls.
    virtual bool onTouchBegan(const Touch&) { return false; }
    virtual void onTouchMoved(const Touch&) {}
    virtual void onTouchEnded(const Touch&) {}
    virtual void onTouchCancelled(const Touch&) {}

    // Every delegate receives the gestures, even if it does not own the touch. A gesture that is
    // recognised when the finger is lifted comes after onTouchEnded().
    virtual void onClick(float /*x*/, float /*y*/, double /*time*/) {}
    virtual void onDoubleClick(float /*x*/, float /*y*/, double /*time*/) {}
    // Called when the finger is lifted while it moves fast. `direction` is a SlideDirection, (x, y)
    // is the last place of the finger, and `speed` is in points per second.
    virtual void onSlide(int /*direction*/, float /*x*/, float /*y*/, float /*speed*/,
                         double /*time*/) {}
    // `state` is a DragState. For DragStart and DragMove, (x, y) is the finger's place and (dx, dy)
    // is the movement since the finger's previous touch event. For DragEnd, (x, y) is the place
    // where the finger was put down, and (dx, dy) the place where the drag ended.
    virtual void onDrag(int /*state*/, float /*x*/, float /*y*/, float /*dx*/, float /*dy*/,
                        double /*time*/) {}
    virtual void onLongPress(int /*count*/, const float* /*xs*/, const float* /*ys*/, int /*id*/,
                             double /*time*/) {}
};

// Sends touches to the delegates, and recognises the gestures of one finger at a time.
class TouchDispatcher {
public:
    // Delegates with a lower `priority` receive a touch earlier. If `swallows` is true, a touch
    // that this delegate owns does not reach the delegates after it. A destroyed delegate is
    // skipped, and need not be removed.
    void addTargetedDelegate(std::weak_ptr<TouchDelegate> delegate, int priority, bool swallows);

    void touchBegan(const Touch& touch);
    void touchMoved(const Touch& touch);
    void touchEnded(const Touch& touch);
    void touchCancelled(const Touch& touch);

    // Recognises a long press. Call this once a frame.
    void update(double now);

    // Sets how many points of the view one point of the game takes. How far or how fast a finger
    // must move for a drag or a slide is measured in points of the game.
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

    std::vector<Target> targets_;  // sorted by priority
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
