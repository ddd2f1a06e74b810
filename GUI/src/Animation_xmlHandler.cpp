/*
 * Turns the XML events of an animation file into calls on the AnimationManager and the objects it
 * creates. Each start tag that is valid at its level makes a handler for that element, stored in
 * d_chainedHandler, and the work is done in that handler's constructor from the tag's attributes.
 * The levels therefore build on each other: a definition creates the animation, an affector is
 * added to that animation, and a key frame to that affector. Misplaced elements are logged and
 * otherwise ignored.
 */
#include "GUI/src/Animation_xmlHandler.h"

#include "GUI/include/AnimationManager.h"
#include "GUI/include/Logger.h"

namespace GUI {

namespace {

template <class Value> struct Name {
    const char* text;
    Value value;
};

// "loop" is missing here, as are "absolute" and "linear" in the tables below, because the callers
// of find pass those values as the fallback.
constexpr Name<Animation::ReplayMode> ReplayModes[] = {{"once", Animation::Once},
                                                       {"bounce", Animation::Bounce}};
constexpr Name<Affector::ApplicationMethod> ApplicationMethods[] = {
    {"relative", Affector::Relative}, {"relative multiply", Affector::RelativeMultiply}};
constexpr Name<KeyFrame::Progression> Progressions[] = {
    {"discrete", KeyFrame::Discrete},
    {"quadratic accelerating", KeyFrame::QuadraticAccelerating},
    {"quadratic decelerating", KeyFrame::QuadraticDecelerating}};

// An unknown or empty text gives the fallback without a message: in ReplayModes "bounce" yields
// Bounce, while "bouncing" yields the Loop passed by the caller.
template <class Value, size_t Count>
Value find(const Name<Value> (&names)[Count], const String& text, Value otherwise) {
    for (const Name<Value>& name : names)
        if (text == name.text) return name.value;
    return otherwise;
}

// Base of the handlers that each read one element, up to its end tag.
class ElementHandler : public ChainedXMLHandler {
protected:
    // Both pointers are stored without copying the text, so they must outlive the handler, as
    // string literals do.
    ElementHandler(const char* element, const char* name) : d_element(element), d_name(name) {}

    // Handlers that accept children override this and call it for the elements they don't know.
    // Those for KeyFrame and Subscription accept none, so any child start tag they receive is
    // logged.
    void elementStartLocal(const String& element, const XMLAttributes&) override {
        logLine(Errors, d_name, "::elementStart: <", element, "> is invalid at this location.");
    }
    // Only the element's own end tag completes the handler. The end tag of a rejected child has
    // another name and leaves it reading.
    void elementEndLocal(const String& element) override { d_completed = element == d_element; }

private:
    const char* const d_element;
    const char* const d_name;
};

class AnimationKeyFrameHandler : public ElementHandler {
public:
    AnimationKeyFrameHandler(const XMLAttributes& attributes, Affector& affector)
        : ElementHandler("KeyFrame", "AnimationKeyFrameHandler") {
        const String value = attributes.getValueAsString("value");
        const String progression = attributes.getValueAsString("progression");
        logLine(Standard,
                "\t\tAdding KeyFrame at position: ", attributes.getValueAsString("position"),
                "  Value: ", value, progression.empty() ? "" : "  Progression: ", progression);
        // The count is taken before the new frame is added, so zero means that this one is the
        // first. The progression is still passed on below.
        if (!progression.empty() && affector.getNumKeyFrames() == 0)
            logLine(Standard,
                    "WARNING: progression type specified for first keyframe in animation will be "
                    "ignored.");
        affector.createKeyFrame(attributes.getValueAsFloat("position"), value,
                                find(Progressions, progression, KeyFrame::Linear),
                                attributes.getValueAsString("sourceProperty"));
    }
};

class AnimationAffectorHandler : public ElementHandler {
public:
    AnimationAffectorHandler(const XMLAttributes& attributes, Animation& animation)
        : ElementHandler("Affector", "AnimationAffectorHandler") {
        const String property = attributes.getValueAsString("property");
        const String interpolator = attributes.getValueAsString("interpolator");
        // The default makes the log name the method in use. As the table lacks "absolute", find
        // then returns Absolute.
        const String method = attributes.getValueAsString("applicationMethod", "absolute");
        logLine(Standard, "\tAdding affector for property: ", property,
                "  Interpolator: ", interpolator, "  Application method: ", method);
        d_affector = animation.createAffector(property, interpolator);
        d_affector->setApplicationMethod(find(ApplicationMethods, method, Affector::Absolute));
    }

private:
    void elementStartLocal(const String& element, const XMLAttributes& attributes) override {
        // The new handler's constructor has already added the key frame when it returns.
        // d_affector is set by then, since this handler's own constructor created it.
        if (element == "KeyFrame")
            d_chainedHandler = std::make_unique<AnimationKeyFrameHandler>(attributes, *d_affector);
        else
            ElementHandler::elementStartLocal(element, attributes);
    }

    Affector* d_affector;
};

class AnimationSubscriptionHandler : public ElementHandler {
public:
    AnimationSubscriptionHandler(const XMLAttributes& attributes, Animation& animation)
        : ElementHandler("Subscription", "AnimationSubscriptionHandler") {
        const String event = attributes.getValueAsString("event");
        const String action = attributes.getValueAsString("action");
        logLine(Standard, "\tAdding subscription to event: ", event, "  Action: ", action);
        animation.defineAutoSubscription(event, action);
    }
};

class AnimationDefinitionHandler : public ElementHandler {
public:
    explicit AnimationDefinitionHandler(const XMLAttributes& attributes)
        : ElementHandler("AnimationDefinition", "AnimationDefinitionHandler") {
        const String name = attributes.getValueAsString("name");
        const String replayMode = attributes.getValueAsString("replayMode", "loop");
        logLine(Standard, "Defining animation named: ", name,
                "  Duration: ", attributes.getValueAsString("duration"),
                "  Replay mode: ", replayMode,
                "  Auto start: ", attributes.getValueAsString("autoStart", "false"));
        // Throws if the name is taken, so the settings below are not applied and the existing
        // animation keeps its own.
        d_animation = AnimationManager::getSingleton().createAnimation(name);
        d_animation->setDuration(attributes.getValueAsFloat("duration"));
        d_animation->setReplayMode(find(ReplayModes, replayMode, Animation::Loop));
        d_animation->setAutoStart(attributes.getValueAsBool("autoStart"));
    }

private:
    void elementStartLocal(const String& element, const XMLAttributes& attributes) override {
        if (element == "Affector")
            d_chainedHandler = std::make_unique<AnimationAffectorHandler>(attributes, *d_animation);
        else if (element == "Subscription")
            d_chainedHandler =
                std::make_unique<AnimationSubscriptionHandler>(attributes, *d_animation);
        else
            ElementHandler::elementStartLocal(element, attributes);
    }

    // Owned by the AnimationManager, so it outlives this handler unless it is destroyed during the
    // parse.
    Animation* d_animation;
};

}  // namespace

void Animation_xmlHandler::elementStartLocal(const String& element,
                                             const XMLAttributes& attributes) {
    // The root gets no handler of its own, so the definitions inside it arrive at this same
    // method.
    if (element == "Animations")
        logLine(Standard, "===== Begin Animations parsing =====");
    else if (element == "AnimationDefinition")
        d_chainedHandler = std::make_unique<AnimationDefinitionHandler>(attributes);
    else
        logLine(Errors, "Animation_xmlHandler::elementStart: <", element,
                "> is invalid at this location.");
}

// Any end tag but the root's is an error here, so a chained handler has to take the closing tag of
// its own element.
void Animation_xmlHandler::elementEndLocal(const String& element) {
    if (element == "Animations")
        logLine(Standard, "===== End Animations parsing =====");
    else
        logLine(Errors, "Animation_xmlHandler::elementEnd: </", element,
                "> is invalid at this location.");
}

}  // namespace GUI
