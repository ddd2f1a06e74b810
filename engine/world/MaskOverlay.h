#pragma once

#include <map>
#include <string>

#include "engine/world/MapSections.h"

namespace Vendrake {

class Renderer;

// The picture that lies over a whole map, more or less opaque by the time of day: night falls, or
// clouds pass. Main thread only.
class MaskOverlay {
public:
    using Masks = std::map<int32_t, VKMaskParam>;  // by the time from which they hold

    explicit MaskOverlay(Renderer& renderer) : renderer_(renderer) {}
    ~MaskOverlay() { Release(); }

    void Release() { SetPicture({}); }  // its picture, until it is drawn again

    // The part of the map that is seen, in parts of the whole, and where it lies on the screen.
    void Render(const Masks& masks, int time, const FRECT& seen, const FRECT& place);

private:
    void SetPicture(const std::wstring& name);

    Renderer& renderer_;
    std::wstring name_;
    int picture_ = 0;
};

}  // namespace Vendrake
