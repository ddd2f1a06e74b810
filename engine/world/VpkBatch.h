#pragma once

#include <string>
#include <vector>

#include "engine/sprites/AniManager.h"

namespace Vendrake {

// An endless animation that is drawn in many places at once, such as water.
class VpkBatch {
public:
    explicit VpkBatch(EngineBase& engine) : engine_(&engine) {}

    // If neither this animation nor the substitute for missing animations can be read, returns
    // false and keeps the old animation.
    bool SetAni(const std::wstring& name);
    // A picture of 4 x 4 cells, whose alpha limits where the animation is visible. 0 for no limits.
    void SetMask(int picture) { mask_ = picture; }
    // Adds a place on the screen. `cell` is the cell of the mask for this place: 0 to 15, row by
    // row.
    void PushARect(const FRECT& place, int cell);
    void ClearRects() { places_.clear(); }
    void Update(unsigned delta) { elapsed_ += delta; }
    void Render();

private:
    struct Place {
        FRECT onScreen;
        FRECT inMask;
    };

    EngineBase* engine_;
    std::wstring name_;
    AniRef animation_;
    std::vector<Place> places_;
    int mask_ = 0;
    unsigned elapsed_ = 0;  // milliseconds
};

}  // namespace Vendrake
