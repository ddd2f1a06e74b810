/*
 * Keeps interpolators by type, animation definitions by name, and the instances that play those
 * definitions. Definitions come from createAnimation, which the XML handler also calls while
 * loadAnimationsFromXML parses a file. instantiateAnimation makes instances of a definition, and
 * stepInstances advances them. The manager holds definitions and instances through shared pointers
 * and hands out raw pointers, which own nothing. Destroying a definition destroys its instances
 * first.
 */
#include "GUI/include/AnimationManager.h"

#include <algorithm>
#include <iterator>

#include "GUI/include/AnimationInstance.h"
#include "GUI/include/BasicInterpolators.h"
#include "GUI/include/Exceptions.h"
#include "GUI/include/Logger.h"
#include "GUI/include/System.h"
#include "GUI/src/Animation_xmlHandler.h"
#include "platform/Guard.h"

namespace GUI {

const String AnimationManager::s_xmlSchemaName("Animation.xsd");
String AnimationManager::s_defaultResourceGroup;

AnimationManager::AnimationManager() {
    logLine(Standard, "GUI::AnimationManager singleton created ", Logger::address(this));
    Interpolator* const basic[] = {new StringInterpolator("String"),
                                   new FloatInterpolator("float"),
                                   new IntInterpolator("int"),
                                   new UintInterpolator("uint"),
                                   new BoolInterpolator("bool"),
                                   new SizeInterpolator("Size"),
                                   new PointInterpolator("Point"),
                                   new Vector3Interpolator("Vector3"),
                                   new RectInterpolator("Rect"),
                                   new ColourInterpolator("colour"),
                                   new ColourRectInterpolator("ColourRect"),
                                   new UDimInterpolator("UDim"),
                                   new UVector2Interpolator("UVector2"),
                                   new URectInterpolator("URect"),
                                   new UBoxInterpolator("UBox")};
    // d_basicInterpolators keeps the built-in objects, while addInterpolator registers a plain
    // pointer under the type that each object reports.
    for (Interpolator* interpolator : basic) {
        d_basicInterpolators.emplace_back(interpolator);
        addInterpolator(interpolator);
    }
}

AnimationManager::~AnimationManager() {
    logLine(Standard, "GUI::AnimationManager singleton destroyed ", Logger::address(this));
}

// --- Interpolators

void AnimationManager::addInterpolator(Interpolator* interpolator) {
    // emplace leaves an existing entry alone, so a duplicate type throws without replacing
    // anything. The map stores a plain pointer, so the object has to outlive its registration.
    if (!d_interpolators.emplace(interpolator->getType(), interpolator).second)
        throw AlreadyExistsException(
            "AnimationManager::addInterpolator: Interpolator of given type already exists.");
}

void AnimationManager::removeInterpolator(Interpolator* interpolator) {
    // The entry is found by type, not by address, and the object itself is not deleted.
    if (!d_interpolators.erase(interpolator->getType()))
        throw UnknownObjectException(
            "AnimationManager::removeInterpolator: Interpolator of given type not found.");
}

Interpolator* AnimationManager::getInterpolator(const String& type) const {
    const auto found = d_interpolators.find(type);
    if (found != d_interpolators.end()) return found->second;
    throw UnknownObjectException(
        "AnimationManager::getInterpolator: Interpolator of given type not found.");
}

// --- Animations

Animation* AnimationManager::createAnimation(const String& name) {
    // A single search both detects a duplicate and yields the slot that is filled below. For a
    // duplicate name the existing definition stays untouched.
    const auto [entry, isNew] = d_animations.try_emplace(name);
    if (!isNew)
        throw AlreadyExistsException(
            "AnimationManager::createAnimation: Animation with given name already exists.");
    entry->second = std::make_shared<Animation>(name);
    return entry->second.get();
}

void AnimationManager::destroyAnimation(const String& name) {
    const auto found = d_animations.find(name);
    if (found == d_animations.end())
        throw UnknownObjectException(
            "AnimationManager::destroyAnimation: Animation with given name not found.");
    // Instances are matched by the definition's address, so they go while the map entry still
    // keeps that definition alive.
    destroyAllInstancesOfAnimation(found->second.get());
    d_animations.erase(found);
}

Animation* AnimationManager::getAnimation(const String& name) const {
    const auto found = d_animations.find(name);
    if (found != d_animations.end()) return found->second.get();
    throw UnknownObjectException(
        "AnimationManager::getAnimation: Animation with given name not found.");
}

Animation* AnimationManager::getAnimationAtIdx(size_t index) const {
    // The index follows the map's iteration order, so adding or destroying an animation can shift
    // it.
    if (index < d_animations.size()) return std::next(d_animations.begin(), index)->second.get();
    throw InvalidRequestException("AnimationManager::getAnimationAtIdx: Out of bounds.");
}

void AnimationManager::loadAnimationsFromXML(const String& filename, const String& resourceGroup) {
    if (filename.empty())
        throw InvalidRequestException(
            "AnimationManager::loadAnimationsFromXML: filename supplied for file loading must be "
            "valid.");
    Animation_xmlHandler handler;
    // A failure is logged and passed on to the caller. Nothing is rolled back here: definitions
    // created before it stay registered.
    try {
        System::getSingleton().getXMLParser().parseXMLFile(
            handler, filename, s_xmlSchemaName,
            resourceGroup.empty() ? s_defaultResourceGroup : resourceGroup);
    } catch (...) {
        logLine(Errors,
                "AnimationManager::loadAnimationsFromXML: loading of animations from file '",
                filename, "' has failed.");
        throw;
    }
}

// --- Instances

AnimationInstance* AnimationManager::instantiateAnimation(Animation* animation) {
    // shared_from_this needs an animation that a shared pointer already owns, as createAnimation
    // provides; otherwise it throws std::bad_weak_ptr.
    d_instances.push_back(std::make_shared<AnimationInstance>(animation->shared_from_this()));
    return d_instances.back().get();
}

AnimationInstance* AnimationManager::instantiateAnimation(const String& name) {
    return instantiateAnimation(getAnimation(name));
}

void AnimationManager::destroyAnimationInstance(AnimationInstance* instance) {
    // Only addresses are compared, so the given pointer is not dereferenced until it is known to
    // be in the list.
    const auto found = std::find_if(d_instances.begin(), d_instances.end(),
                                    [&](const auto& own) { return own.get() == instance; });
    if (found == d_instances.end())
        throw InvalidRequestException(
            "AnimationManager::destroyAnimationInstance: Given animation instance not found.");
    instance->release();
    d_instances.erase(found);
}

void AnimationManager::destroyAllInstancesOfAnimation(Animation* animation) {
    // Moves the doomed instances to the end and keeps the order of the rest: destroying A in the
    // list A, B, A, C gives B, C, A, A, with left at the third. std::remove_if would leave
    // moved-from pointers at the end, on which release could not be called.
    const auto left = std::stable_partition(
        d_instances.begin(), d_instances.end(),
        [&](const auto& instance) { return instance->getDefinition() != animation; });
    std::for_each(left, d_instances.end(), [](const auto& instance) { instance->release(); });
    d_instances.erase(left, d_instances.end());
}

AnimationInstance* AnimationManager::getAnimationInstanceAtIdx(size_t index) const {
    if (index < d_instances.size()) return d_instances[index].get();
    throw InvalidRequestException("AnimationManager::getAnimationInstanceAtIdx: Out of bounds.");
}

void AnimationManager::stepInstances(float delta) {
    // The copy keeps the loop valid if a step creates or destroys instances, and its shared
    // pointers keep each instance alive until the loop ends. An instance created meanwhile is
    // first stepped by the next call.
    const Instances instances = d_instances;
    for (const auto& instance : instances)
        if (!platform::guarded("playing an animation", [&] { instance->step(delta); }))
            platform::guarded("stopping an animation", [&] { instance->stop(); });
}

}  // namespace GUI
