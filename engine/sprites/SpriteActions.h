#pragma once

#include <string>
#include <vector>

#include "engine/core/EngineBase.h"
#include "engine/core/IApp.h"
#include "engine/sprites/ISprite.h"
#include "engine/sprites/SpriteManager.h"

namespace Vendrake {

// Runs the actions of a sprite: a default action, and one that can be played in its place.
class SpriteActions {
public:
    struct Playing {
        std::wstring name;  // the name that was asked for; may be an alias
        const XModel::NamedAction* action = nullptr;
        uint32_t duration = 0;  // milliseconds
        bool isAsync = false;
    };

    SpriteActions(ISprite& owner, EngineBase& engine) : owner_(owner), engine_(engine) {}

    void Clear();
    // The default and the played action share one clock. So SetDefault() also restarts a played
    // action, which takes the duration of the new default action.
    void SetDefault(Playing action, bool holdAtEnd);
    void Play(Playing action);
    void StopPlaying();
    void Restart();

    const Playing& GetDefault() const { return default_; }
    const Playing& GetPlayed() const { return played_; }
    const Playing& GetCurrent() const { return played_.action ? played_ : default_; }
    int GetFrame() const;

    void Update();  // called once a frame if time has passed

    void RegisterFrameNotify(SpriteNotify* notify, const std::wstring& action, int frame);
    void DeregisterFrameNotify(SpriteNotify* notify, const std::wstring& action, int frame);
    void ClearAllNotify() { notifies_.clear(); }

private:
    struct FrameNotify {
        std::wstring action;
        int frame;
        SpriteNotify* notify;
        bool operator==(const FrameNotify& o) const {
            return notify == o.notify && frame == o.frame && action == o.action;
        }
    };

    void EndCycle();
    void NotifyFrame();

    ISprite& owner_;
    EngineBase& engine_;
    Playing default_;
    Playing played_;
    bool holdsAtEnd_ = false;  // the default action stops at its last frame
    uint32_t start_ = 0;
    int frame_ = 0;
    int notifiedFrame_ = -1;
    std::vector<FrameNotify> notifies_;
};

}  // namespace Vendrake
