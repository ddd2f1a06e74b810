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

        // The layers as they are drawn, the first one behind all others. A direction or position
        // that there is not has layer 0, and cannot be set.
        int GetLayer(int direction, int position) const {
            const bool isThere = unsigned(direction) < Directions && unsigned(position) < Layers;
            return isThere ? order[direction] >> 4 * position & 15 : 0;
        }
        std::vector<int> GetOrder(int direction, int count) const;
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

    // Frames that there are not have nothing, and cannot be changed.
    void SetFrameCount(int count);  // new ones are like the last
    void SetFrameOrder(int frame, int direction, const std::vector<int>& order);
    std::vector<int> GetFrameOrder(int frame, int direction, int count) const;
    bool SetFrameLink(int frame, const std::wstring& name, int linkedFrame);  // false without links
    const Link* GetLink(int frame) const;                                     // null without links
    std::wstring GetLinkName(int frame) const;

    int32_t duration = 0;  // milliseconds
    int32_t second = 0;    // this, the third and the sixth are only kept
    int32_t third = 0;
    uint32_t directions = 0;  // bit by bit
    uint32_t layers = 0;
    int32_t sixth = 0;
    std::vector<Frame> frames;
    int32_t hasLinks = 0;
    std::vector<Link> links;                // then one for each frame; those that lack are empty
    std::array<CRECT, Directions> boxes{};  // around the sprite, from where it stands

private:
    bool HasFrame(int frame) const { return frame >= 0 && size_t(frame) < frames.size(); }
};

}  // namespace Vendrake
