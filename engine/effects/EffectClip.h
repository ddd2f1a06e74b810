#pragma once

#include <array>
#include <string_view>
#include <vector>

#include "engine/effects/Effect.h"

namespace Vendrake {

// A value of up to four numbers, which changes from key to key along a timeline.
class CKeyTable {
public:
    using Value = std::array<float, 4>;

    // Each child of the node is a key: "frame", and the numbers under names of one letter.
    void Load(const XMLIO::CINode& node, std::wstring_view names);

    bool IsEmpty() const { return keys_.empty(); }
    // The second is the answer of a table without keys.
    Value Interpolation(float frame, const Value& otherwise) const;

private:
    struct Key {
        float frame = 0;
        Value value{};
    };
    std::vector<Key> keys_;  // by frame
};

// How a part of a composite effect is shown: from which frame to which, and how it moves, grows,
// turns and changes its colour meanwhile.
class EffectClip {
public:
    // Where the whole is, which its parts follow.
    struct Owner {
        FPOINT position;
        FPOINT scale{1, 1};
        float rotation = 0;
        VKVECTOR4 colour{1, 1, 1, 1};
        VKDIRECTION direction = DIR_UP;
    };

    void Load(const XMLIO::CINode& node);

    // Moves the part on. False when it is not to be shown at this frame.
    bool Update(Effect& part, float frame, unsigned delta, const Owner& owner);
    void Restart() { restarts_ = true; }  // the whole begins again

    int GetLayer() const { return layer_; }

private:
    void Place(Effect& part, float time, const Owner& owner) const;

    int startFrame_ = 0;
    int endFrame_ = 0;
    int layer_ = 0;  // 0 to 9, from behind
    bool restarts_ = false;
    CKeyTable positions_;
    CKeyTable scales_;
    CKeyTable rotations_;
    CKeyTable alphas_;
    CKeyTable colours_;
    CKeyTable divideLayers_;
};

}  // namespace Vendrake
