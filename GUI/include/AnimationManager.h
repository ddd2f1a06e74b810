#pragma once

#include <map>
#include <memory>
#include <vector>

#include "GUI/include/Animation.h"
#include "GUI/include/Interpolator.h"
#include "GUI/include/Singleton.h"

namespace GUI {

// Owns the animations, what plays them, and the interpolators of the usual property types. The
// System steps it with each time pulse.
class AnimationManager : public Singleton<AnimationManager> {
public:
    static const String s_xmlSchemaName;
    static String s_defaultResourceGroup;  // of files that are loaded without one

    AnimationManager();
    ~AnimationManager();

    // Interpolators from outside stay their maker's, who removes them before they go.
    void addInterpolator(Interpolator* interpolator);
    void removeInterpolator(Interpolator* interpolator);
    Interpolator* getInterpolator(const String& type) const;

    Animation* createAnimation(const String& name);
    void destroyAnimation(const String& name);  // with its instances
    void destroyAnimation(Animation* animation) { destroyAnimation(animation->getName()); }
    Animation* getAnimation(const String& name) const;
    Animation* getAnimationAtIdx(size_t index) const;  // by name
    size_t getNumAnimations() const { return d_animations.size(); }

    AnimationInstance* instantiateAnimation(Animation* animation);
    AnimationInstance* instantiateAnimation(const String& name);
    void destroyAnimationInstance(AnimationInstance* instance);
    void destroyAllInstancesOfAnimation(Animation* animation);
    AnimationInstance* getAnimationInstanceAtIdx(size_t index) const;  // as they were made
    size_t getNumAnimationInstances() const { return d_instances.size(); }

    // An instance that fails is stopped; the others go on.
    void stepInstances(float delta);

    // What came before a failure stays.
    void loadAnimationsFromXML(const String& filename, const String& resourceGroup = String());

private:
    // Shared with the steps that are under way: a handler may destroy what is being played.
    using Instances = std::vector<std::shared_ptr<AnimationInstance>>;

    std::vector<std::unique_ptr<Interpolator>> d_basicInterpolators;
    std::map<String, Interpolator*, String::FastLessCompare> d_interpolators;
    std::map<String, std::shared_ptr<Animation>> d_animations;
    Instances d_instances;
};

}  // namespace GUI
