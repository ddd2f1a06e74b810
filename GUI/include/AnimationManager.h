#pragma once

#include <map>
#include <memory>
#include <vector>

#include "GUI/include/Animation.h"
#include "GUI/include/Interpolator.h"
#include "GUI/include/Singleton.h"

namespace GUI {

// Owns the animations, their instances, and the interpolators for the usual types of properties.
// System::injectTimePulse() calls stepInstances() while the root window is visible.
class AnimationManager : public Singleton<AnimationManager> {
public:
    static const String s_xmlSchemaName;
    static String s_defaultResourceGroup;  // for files that are loaded without a group

    AnimationManager();
    ~AnimationManager();

    // The caller keeps the ownership of an added interpolator. It may be destroyed once it has been
    // removed and no affector uses it any more.
    void addInterpolator(Interpolator* interpolator);
    void removeInterpolator(Interpolator* interpolator);
    Interpolator* getInterpolator(const String& type) const;

    Animation* createAnimation(const String& name);
    void destroyAnimation(const String& name);  // also destroys its instances
    void destroyAnimation(Animation* animation) { destroyAnimation(animation->getName()); }
    Animation* getAnimation(const String& name) const;
    Animation* getAnimationAtIdx(size_t index) const;  // animations are sorted by name
    size_t getNumAnimations() const { return d_animations.size(); }

    AnimationInstance* instantiateAnimation(Animation* animation);
    AnimationInstance* instantiateAnimation(const String& name);
    void destroyAnimationInstance(AnimationInstance* instance);
    void destroyAllInstancesOfAnimation(Animation* animation);
    // Instances are in the order of their creation.
    AnimationInstance* getAnimationInstanceAtIdx(size_t index) const;
    size_t getNumAnimationInstances() const { return d_instances.size(); }

    // If the step of one instance throws, this instance is stopped, and the others are still
    // stepped.
    void stepInstances(float delta);

    // If loading fails, the animations that were created before the failure stay. The last one may
    // be incomplete.
    void loadAnimationsFromXML(const String& filename, const String& resourceGroup = String());

private:
    // Shared pointers, because an event handler may destroy an instance while it is being stepped.
    using Instances = std::vector<std::shared_ptr<AnimationInstance>>;

    std::vector<std::unique_ptr<Interpolator>> d_basicInterpolators;
    std::map<String, Interpolator*, String::FastLessCompare> d_interpolators;
    std::map<String, std::shared_ptr<Animation>> d_animations;
    Instances d_instances;
};

}  // namespace GUI
