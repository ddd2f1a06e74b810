#pragma once

#include <map>
#include <memory>
#include <vector>

#include "GUI/include/Event.h"
#include "GUI/include/Window.h"

namespace GUI {

class Animation;
class AnimationInstance;

struct AnimationEventArgs : EventArgs {
    explicit AnimationEventArgs(AnimationInstance* animation) : instance(animation) {}

    AnimationInstance* instance;
};

// Plays an animation on one target, usually a window. The AnimationManager creates, steps and
// destroys the instances.
//
// The target, event receiver and event sender are owned by others. Windows among them may be
// destroyed at any time; an instance whose target has been destroyed stops at its next step. Other
// objects have to outlive the instance, or be replaced by null before they are destroyed.
class AnimationInstance : public std::enable_shared_from_this<AnimationInstance> {
public:
    static const String EventNamespace;  // "AnimationInstance"
    static const String EventAnimationStarted;
    static const String EventAnimationStopped;
    static const String EventAnimationPaused;
    static const String EventAnimationUnpaused;
    static const String EventAnimationEnded;
    static const String EventAnimationLooped;

    explicit AnimationInstance(std::shared_ptr<Animation> definition);
    ~AnimationInstance() { unsubscribeAutoConnections(); }

    Animation* getDefinition() const { return d_definition.get(); }
    PropertySet* getTarget() const { return d_target.get(); }
    void setTarget(PropertySet* target);
    void setTargetWindow(Window* window);  // the window becomes target, receiver and sender
    EventSet* getEventReceiver() const { return d_eventReceiver.get(); }
    void setEventReceiver(EventSet* receiver) { d_eventReceiver = receiver; }
    EventSet* getEventSender() const { return d_eventSender.get(); }
    void setEventSender(EventSet* sender);

    float getPosition() const { return d_position; }
    void setPosition(float seconds);
    float getSpeed() const { return d_speed; }
    void setSpeed(float factor);
    // If this is true, the next step does not move the animation, however much time has passed.
    bool getSkipNextStep() const { return d_skipNextStep; }
    void setSkipNextStep(bool setting) { d_skipNextStep = setting; }
    // Limits in seconds: a step longer than "skip" does not move the animation, and a step longer
    // than "clamp" is shortened to it. 0 or a negative number switches a limit off.
    float getMaxStepDeltaSkip() const { return d_maxStepDeltaSkip; }
    void setMaxStepDeltaSkip(float seconds) { d_maxStepDeltaSkip = seconds; }
    float getMaxStepDeltaClamp() const { return d_maxStepDeltaClamp; }
    void setMaxStepDeltaClamp(float seconds) { d_maxStepDeltaClamp = seconds; }

    void start(bool skipNextStep = true);
    void stop();
    void pause();
    void unpause(bool skipNextStep = true);
    void togglePause(bool skipNextStep = true);
    bool isRunning() const { return d_running; }
    void step(float delta);
    void apply();
    void release();  // stops without an event and forgets target, receiver and sender

    bool handleStart(const EventArgs&) { return start(true), true; }
    bool handleStop(const EventArgs&) { return stop(), true; }
    bool handlePause(const EventArgs&) { return pause(), true; }
    bool handleUnpause(const EventArgs&) { return unpause(true), true; }
    bool handleTogglePause(const EventArgs&) { return togglePause(true), true; }

    // savePropertyValue() saves the current value of a property of the target, usually when the
    // animation starts. getSavedPropertyValue() returns the saved value. If there is none, it saves
    // the current value first.
    void savePropertyValue(const String& name);
    const String& getSavedPropertyValue(const String& name);

    void addAutoConnection(Event::Connection connection);
    void unsubscribeAutoConnections();

private:
    // A pointer to an object. If the object is a window, get() returns null after its destruction.
    template <class Set> class SetRef {
    public:
        SetRef(Set* set = nullptr) : d_set(set) {
            if (auto* window = dynamic_cast<Window*>(set)) d_window = window->getReference();
        }
        Set* get() const { return isDestroyed() ? nullptr : d_set; }
        bool isDestroyed() const { return d_window && !*d_window; }

    private:
        Set* d_set;
        std::shared_ptr<Window*> d_window;
    };

    float limited(float delta);
    void moveOnce(float by);
    void moveInRounds(float by);
    void fire(const String& event);

    const std::shared_ptr<Animation> d_definition;
    SetRef<PropertySet> d_target;
    SetRef<EventSet> d_eventReceiver;
    SetRef<EventSet> d_eventSender;
    float d_position = 0;  // seconds
    float d_speed = 1;
    bool d_bounceBackwards = false;
    bool d_running = false;
    bool d_skipNextStep = false;
    float d_maxStepDeltaSkip = -1;
    float d_maxStepDeltaClamp = -1;
    std::map<String, String, String::FastLessCompare> d_savedPropertyValues;
    std::vector<Event::Connection> d_autoConnections;
};

}  // namespace GUI
