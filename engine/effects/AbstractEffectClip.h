#pragma once

#include <array>
#include <string_view>
#include <vector>

#include "engine/core/Types.h"

namespace XMLIO {
class CINode;
}

namespace Vendrake {

VKVECTOR4 ToVKVECTOR4(VKCOLOR colour);  // red, green, blue and alpha, 0 to 1

// A value of up to four numbers, which changes from key to key along a timeline.
class CKeyTable {
public:
    using Value = std::array<float, 4>;
    struct Key {
        float frame = 0;
        Value value{};
    };

    // Adds a key for each child of the node. The child's attribute "frame" is the frame of the key.
    // Each letter of `names` is the name of an attribute with one number of the key's value.
    void Load(const XMLIO::CINode& node, std::wstring_view names);

    int Insert(const Key& key);  // after the keys of the same frame; returns its index
    bool Remove(unsigned index);
    bool SetValue(unsigned index, const Value& value);
    const std::vector<Key>& GetKeys() const { return keys_; }

    // Returns the value at this frame, or `otherwise` if there are no keys.
    Value Interpolation(float frame, const Value& otherwise) const;

private:
    std::vector<Key> keys_;  // sorted by frame
};

// Replaces the keys of a clip. When a function returns true, its value is used instead of the keys.
class IEffectClipControl {
public:
    virtual ~IEffectClipControl() = default;
    virtual bool GetPosition(FPOINT&) { return false; }
    virtual bool GetScale(FPOINT&) { return false; }
    virtual bool GetRotation(float&) { return false; }
    virtual bool GetColor(VKCOLOR&) { return false; }
    virtual bool GetAlpha(float&) { return false; }
};

// The keys of a clip, which editors can read and change. Frames are counted from the first frame of
// the clip.
class AbstractEffectClip {
public:
    enum KeyType : unsigned {
        KEY_POSITION,
        KEY_SCALE,
        KEY_ROTATION,
        KEY_ALPHA,
        KEY_COLOR,
        KEY_DIVIDE,
        KEY_TYPES
    };

    // The curves from which an editor has made the keys. Only editors use them.
    struct KeyPoint {
        float x0, y0, x1, y1, x2, y2;
        int t;
    };
    struct SamplePoint {
        int id;
        float scalar;
    };
    using ToolsKPVector = std::vector<KeyPoint>;
    using ToolsSPVector = std::vector<SamplePoint>;

    // An unknown type has no keys and no curves, and none can be added.
    int GetKeyCount(KeyType type) const { return int(ChannelOf(type).keys.GetKeys().size()); }
    bool RemoveKey(KeyType type, unsigned index);
    void RemoveKeys(KeyType type);

    // Each type of keys has four functions:
    // - Get...KeyValue(index, ...) gets the key with this index; returns false when there is none
    // - Get...KeyValue(frame, ...) gets the first key of this frame; returns its index or -1
    // - Set...KeyValue() changes the value of a key
    // - Add...Key() adds a key, and returns its index
    // clang-format off
#define KEYS(Name, T, type) \
    bool Get##Name##KeyValue(unsigned index, int& frame, T& value) const { \
        return GetKey(type, index, frame, value); \
    } \
    int Get##Name##KeyValue(int frame, T& value) const { \
        const int index = FindKey(type, frame); \
        return GetKey(type, index, frame, value) ? index : -1; \
    } \
    bool Set##Name##KeyValue(unsigned index, const T& value) { \
        return channels_[type].keys.SetValue(index, Pack(value)); \
    } \
    int Add##Name##Key(int frame, const T& value) { \
        return channels_[type].keys.Insert({float(frame), Pack(value)}); \
    }
    KEYS(Pos, FPOINT, KEY_POSITION)
    KEYS(Scale, FPOINT, KEY_SCALE)
    KEYS(Rotation, float, KEY_ROTATION)
    KEYS(Alpha, float, KEY_ALPHA)
    KEYS(Color, VKCOLOR, KEY_COLOR)
    KEYS(Divide, float, KEY_DIVIDE)
#undef KEYS
    // clang-format on

    const ToolsKPVector& GetToolsKeyPoints(KeyType type) const {
        return ChannelOf(type).keyPoints;
    }
    const ToolsSPVector& GetToolsSamplePoints(KeyType type) const {
        return ChannelOf(type).samplePoints;
    }
    void SetToolsKeyPoints(KeyType type, const ToolsKPVector& points);
    void SetToolsSamplePoints(KeyType type, const ToolsSPVector& points);
    void ClearToolsKeyPoints(KeyType type) {
        SetToolsKeyPoints(type, {});
    }
    void ClearSamplePoints(KeyType type) {
        SetToolsSamplePoints(type, {});
    }

    // `control` can replace the keys, and is not owned. Null: only the keys are used.
    void SetControl(IEffectClipControl* control) {
        control_ = control;
    }
    IEffectClipControl* GetControl() const {
        return control_;
    }

protected:
    ~AbstractEffectClip() = default;

    // LoadKeys() and LoadCurves() add the keys and curves that the children of the node describe.
    void LoadKeys(const XMLIO::CINode& node);
    void LoadCurves(const XMLIO::CINode& node);
    CKeyTable::Value ValueAt(KeyType type, float frame, const CKeyTable::Value& otherwise) const {
        return channels_[type].keys.Interpolation(frame, otherwise);
    }

private:
    struct Channel {
        CKeyTable keys;
        ToolsKPVector keyPoints;
        ToolsSPVector samplePoints;
    };

    static CKeyTable::Value Pack(float number) {
        return {number};
    }
    static CKeyTable::Value Pack(const FPOINT& point) {
        return {point.x, point.y};
    }
    static CKeyTable::Value Pack(VKCOLOR colour);

    const Channel& ChannelOf(KeyType type) const;
    int FindKey(KeyType type, int frame) const;
    template <class T> bool GetKey(KeyType type, unsigned index, int& frame, T& value) const;

    std::array<Channel, KEY_TYPES> channels_;
    IEffectClipControl* control_ = nullptr;
};

}  // namespace Vendrake
