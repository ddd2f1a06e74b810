#pragma once
// Touch gestures, a pan and a long press, which are recognised from the mouse events of one window.
#include <array>
#include <memory>

#include "GUI/include/Event.h"

namespace GUI::Gesture {

enum GestureRecognizerType { LongPressRecognizer, PanRecognizer, RecognizerTypeCount };

enum GestureState { Possible, Began, Changed, Ended };

// The values that GetPanDirection() returns.
enum PanDirection { PanNone = 0, PanRight = 1, PanLeft = 2, PanUp = 4, PanDown = 8 };

// Fires "GestureRecognized" at each step of its gesture. An input handler returns true if it has
// fired this event, so that the window can leave out its own event.
class GUIGestureRecognizer : public EventSet {
public:
    static const String EventNamespace;  // "Gesture"
    static const String EventGestureRecognized;

    GestureState getState() const { return d_state; }
    // The event that led to "GestureRecognized", at index 0: a MouseEventArgs, or an
    // UpdateEventArgs when a long press begins. Null for other indexes, and after the handlers of
    // "GestureRecognized" have returned.
    EventArgs* GetEvent(size_t index) const { return index == 0 ? d_recordedArgs : nullptr; }

    virtual bool onMouseButtonDown(MouseEventArgs&) { return false; }
    virtual bool onMouseButtonUp(MouseEventArgs&) { return false; }
    virtual bool onMouseMove(MouseEventArgs&) { return false; }
    virtual bool update(UpdateEventArgs&) { return false; }
    virtual void cancel() { d_state = Possible; }  // for a cancelled touch; fires no event
    void goOn() { d_state = Began; }               // the gesture counts as begun; fires no event

protected:
    bool isRecognised() const { return d_state == Began || d_state == Changed; }
    bool fireGestureEvent(GestureState state, EventArgs& args);  // always returns true

    GestureState d_state = Possible;

private:
    EventArgs* d_recordedArgs = nullptr;
};

// Recognises a finger that is held down for two seconds. A fast movement prevents this, a slow one
// does not.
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
    float d_pressTime = -1;  // seconds; negative while no press is timed
};

// Recognises a finger that moves far enough or fast enough. A resting finger that trembles begins
// no pan. If the finger rests before it is lifted, the pan ends with a velocity of 0.
class GUIPanGestureRecognizer : public GUIGestureRecognizer {
public:
    // Whether a finger that has moved by `movement` since it came down is panning, however slowly
    // it has moved.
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
    // Logical units a second, measured over more than d_velocityInterval seconds.
    Vector2 d_velocity;
    float d_velocityInterval = 0.03f;
    bool d_sampling = false;
    double d_sampleStartTime = 0;
    Vector2 d_sampleStartPosition;
    double d_restTime = 0;  // when the finger came to d_restPosition
    Vector2 d_restPosition;
};

// The gesture recognisers of one window, at most one of each type. Passes each mouse event that it
// gets to all of them.
class GUIGestureRecognizerManager {
public:
    // Returns false for an unknown type. Several slots for one type share a recogniser.
    bool AddRecoginzer(GestureRecognizerType type, const SubscriberSlot& slot);
    // False while a pan is under way.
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
