#pragma once

#include <array>
#include <string>
#include <vector>

#include "engine/core/PObject.h"
#include "engine/core/Types.h"

namespace Vendrake {

// Something that a sprite model can do, such as walking. It is stored as a ".act" file. For each
// component, the model usually has an animation with the action's name.
struct Action : PObject {
    static constexpr int Directions = 8;
    static constexpr int Layers = 8;

    struct Frame {
        int32_t value = 0;  // only stored
        float start = 0;    // when the frame begins, as a part of the duration (0 to 1)
        std::array<uint32_t, Directions> order{};

        // Returns the layer at this position in the order of drawing, or 0 for an invalid direction
        // or position. Lower positions are drawn first, but effect layers are drawn before or after
        // all others.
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
    // Shows another frame in place of the action's own: a frame of the animation `name`, or of the
    // action's own animation if the name is empty.
    struct Link {
        std::wstring name;
        int32_t frame = 0;
        template <class Archive> void fields(Archive& a) { a(name, frame); }
    };

    void marshal(XOStream& to) const override;
    void unmarshal(const XIStream& from) override;

    // The functions with a `frame` return an empty value or change nothing if that frame does not
    // exist.
    void SetFrameCount(int count);  // new frames copy the last one, but not its link
    void SetFrameOrder(int frame, int direction, const std::vector<int>& order);
    std::vector<int> GetFrameOrder(int frame, int direction, int count) const;
    // Returns false if hasLinks is 0.
    bool SetFrameLink(int frame, const std::wstring& name, int linkedFrame);
    const Link* GetLink(int frame) const;  // returns null if hasLinks is 0
    std::wstring GetLinkName(int frame) const;

    int32_t duration = 0;  // milliseconds
    int32_t second = 0;    // second, third and sixth are only stored
    int32_t third = 0;
    uint32_t directions = 0;  // a bit for each direction that the action has
    uint32_t layers = 0;
    int32_t sixth = 0;
    std::vector<Frame> frames;
    int32_t hasLinks = 0;
    std::vector<Link> links;  // one for each frame if hasLinks is set; missing ones count as empty
    std::array<CRECT, Directions> boxes{};  // area that the sprite covers, relative to its location

private:
    bool HasFrame(int frame) const { return frame >= 0 && size_t(frame) < frames.size(); }
};

}  // namespace Vendrake
