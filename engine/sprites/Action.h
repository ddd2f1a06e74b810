#pragma once

#include <array>
#include <string>
#include <vector>

#include "engine/core/PObject.h"
#include "engine/core/Types.h"

namespace Vendrake {

// What a sprite model can do, such as to walk, as a file (".act"). The pictures are those of the
// animations that the components of the model have under the action's name.
struct Action : PObject {
    static constexpr int Directions = 8;
    static constexpr int Layers = 8;

    struct Frame {
        int32_t value = 0;  // only kept
        float start = 0;    // in parts of the duration
        std::array<uint32_t, Directions> order{};

        // The layer that is drawn at a position, the first one behind all others.
        int GetLayer(int direction, int position) const {
            return order[direction] >> 4 * position & 15;
        }
        void SetOrder(int direction, const std::vector<int>& layers);

        template <class Archive> void fields(Archive& a) {
            a(value, start);
            for (uint32_t& layers : order) a(layers);
        }
    };
    // A frame that is borrowed from another animation.
    struct Link {
        std::wstring name;
        int32_t frame = 0;
        template <class Archive> void fields(Archive& a) { a(name, frame); }
    };

    void marshal(XOStream& to) const override;
    void unmarshal(const XIStream& from) override;

    int32_t duration = 0;  // milliseconds
    int32_t second = 0;    // this, the third and the sixth are only kept
    int32_t third = 0;
    uint32_t directions = 0;  // bit by bit
    uint32_t layers = 0;
    int32_t sixth = 0;
    std::vector<Frame> frames;
    std::vector<Link> links;                // none, or one for each frame
    std::array<CRECT, Directions> boxes{};  // around the sprite, from where it stands
};

}  // namespace Vendrake
