#pragma once
// The definition of an animation: it has affectors, and each changes one property from key frame to
// key frame. An AnimationInstance plays it.
#include <map>
#include <memory>
#include <vector>

#include "GUI/include/String.h"

namespace GUI {

class Affector;
class Animation;
class AnimationInstance;
class Interpolator;

// A value for the affector's property, and its position in the animation, in seconds.
class KeyFrame {
public:
    // How the value changes from the previous key frame to this one.
    enum Progression { Linear, QuadraticAccelerating, QuadraticDecelerating, Discrete };

    KeyFrame(Affector* parent, float position) : d_parent(parent), d_position(position) {}

    Affector* getParent() const { return d_parent; }
    float getPosition() const { return d_position; }
    void moveToPosition(float position);
    void notifyPositionChanged(float position) { d_position = position; }

    const String& getValue() const { return d_value; }
    void setValue(const String& value) { d_value = value; }
    // If a source property is named, the key frame's value is the value that the target had in that
    // property when the animation started.
    const String& getSourceProperty() const { return d_sourceProperty; }
    void setSourceProperty(const String& name) { d_sourceProperty = name; }
    Progression getProgression() const { return d_progression; }
    void setProgression(Progression progression) { d_progression = progression; }

    const String& getValueForAnimation(AnimationInstance& instance) const;
    void savePropertyValue(AnimationInstance& instance) const;
    float alterInterpolationPosition(float position) const;

private:
    Affector* d_parent;
    float d_position;
    String d_value;
    String d_sourceProperty;
    Progression d_progression = Linear;
};

// Changes one property of the target along a series of key frames. No two key frames have the same
// position.
class Affector {
public:
    // Absolute sets the property to the interpolated value. For numbers, Relative adds this value
    // to the one that the target had when the animation started, and RelativeMultiply multiplies
    // the two.
    enum ApplicationMethod { Absolute, Relative, RelativeMultiply };

    explicit Affector(Animation* parent) : d_parent(parent) {}

    Animation* getParent() const { return d_parent; }
    ApplicationMethod getApplicationMethod() const { return d_applicationMethod; }
    void setApplicationMethod(ApplicationMethod method) { d_applicationMethod = method; }
    const String& getTargetProperty() const { return d_targetProperty; }
    void setTargetProperty(const String& name) { d_targetProperty = name; }
    const Interpolator* getInterpolator() const { return d_interpolator; }
    void setInterpolator(const Interpolator* interpolator) { d_interpolator = interpolator; }
    void setInterpolator(const String& type);

    KeyFrame* createKeyFrame(float position);
    KeyFrame* createKeyFrame(float position, const String& value,
                             KeyFrame::Progression progression = KeyFrame::Linear,
                             const String& sourceProperty = String());
    void destroyKeyFrame(KeyFrame* keyFrame);
    KeyFrame* getKeyFrameAtPosition(float position) const;
    KeyFrame* getKeyFrameAtIdx(size_t index) const;
    size_t getNumKeyFrames() const { return d_keyFrames.size(); }
    void moveKeyFrameToPosition(KeyFrame* keyFrame, float position);
    void moveKeyFrameToPosition(float oldPosition, float newPosition);

    void savePropertyValues(AnimationInstance& instance) const;
    void apply(AnimationInstance& instance) const;

private:
    void requireFree(float position, const char* operation) const;
    String valueAt(float position, AnimationInstance& instance) const;

    Animation* d_parent;
    ApplicationMethod d_applicationMethod = Absolute;
    String d_targetProperty;
    const Interpolator* d_interpolator = nullptr;
    std::map<float, std::unique_ptr<KeyFrame>> d_keyFrames;
};

// A named animation. The AnimationManager creates and destroys it.
class Animation : public std::enable_shared_from_this<Animation> {
public:
    enum ReplayMode { Once, Loop, Bounce };

    explicit Animation(const String& name) : d_name(name) {}

    const String& getName() const { return d_name; }
    ReplayMode getReplayMode() const { return d_replayMode; }
    void setReplayMode(ReplayMode mode) { d_replayMode = mode; }
    float getDuration() const { return d_duration; }
    void setDuration(float seconds) { d_duration = seconds; }
    // Whether an instance starts as soon as it gets a target.
    bool getAutoStart() const { return d_autoStart; }
    void setAutoStart(bool setting) { d_autoStart = setting; }

    Affector* createAffector();
    Affector* createAffector(const String& targetProperty, const String& interpolator);
    void destroyAffector(Affector* affector);
    Affector* getAffectorAtIdx(size_t index) const;
    size_t getNumAffectors() const { return d_affectors.size(); }

    // An instance performs the action when its event sender fires the event. The actions are
    // "Start", "Stop", "Pause", "Unpause" and "TogglePause". An instance subscribes when its event
    // sender is set.
    void defineAutoSubscription(const String& eventName, const String& action);
    void undefineAutoSubscription(const String& eventName, const String& action);
    void undefineAllAutoSubscriptions() { d_autoSubscriptions.clear(); }
    void autoSubscribe(AnimationInstance& instance) const;
    void autoUnsubscribe(AnimationInstance& instance) const;

    void savePropertyValues(AnimationInstance& instance) const;
    void apply(AnimationInstance& instance) const;

private:
    using Subscriptions = std::multimap<String, String>;  // from the event's name to the action

    Subscriptions::const_iterator findAutoSubscription(const String& eventName,
                                                       const String& action) const;

    const String d_name;
    ReplayMode d_replayMode = Loop;
    float d_duration = 0;  // seconds
    bool d_autoStart = false;
    std::vector<std::unique_ptr<Affector>> d_affectors;
    Subscriptions d_autoSubscriptions;
};

}  // namespace GUI
