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

// The sounds of a model's actions, by the component on its key layer.
struct ModelSoundParam {
    using Actions = std::map<std::wstring, std::vector<SpriteSoundParam>>;
    int keyLayer = -1;
    std::map<std::wstring, Actions> components;
};

// A kind of figure, such as a hero or a horse: layers that lie over one another, each with the
// components that can be worn there, and what the figure can do.
struct XModel {
    struct Layer {
        std::wstring name;
        std::wstring description;
        bool isRide = false;    // stays on the ground when the figure rides
        bool isEffect = false;  // glows
        std::map<std::wstring, std::wstring> components;  // with the folders of their animations
    };
    // An action with the name of its animations.
    using NamedAction = std::pair<const std::wstring, Action>;

    // From the folder of its name. False when a file is broken, or one of the layers' is missing.
    bool LoadActions();
    bool LoadBase();  // the layers with their components, and the heights of what it rides
    bool LoadSoundParam();

    const NamedAction* GetAction(const std::wstring& name) const;  // null when there is none
    int GetHorseHeight(const std::wstring& ride) const;            // 0 when it is not known

    std::wstring name;
    std::wstring description;
    int titlePos = 0;  // how high above its feet the title is
    CPOINT effectPos;
    VKBase base{-10, 0, 10, 0};  // the line on which it stands
    int waterSurfaceType = 0;
    std::vector<Layer> layers;
    std::map<std::wstring, Action> actions;
    std::map<std::wstring, std::wstring> actionRefs;  // other names of actions
    std::map<std::wstring, int> horseHeights;
    ModelSoundParam sounds;
};

// The catalogue of sprite models, below "/sprite". It is read at start-up. Editors may change it
// later, in memory only; models and their actions stay where they are, as sprites point to them.
class SpriteManager {
public:
    using Name = std::wstring;

    // Reads the list of models. False when there is none.
    bool PreInit();
    size_t GetPendingCount() const { return pending_.size(); }  // of the models in that list
    // Reads the files of some of them. Those that lack some are left out, and have their bit set in
    // the answer, the first one the lowest.
    uint64_t Init(size_t first, size_t count);
    void PostInit();  // forgets the list, and reads the types of the actions

    const XModel* GetModel(const Name& model) const;  // null when there is none

    // A model or layer that is not known answers as an empty one does.
    const Name& GetModelDes(const Name& model) const { return ModelOf(model).description; }
    const VKBase& GetBase(const Name& model) const { return ModelOf(model).base; }
    CPOINT GetEffectPos(const Name& model) const { return ModelOf(model).effectPos; }
    int GetTitlePos(const Name& model) const { return ModelOf(model).titlePos; }
    int GetWaterSurfaceType(const Name& model) const { return ModelOf(model).waterSurfaceType; }
    const ModelSoundParam& GetSoundParam(const Name& model) const { return ModelOf(model).sounds; }
    int GetHorseHeight(const Name& rider, const Name& ride) const {
        return ModelOf(rider).GetHorseHeight(ride);
    }
    const Action* GetAction(const Name& model, const Name& action) const;  // by its own name only
    Name GetActionRef(const Name& model, const Name& action) const;        // its own name
    int GetLayerCount(const Name& model) const { return int(ModelOf(model).layers.size()); }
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
    // The folder of its animations; null when there is no such component.
    const Name* GetComponent(const Name& model, int layer, const Name& component) const;

    // In the order of their names. Only the first empties the list; the others add to it.
    void DumpModelNames(std::vector<Name>& names) const;
    void DumpAction(const Name& model, std::vector<Name>& names) const;
    // The actions that have pictures of their own, with their numbers of frames.
    void DumpBaseAction(const Name& model, std::vector<std::pair<Name, int>>& actions) const;
    void DumpComponent(const Name& model, int layer, std::vector<Name>& names) const;
    void DumpActionRefMap(const Name& model, std::map<Name, Name>& refs) const;

    // For editors. False when what is to be changed is not there, or what is to be added is.
    bool AddModel(const Name& model, const Name& description, std::vector<XModel::Layer> layers);
    bool AddAction(const Name& model, const Name& name, const Action& action);
    bool SetAction(const Name& model, const Name& name, const Action& action);
    bool SetActionRefMap(const Name& model, const std::map<Name, Name>& refs) {
        return Set(model, &XModel::actionRefs, refs);
    }
    // A line that is to be converted is a diagonal of the diamond on which the model stands.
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
    bool SetHorseHeight(const Name& rider, const Name& ride, int height);  // false: it is not saved

    uint16_t GetActionType(const std::wstring& action) const;  // a bit for each type that it has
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
