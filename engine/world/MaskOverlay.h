#pragma once

#include <map>
#include <string>

#include "engine/world/MapSections.h"

namespace Vendrake {

class Renderer;

// A picture that covers a whole map, such as darkness or clouds. Its opacity can change with the
// time of day. Main thread only.
class MaskOverlay {
public:
    using Masks = std::map<int32_t, VKMaskParam>;  // by the time of day at which they begin

    explicit MaskOverlay(Renderer& renderer) : renderer_(renderer) {}
    ~MaskOverlay() { Release(); }

    void Release() { SetPicture({}); }  // frees the picture; Render() loads it again

    // `seen` is the visible part of the map, in fractions of the map's size. `place` is its
    // position on the screen.
    void Render(const Masks& masks, int time, const FRECT& seen, const FRECT& place);

private:
    void SetPicture(const std::wstring& name);

    Renderer& renderer_;
    std::wstring name_;
    int picture_ = 0;
};

}  // namespace Vendrake
