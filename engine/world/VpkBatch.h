#pragma once

#include <string>
#include <vector>

#include "engine/sprites/AniManager.h"

namespace Vendrake {

// One animation that is drawn in many places at once, without end, such as water.
class VpkBatch {
public:
    explicit VpkBatch(EngineBase& engine) : engine_(&engine) {}

    bool SetAni(const std::wstring& name);  // false when there is none; then it stays as it was
    // A picture of 4 x 4 cells, whose alpha says where the animation is seen; without one, all is.
    void SetMask(int picture) { mask_ = picture; }
    void PushARect(const FRECT& place, int cell);  // on the screen, and 0 to 15, row by row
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
