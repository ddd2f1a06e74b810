#pragma once
// Touch gestures, recognised in the mouse events of one window: a pan and a long press.
#include <array>
#include <memory>

#include "GUI/include/Event.h"

namespace GUI::Gesture {

enum GestureRecognizerType { LongPressRecognizer, PanRecognizer, RecognizerTypeCount };

enum GestureState { Possible, Began, Changed, Ended };

// The bits that GetPanDirection answers.
enum PanDirection { PanNone = 0, PanRight = 1, PanLeft = 2, PanUp = 4, PanDown = 8 };

// Fires "GestureRecognized" at each step of its gesture. The handlers below answer true when they
// took the event for it; the window then does nothing else with it.
class GUIGestureRecognizer : public EventSet {
public:
    static const String EventNamespace;  // "Gesture"
    static const String EventGestureRecognized;

    GestureState getState() const { return d_state; }
    // What the gesture was recognised in; only while its event is fired, and only at index 0.
    EventArgs* GetEvent(size_t index) const { return index == 0 ? d_recordedArgs : nullptr; }

    virtual bool onMouseButtonDown(MouseEventArgs&) { return false; }
    virtual bool onMouseButtonUp(MouseEventArgs&) { return false; }
    virtual bool onMouseMove(MouseEventArgs&) { return false; }
    virtual bool update(UpdateEventArgs&) { return false; }
    virtual void cancel() { d_state = Possible; }  // the touch is gone: nobody is told of an end
    void goOn() { d_state = Began; }               // with what began on another window

protected:
    bool isRecognised() const { return d_state == Began || d_state == Changed; }
    bool fireGestureEvent(GestureState state, EventArgs& args);  // true

    GestureState d_state = Possible;

private:
    EventArgs* d_recordedArgs = nullptr;
};

// Held in one place for two seconds.
class GUILongPressGestureRecognizer : public GUIGestureRecognizer {
public:
    bool onMouseButtonDown(MouseEventArgs& e) override;
    bool onMouseButtonUp(MouseEventArgs& e) override;
    bool onMouseMove(MouseEventArgs& e) override;
    bool update(UpdateEventArgs& e) override;
    void cancel() override;

private:
    float d_pressDuration = 2;
    float d_allowableMovement = 10;
    float d_pressTime = -1;  // negative while nothing is timed
};

// Drawn across the window, far enough or fast enough. A finger trembles: where it stays on its
// spot, that is no pan, and a pan that rests there has no speed.
class GUIPanGestureRecognizer : public GUIGestureRecognizer {
public:
    // Whether a finger that has moved so far since it came down draws; until then it may tap.
    static bool isFar(const Vector2& movement);

    bool onMouseButtonDown(MouseEventArgs& e) override;
    bool onMouseButtonUp(MouseEventArgs& e) override;
    bool onMouseMove(MouseEventArgs& e) override;
    void cancel() override;

    const Vector2& velocityInView(const Window* = nullptr) const { return d_velocity; }
    int GetPanDirection(int state) const;

private:
    bool CheckBegan() const;
    void follow(const Vector2& position);
    void tryRefreshVelocity();

    bool d_pressed = false;
    Vector2 d_pressPosition;
    double d_lastTime = 0;
    Vector2 d_lastPosition;
    Vector2 d_velocity;  // pixels a second, measured over spans of more than d_velocityInterval
    float d_velocityInterval = 0.03f;
    bool d_sampling = false;
    double d_sampleStartTime = 0;
    Vector2 d_sampleStartPosition;
    double d_restTime = 0;  // since when it has not left the spot
    Vector2 d_restPosition;
};

// The recognisers of one window, one of a type at the most. All of them see every event.
class GUIGestureRecognizerManager {
public:
    // False for a type that there is not. Another slot for the same type joins the first.
    bool AddRecoginzer(GestureRecognizerType type, const SubscriberSlot& slot);
    // Not while a pan is under way.
    bool CanReleaseCapture() const;

    bool onMouseButtonDown(MouseEventArgs& e);
    bool onMouseButtonUp(MouseEventArgs& e);
    bool onMouseMove(MouseEventArgs& e);
    bool update(UpdateEventArgs& e);
    void cancel();
    void goOnWithPan();

private:
    template <class Handler, class Args> bool offer(Handler handler, Args& e);

    std::array<std::unique_ptr<GUIGestureRecognizer>, RecognizerTypeCount> d_recognizers;
};

}  // namespace GUI::Gesture
