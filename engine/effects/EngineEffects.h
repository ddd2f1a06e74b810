#pragma once

#include <map>
#include <memory>
#include <string>

#include "engine/effects/Effect.h"

namespace Vendrake {

// Effects that the game shows at places on the screen instead of in the world, such as on the user
// interface. Also effects that only keep their files in memory. Main thread only.
class EngineEffects {
public:
    explicit EngineEffects(EngineBase& engine) : engine_(engine) {}

    // Returns null when the effect is missing. With `async`, missing files may be noticed only
    // after the return.
    IEffect* Create(const std::wstring& name, bool async);
    // These ignore pointers to effects that were not created here, or do not exist any more.
    void Draw(IEffect* effect);
    void Release(IEffect* effect);  // stops it now; the next update deletes it

    bool Hold(const std::wstring& name);
    void Release(const std::wstring& name) { held_.erase(name); }

    void Update(unsigned delta);
    void Clear();

private:
    struct Shown {
        std::unique_ptr<Effect> effect;
        bool isReleased = false;
    };

    std::unique_ptr<Effect> Make(const std::wstring& name) const;

    EngineBase& engine_;
    std::map<IEffect*, Shown> shown_;
    std::map<std::wstring, std::unique_ptr<Effect>> held_;
};

}  // namespace Vendrake
