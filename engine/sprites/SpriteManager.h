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
struct SpriteModel {
    struct Layer {
        std::wstring name;
        std::wstring description;
        bool isRide = false;    // stays on the ground when the figure rides
        bool isEffect = false;  // glows
        std::map<std::wstring, std::wstring> components;  // with the folders of their animations
    };
    // An action with the name of its animations.
    using NamedAction = std::pair<const std::wstring, Action>;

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

// The catalogue of sprite models, below "/sprite". It is read at start-up and never changes later.
class SpriteManager {
public:
    // Reads the list of models. False when there is none.
    bool PreInit();
    // Reads the files of the next models, and leaves out those that lack some. False when all are
    // done.
    bool Init(size_t count);
    size_t GetPendingCount() const { return pending_.size(); }  // of models still to be read
    void PostInit();                                            // reads the types of the actions

    const SpriteModel* GetModel(const std::wstring& name) const;  // null when there is none
    uint16_t GetActionType(const std::wstring& action) const;     // a bit for each type that it has
    uint8_t GetActionSoundType(const std::wstring& action) { return actionSoundTypes_[action]; }
    void SetActionSoundType(const std::wstring& action, uint8_t type) {
        actionSoundTypes_[action] = type;
    }

private:
    std::vector<SpriteModel> pending_;  // the next one last
    std::map<std::wstring, SpriteModel> models_;
    std::map<std::wstring, uint16_t> actionTypes_;
    std::map<std::wstring, uint8_t> actionSoundTypes_;
};

}  // namespace Vendrake
