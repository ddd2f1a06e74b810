#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "engine/sprites/Action.h"

namespace Vendrake {

struct SpriteSoundParam {
    std::wstring name;
    uint8_t volume = 255;
    uint8_t frequency = 128;
};

// The sounds of a model's actions, by the name of a component on the layer `keyLayer`. They are
// only stored.
struct ModelSoundParam {
    using Actions = std::map<std::wstring, std::vector<SpriteSoundParam>>;
    int keyLayer = -1;
    std::map<std::wstring, Actions> components;
};

// A kind of figure, such as a hero. It has layers, which are drawn over one another, the components
// that can be worn on each layer, and the actions.
struct XModel {
    struct Layer {
        std::wstring name;
        std::wstring description;
        bool isRide = false;    // stays on the ground when the figure rides
        bool isEffect = false;  // glows
        // The folder of the animations for each component, by the component's name.
        std::map<std::wstring, std::wstring> components;
    };
    // An action with its name, which is usually the name of its animations, too.
    using NamedAction = std::pair<const std::wstring, Action>;

    // These read the files in the model's folder. LoadActions() and LoadSoundParam() return false
    // when their XML file is damaged, and LoadBase() when a file of the layers is missing or
    // invalid.
    bool LoadActions();
    bool LoadBase();  // reads the layers, their components, and a rider's height on each animal
    bool LoadSoundParam();

    const NamedAction* GetAction(const std::wstring& name) const;  // null when there is none
    int GetHorseHeight(const std::wstring& ride) const;            // 0: unknown

    std::wstring name;
    std::wstring description;
    int titlePos = 0;  // height of the title above the feet
    CPOINT effectPos;
    VKBase base{-10, 0, 10, 0};  // the line on the ground where it stands
    int waterSurfaceType = 0;
    std::vector<Layer> layers;
    std::map<std::wstring, Action> actions;
    // The real names of actions by their aliases.
    std::map<std::wstring, std::wstring> actionRefs;
    std::map<std::wstring, int> horseHeights;
    ModelSoundParam sounds;
};

// The catalogue of sprite models, which is read from "/sprite" at start-up. Editors may change it
// in memory later. Models and actions keep their addresses, since sprites have pointers to them.
class SpriteManager {
public:
    using Name = std::wstring;

    // Reads the list of models. Returns false when it is missing or damaged.
    bool PreInit();
    size_t GetPendingCount() const { return pending_.size(); }  // number of models in the list
    // Reads the files of `count` models of the list, beginning with `first`. A model is left out
    // when one of its Load functions fails. Then its bit in the result is set: bit 0 for `first`,
    // and so on up to bit 63.
    uint64_t Init(size_t first, size_t count);
    void PostInit();  // deletes the list, and reads the types of the actions

    const XModel* GetModel(const Name& model) const;  // null when there is none

    // For an unknown model, these return default values.
    const Name& GetModelDes(const Name& model) const { return ModelOf(model).description; }
    const VKBase& GetBase(const Name& model) const { return ModelOf(model).base; }
    CPOINT GetEffectPos(const Name& model) const { return ModelOf(model).effectPos; }
    int GetTitlePos(const Name& model) const { return ModelOf(model).titlePos; }
    int GetWaterSurfaceType(const Name& model) const { return ModelOf(model).waterSurfaceType; }
    const ModelSoundParam& GetSoundParam(const Name& model) const { return ModelOf(model).sounds; }
    int GetHorseHeight(const Name& rider, const Name& ride) const {
        return ModelOf(rider).GetHorseHeight(ride);
    }
    // Does not accept aliases.
    const Action* GetAction(const Name& model, const Name& action) const;
    // Converts an alias to the real name.
    Name GetActionRef(const Name& model, const Name& action) const;
    int GetLayerCount(const Name& model) const { return int(ModelOf(model).layers.size()); }
    // "unknown" when there is no such layer.
    const Name& GetLayerName(const Name& model, int layer) const {
        return LayerOf(model, layer).name;
    }
    const Name& GetLayerDes(const Name& model, int layer) const {
        return LayerOf(model, layer).description;
    }
    bool GetLayerRideEnable(const Name& model, int layer) const {
        return LayerOf(model, layer).isRide;
    }
    bool GetLayerEffectEnable(const Name& model, int layer) const {
        return LayerOf(model, layer).isEffect;
    }
    // Returns the folder of the component's animations, or null when there is no such component.
    const Name* GetComponent(const Name& model, int layer, const Name& component) const;

    // These return names in sorted order. DumpModelNames() and DumpActionRefMap() replace the old
    // content, the others append to it. For an unknown model, the content stays as it is.
    void DumpModelNames(std::vector<Name>& names) const;
    void DumpAction(const Name& model, std::vector<Name>& names) const;
    // Returns only the actions that have no links (Action::hasLinks), with the number of frames of
    // each.
    void DumpBaseAction(const Name& model, std::vector<std::pair<Name, int>>& actions) const;
    void DumpComponent(const Name& model, int layer, std::vector<Name>& names) const;
    void DumpActionRefMap(const Name& model, std::map<Name, Name>& refs) const;

    // For editors. The Set functions return false when the model or action does not exist. The Add
    // functions return false when it exists already or cannot be added.
    bool AddModel(const Name& model, const Name& description, std::vector<XModel::Layer> layers);
    bool AddAction(const Name& model, const Name& name, const Action& action);
    bool SetAction(const Name& model, const Name& name, const Action& action);
    bool SetActionRefMap(const Name& model, const std::map<Name, Name>& refs) {
        return Set(model, &XModel::actionRefs, refs);
    }
    // With `convert`, `base` is a diagonal of the diamond on which the model stands.
    bool SetBase(const Name& model, const VKBase& base, bool convert);
    bool SetEffectPos(const Name& model, const CPOINT& place) {
        return Set(model, &XModel::effectPos, place);
    }
    bool SetTitlePos(const Name& model, int height) {
        return Set(model, &XModel::titlePos, height);
    }
    bool SetWaterSurfaceType(const Name& model, int type) {
        return Set(model, &XModel::waterSurfaceType, type);
    }
    // Changes the height in memory, but always returns false.
    bool SetHorseHeight(const Name& rider, const Name& ride, int height);

    uint16_t GetActionType(const std::wstring& action) const;  // a bit for each type of the action
    uint8_t GetActionSoundType(const std::wstring& action) { return actionSoundTypes_[action]; }
    void SetActionSoundType(const std::wstring& action, uint8_t type) {
        actionSoundTypes_[action] = type;
    }

private:
    const XModel& ModelOf(const Name& model) const;
    const XModel::Layer& LayerOf(const Name& model, int layer) const;
    XModel* Edit(const Name& model);  // null when there is none
    template <class Value> bool Set(const Name& model, Value XModel::*field, const Value& value) {
        XModel* found = Edit(model);
        if (found) found->*field = value;
        return found;
    }

    std::vector<XModel> pending_;
    std::map<std::wstring, XModel> models_;
    std::map<std::wstring, uint16_t> actionTypes_;
    std::map<std::wstring, uint8_t> actionSoundTypes_;
};

}  // namespace Vendrake
