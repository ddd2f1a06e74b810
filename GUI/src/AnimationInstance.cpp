#include "GUI/include/AnimationInstance.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "GUI/include/Animation.h"
#include "GUI/include/Exceptions.h"

namespace GUI {

const String AnimationInstance::EventNamespace("AnimationInstance");
const String AnimationInstance::EventAnimationStarted("AnimationStarted");
const String AnimationInstance::EventAnimationStopped("AnimationStopped");
const String AnimationInstance::EventAnimationPaused("AnimationPaused");
const String AnimationInstance::EventAnimationUnpaused("AnimationUnpaused");
const String AnimationInstance::EventAnimationEnded("AnimationEnded");
const String AnimationInstance::EventAnimationLooped("AnimationLooped");

AnimationInstance::AnimationInstance(std::shared_ptr<Animation> definition)
    : d_definition(std::move(definition)) {}

// --- Target and event receiver

void AnimationInstance::setTarget(PropertySet* target) {
    d_target = target;
    d_savedPropertyValues.clear();
    if (target && d_definition->getAutoStart() && !d_running) start(true);
}

void AnimationInstance::setTargetWindow(Window* window) {
    const auto self = shared_from_this();  // a handler of the start event may destroy the instance
    setTarget(window);
    setEventReceiver(window);
    setEventSender(window);
}

void AnimationInstance::setEventSender(EventSet* sender) {
    unsubscribeAutoConnections();
    d_eventSender = sender;
    if (sender) d_definition->autoSubscribe(*this);
}

void AnimationInstance::release() {
    d_running = false;
    unsubscribeAutoConnections();
    d_target = nullptr;
    d_eventReceiver = nullptr;
    d_eventSender = nullptr;
}

void AnimationInstance::addAutoConnection(Event::Connection connection) {
    d_autoConnections.push_back(std::move(connection));
}

void AnimationInstance::unsubscribeAutoConnections() {
    for (const Event::Connection& connection : d_autoConnections) connection->disconnect();
    d_autoConnections.clear();
}

void AnimationInstance::savePropertyValue(const String& name) {
    const PropertySet* const target = getTarget();
    d_savedPropertyValues[name] = target ? target->getProperty(name) : String();
}

const String& AnimationInstance::getSavedPropertyValue(const String& name) {
    if (!d_savedPropertyValues.count(name)) savePropertyValue(name);
    return d_savedPropertyValues[name];
}

// --- Playing

void AnimationInstance::setPosition(float seconds) {
    if (!(seconds >= 0 && seconds <= d_definition->getDuration()))
        throw InvalidRequestException(
            "AnimationInstance::setPosition: Unable to set position of this animation instace "
            "because given position isn't in interval [0.0, duration of animation].");
    d_position = seconds;
}

void AnimationInstance::setSpeed(float factor) {
    if (factor < 0)
        throw InvalidRequestException(
            "AnimationInstance::setSpeed: You can't set playback speed to a value that's lower "
            "than 0.0");
    if (factor == 0)
        throw InvalidRequestException(
            "AnimationInstance::setSpeed: You can't set playback speed to zero, please use "
            "AnimationInstance::pause instead");
    d_speed = factor;
}

void AnimationInstance::start(bool skipNextStep) {
    setPosition(0);
    d_savedPropertyValues.clear();
    d_definition->savePropertyValues(*this);
    d_bounceBackwards = false;
    d_skipNextStep = skipNextStep;
    d_running = true;
    fire(EventAnimationStarted);
}

void AnimationInstance::stop() {
    d_position = 0;
    d_running = false;
    fire(EventAnimationStopped);
}

void AnimationInstance::pause() {
    d_running = false;
    fire(EventAnimationPaused);
}

void AnimationInstance::unpause(bool skipNextStep) {
    d_skipNextStep = skipNextStep;
    d_running = true;
    fire(EventAnimationUnpaused);
}

void AnimationInstance::togglePause(bool skipNextStep) {
    if (d_running)
        pause();
    else
        unpause(skipNextStep);
}

void AnimationInstance::step(float delta) {
    if (!d_running) return;
    if (delta < 0)
        throw InvalidRequestException(
            "AnimationInstance::step: You can't step the Animation Instance with a negative "
            "delta.");
    if (d_target.isDestroyed()) return stop();

    const auto self = shared_from_this();  // a handler may destroy this instance
    const float by = limited(delta) * d_speed;
    if (d_definition->getReplayMode() == Animation::Once)
        moveOnce(by);
    else
        moveInRounds(by);
    apply();
}

float AnimationInstance::limited(float delta) {
    if (d_maxStepDeltaSkip > 0 && delta > d_maxStepDeltaSkip) delta = 0;
    if (d_maxStepDeltaClamp > 0) delta = std::min(delta, d_maxStepDeltaClamp);
    return std::exchange(d_skipNextStep, false) ? 0 : delta;
}

void AnimationInstance::moveOnce(float by) {
    d_position += by;
    const float end = d_definition->getDuration();
    if (d_position < end) return;
    stop();
    fire(EventAnimationEnded);
    if (!d_running) d_position = end;  // unless a handler has restarted it
}

// Moves through an animation that repeats. Each round begins at the start again, or the rounds run
// forwards and backwards in turn.
void AnimationInstance::moveInRounds(float by) {
    const float duration = d_definition->getDuration();
    const bool bounces = d_definition->getReplayMode() == Animation::Bounce;
    float position = d_position + (bounces && d_bounceBackwards ? -by : by);

    // Goes back to the start if the duration is 0, or so small that subtracting it does not change
    // the position. The loop below could not bring such a position back into the animation.
    const float distance = std::abs(position);
    if (!(distance - duration < distance)) position = 0;

    while (duration > 0 && (position < 0 || position > duration)) {
        if (bounces) {
            d_bounceBackwards = position > duration;
            position = d_bounceBackwards ? 2 * duration - position : -position;
        } else {
            position -= duration;
        }
        fire(EventAnimationLooped);
    }
    d_position = position;
}

void AnimationInstance::apply() {
    if (getTarget()) d_definition->apply(*this);
}

void AnimationInstance::fire(const String& event) {
    EventSet* const receiver = getEventReceiver();
    if (!receiver) return;
    // One handler may destroy this instance before the next one is called.
    const auto self = shared_from_this();
    AnimationEventArgs e(this);
    receiver->fireEvent(event, e, EventNamespace);
}

}  // namespace GUI
