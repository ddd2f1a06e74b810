#include "GUI/include/Animation.h"

#include <algorithm>
#include <cmath>
#include <iterator>

#include "GUI/include/AnimationInstance.h"
#include "GUI/include/AnimationManager.h"
#include "GUI/include/Exceptions.h"
#include "GUI/include/Logger.h"

namespace GUI {

// --- Key frame

void KeyFrame::moveToPosition(float position) {
    d_parent->moveKeyFrameToPosition(this, position);
}

const String& KeyFrame::getValueForAnimation(AnimationInstance& instance) const {
    return d_sourceProperty.empty() ? d_value : instance.getSavedPropertyValue(d_sourceProperty);
}

void KeyFrame::savePropertyValue(AnimationInstance& instance) const {
    if (!d_sourceProperty.empty()) instance.savePropertyValue(d_sourceProperty);
}

float KeyFrame::alterInterpolationPosition(float position) const {
    switch (d_progression) {
        case Linear:
            return position;
        case QuadraticAccelerating:
            return position * position;
        case QuadraticDecelerating:
            return std::sqrt(position);
        case Discrete:
            return position < 1 ? 0.0f : 1.0f;
    }
    return position;
}

// --- Affector

void Affector::setInterpolator(const String& type) {
    d_interpolator = AnimationManager::getSingleton().getInterpolator(type);
}

void Affector::requireFree(float position, const char* operation) const {
    if (!std::isfinite(position))
        throw InvalidRequestException(String("Affector::") + operation +
                                      ": The position of a KeyFrame has to be a number.");
    if (d_keyFrames.count(position))
        throw InvalidRequestException(String("Affector::") + operation +
                                      ": Unable to create KeyFrame at given position, there "
                                      "already is a KeyFrame on that position.");
}

KeyFrame* Affector::createKeyFrame(float position) {
    requireFree(position, "createKeyFrame");
    return (d_keyFrames[position] = std::make_unique<KeyFrame>(this, position)).get();
}

KeyFrame* Affector::createKeyFrame(float position, const String& value,
                                   KeyFrame::Progression progression,
                                   const String& sourceProperty) {
    KeyFrame* const keyFrame = createKeyFrame(position);
    keyFrame->setValue(value);
    keyFrame->setProgression(progression);
    keyFrame->setSourceProperty(sourceProperty);
    return keyFrame;
}

void Affector::destroyKeyFrame(KeyFrame* keyFrame) {
    if (keyFrame->getParent() != this || !d_keyFrames.erase(keyFrame->getPosition()))
        throw InvalidRequestException(
            "Affector::destroyKeyFrame: Unable to destroy given KeyFrame! No such KeyFrame was "
            "found.");
}

KeyFrame* Affector::getKeyFrameAtPosition(float position) const {
    const auto found = d_keyFrames.find(position);
    if (found != d_keyFrames.end()) return found->second.get();
    throw InvalidRequestException(
        "Affector::getKeyFrameAtPosition: Can't find a KeyFrame with given position.");
}

KeyFrame* Affector::getKeyFrameAtIdx(size_t index) const {
    if (index < d_keyFrames.size()) return std::next(d_keyFrames.begin(), index)->second.get();
    throw InvalidRequestException("Affector::getKeyFrameAtIdx: Out of bounds!");
}

void Affector::moveKeyFrameToPosition(KeyFrame* keyFrame, float position) {
    moveKeyFrameToPosition(keyFrame->getPosition(), position);
}

void Affector::moveKeyFrameToPosition(float oldPosition, float newPosition) {
    KeyFrame* const keyFrame = getKeyFrameAtPosition(oldPosition);
    if (newPosition == oldPosition) return;
    requireFree(newPosition, "moveKeyFrameToPosition");
    auto entry = d_keyFrames.extract(oldPosition);
    entry.key() = newPosition;
    d_keyFrames.insert(std::move(entry));
    keyFrame->notifyPositionChanged(newPosition);
}

void Affector::savePropertyValues(AnimationInstance& instance) const {
    if (d_applicationMethod != Absolute) instance.savePropertyValue(d_targetProperty);
    for (const auto& [position, keyFrame] : d_keyFrames) keyFrame->savePropertyValue(instance);
}

void Affector::apply(AnimationInstance& instance) const {
    PropertySet* const target = instance.getTarget();
    if (!target || d_keyFrames.empty()) return;
    if (d_targetProperty.empty())
        return logOnce(Warnings, "Affector can't be applied when no target property is set!");
    if (!d_interpolator)
        return logOnce(Warnings, "Affector can't be applied when no interpolator is set!");
    target->setProperty(d_targetProperty, valueAt(instance.getPosition(), instance));
}

String Affector::valueAt(float position, AnimationInstance& instance) const {
    // `left` and `right` are the key frames around the position. Both are the same one if the
    // position is on a key frame, before the first or after the last.
    auto right = d_keyFrames.lower_bound(position);
    if (right == d_keyFrames.end()) --right;
    auto left = right;
    if (left->first > position && left != d_keyFrames.begin()) --left;
    float between = 0;
    if (left != right)
        between = right->second->alterInterpolationPosition((position - left->first) /
                                                            (right->first - left->first));

    const String& value1 = left->second->getValueForAnimation(instance);
    const String& value2 = right->second->getValueForAnimation(instance);
    if (d_applicationMethod == Absolute)
        return d_interpolator->interpolateAbsolute(value1, value2, between);
    const String& base = instance.getSavedPropertyValue(d_targetProperty);
    return d_applicationMethod == Relative
               ? d_interpolator->interpolateRelative(base, value1, value2, between)
               : d_interpolator->interpolateRelativeMultiply(base, value1, value2, between);
}

// --- Animation

Affector* Animation::createAffector() {
    return d_affectors.emplace_back(std::make_unique<Affector>(this)).get();
}

Affector* Animation::createAffector(const String& targetProperty, const String& interpolator) {
    const Interpolator* const found =
        AnimationManager::getSingleton().getInterpolator(interpolator);
    Affector* const affector = createAffector();
    affector->setTargetProperty(targetProperty);
    affector->setInterpolator(found);
    return affector;
}

void Animation::destroyAffector(Affector* affector) {
    const auto found = std::find_if(d_affectors.begin(), d_affectors.end(),
                                    [&](const auto& own) { return own.get() == affector; });
    if (found == d_affectors.end())
        throw InvalidRequestException("Animation::destroyAffector: Given affector not found!");
    d_affectors.erase(found);
}

Affector* Animation::getAffectorAtIdx(size_t index) const {
    if (index < d_affectors.size()) return d_affectors[index].get();
    throw InvalidRequestException("Animation::getAffectorAtIdx: Out of bounds.");
}

Animation::Subscriptions::const_iterator Animation::findAutoSubscription(
    const String& eventName, const String& action) const {
    const auto [begin, end] = d_autoSubscriptions.equal_range(eventName);
    const auto found =
        std::find_if(begin, end, [&](const auto& entry) { return entry.second == action; });
    return found == end ? d_autoSubscriptions.end() : found;
}

void Animation::defineAutoSubscription(const String& eventName, const String& action) {
    if (findAutoSubscription(eventName, action) != d_autoSubscriptions.end())
        throw InvalidRequestException(
            "Animation::defineAutoSubscription: Unable to define given Auto Subscription - exactly "
            "the same auto subscription is already there!");
    d_autoSubscriptions.emplace(eventName, action);
}

void Animation::undefineAutoSubscription(const String& eventName, const String& action) {
    const auto found = findAutoSubscription(eventName, action);
    if (found == d_autoSubscriptions.end())
        throw InvalidRequestException(
            "Animation::undefineAutoSubscription: Unable to undefine given Auto Subscription - not "
            "found!");
    d_autoSubscriptions.erase(found);
}

void Animation::autoSubscribe(AnimationInstance& instance) const {
    static constexpr struct {
        const char* name;
        bool (AnimationInstance::*handler)(const EventArgs&);
    } Actions[] = {{"Start", &AnimationInstance::handleStart},
                   {"Stop", &AnimationInstance::handleStop},
                   {"Pause", &AnimationInstance::handlePause},
                   {"Unpause", &AnimationInstance::handleUnpause},
                   {"TogglePause", &AnimationInstance::handleTogglePause}};

    EventSet* const sender = instance.getEventSender();
    if (!sender) return;
    for (const auto& [event, wanted] : d_autoSubscriptions) {
        const auto action =
            std::find_if(std::begin(Actions), std::end(Actions),
                         [&name = wanted](const auto& known) { return name == known.name; });
        if (action == std::end(Actions)) {
            autoUnsubscribe(instance);
            throw InvalidRequestException("Animation::autoSubscribe: Unable to auto subscribe! '" +
                                          wanted + "' is not a valid action.");
        }
        instance.addAutoConnection(sender->subscribeEvent(event, {action->handler, &instance}));
    }
}

void Animation::autoUnsubscribe(AnimationInstance& instance) const {
    instance.unsubscribeAutoConnections();
}

void Animation::savePropertyValues(AnimationInstance& instance) const {
    for (const auto& affector : d_affectors) affector->savePropertyValues(instance);
}

// The loop counts by index, because a handler of a property change may destroy an affector.
void Animation::apply(AnimationInstance& instance) const {
    for (size_t i = 0; i < d_affectors.size(); ++i) d_affectors[i]->apply(instance);
}

}  // namespace GUI
