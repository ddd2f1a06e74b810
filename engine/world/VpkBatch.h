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
    void PushARect(const FRECT& place) { places_.push_back(place); }  // on the screen
    void ClearRects() { places_.clear(); }
    void Update(unsigned delta) { elapsed_ += delta; }
    void Render();

private:
    EngineBase* engine_;
    std::wstring name_;
    AniRef animation_;
    std::vector<FRECT> places_;
    unsigned elapsed_ = 0;  // milliseconds
};

}  // namespace Vendrake
