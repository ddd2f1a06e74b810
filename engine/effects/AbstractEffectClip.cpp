/*
 * Keeps the animated values of a clip in one key table for each key type, and computes the values
 * between keys. LoadKeys() and LoadCurves() find the type by the name of an XML element. Typed
 * values are packed into four floats for storage, and unpack() turns them back. In the functions
 * that check the type, an unknown one reads from an empty channel and changes nothing.
 */
#include "engine/effects/AbstractEffectClip.h"

#include <algorithm>
#include <iterator>

#include "pfs/xml/CFileReader.h"
#include "util/WholeNumber.h"

namespace Vendrake {
namespace {

// The XML element with the keys of one type. Each letter of `numbers` is an attribute of its keys.
struct KeyNames {
    std::wstring_view element;
    std::wstring_view numbers;
};
// In the order of KeyType, since an index into this table is also used as an index into channels_.
constexpr KeyNames KEY_NAMES[] = {{L"pos_keys", L"xy"},
                                  {L"scale_keys", L"xy"},
                                  {L"rotation_keys", L"z"},
                                  {L"alpha_keys", L"a"},
                                  // blue before red, since the renderer swaps them
                                  {L"color_keys", L"bgra"},
                                  {L"divide_keys", L"d"}};

// Returns the type of the keys in an element, or KEY_TYPES for an unknown element.
size_t typeOf(const XMLIO::CINode& element) {
    // The table has KEY_TYPES entries, so a search without a match ends at exactly that value.
    size_t type = 0;
    while (type < std::size(KEY_NAMES) && KEY_NAMES[type].element != element.Name()) ++type;
    return type;
}

bool isBefore(float frame, const CKeyTable::Key& key) {
    return frame < key.frame;
}

void unpack(const CKeyTable::Value& value, float& number) {
    number = value[0];
}
void unpack(const CKeyTable::Value& value, FPOINT& point) {
    point = {value[0], value[1]};
}
// The inverse of Pack(VKCOLOR), so both must use the same order. An XML key with b = 1, a = 1 and
// the others 0 is stored as {1, 0, 0, 1} and gives 0xFFFF0000, which the renderer draws as blue.
void unpack(const CKeyTable::Value& value, VKCOLOR& colour) {
    const auto byte = [&](int index) { return VKCOLOR{toWhole<uint8_t>(value[index] * 255)}; };
    colour = byte(3) << 24 | byte(0) << 16 | byte(1) << 8 | byte(2);
}

}  // namespace

VKVECTOR4 ToVKVECTOR4(VKCOLOR colour) {
    // The shift binds tighter than the mask. For 0xFF800000, channel(16) is 0x80 / 255, about 0.5,
    // and channel(24) is 1.
    const auto channel = [colour](int shift) { return float(colour >> shift & 0xFF) / 255; };
    return {channel(16), channel(8), channel(0), channel(24)};
}

void CKeyTable::Load(const XMLIO::CINode& node, std::wstring_view names) {
    for (const XMLIO::CINode& element : node.GetElements()) {
        Key& key = keys_.emplace_back();
        key.frame = float(element.GetFloatAttribute(L"frame"));
        // `names` may have at most four letters, the size of a Value. Numbers without a letter
        // stay 0.
        for (size_t i = 0; i < names.size(); ++i)
            key.value[i] = float(element.GetFloatAttribute(names.substr(i, 1)));
    }
    // Interpolation() and Insert() search by halves and need this order. The sort is stable, so
    // keys of the same frame stay in the order of the file.
    std::stable_sort(keys_.begin(), keys_.end(),
                     [](const Key& a, const Key& b) { return a.frame < b.frame; });
}

int CKeyTable::Insert(const Key& key) {
    // With keys at frames 0, 10, 10 and 20, a new key at frame 10 gets index 3. The indexes of
    // later keys grow by one.
    const auto inserted =
        keys_.insert(std::upper_bound(keys_.begin(), keys_.end(), key.frame, isBefore), key);
    return int(inserted - keys_.begin());
}

bool CKeyTable::Remove(unsigned index) {
    if (index >= keys_.size()) return false;
    // Later keys move down by one, so indexes that a caller has kept may now mean other keys.
    keys_.erase(keys_.begin() + index);
    return true;
}

bool CKeyTable::SetValue(unsigned index, const Value& value) {
    if (index >= keys_.size()) return false;
    // The frame stays as it is, so the table remains sorted.
    keys_[index].value = value;
    return true;
}

// Linear between two keys, and constant before the first and after the last. With the values 0 at
// frame 10 and 1 at frame 20, frame 15 gives 0.5. Two keys at the same frame make a jump; from
// that frame on the later key counts, except that the first key of the table wins at its own
// frame.
CKeyTable::Value CKeyTable::Interpolation(float frame, const Value& otherwise) const {
    if (keys_.empty()) return otherwise;
    if (frame <= keys_.front().frame) return keys_.front().value;
    // The first key after `frame`. The check above ensures that a key precedes it, and that key's
    // frame is not after `frame`, so the divisor below is greater than 0.
    const auto to = std::upper_bound(keys_.begin(), keys_.end(), frame, isBefore);
    if (to == keys_.end()) return keys_.back().value;
    const auto from = to - 1;
    const float part = (frame - from->frame) / (to->frame - from->frame);
    Value value;
    for (size_t i = 0; i < value.size(); ++i)
        value[i] = from->value[i] + (to->value[i] - from->value[i]) * part;
    return value;
}

CKeyTable::Value AbstractEffectClip::Pack(VKCOLOR colour) {
    const auto [red, green, blue, alpha] = ToVKVECTOR4(colour);
    return {red, green, blue, alpha};
}

const AbstractEffectClip::Channel& AbstractEffectClip::ChannelOf(KeyType type) const {
    static const Channel None;
    return type < KEY_TYPES ? channels_[type] : None;
}

int AbstractEffectClip::FindKey(KeyType type, int frame) const {
    const auto& keys = ChannelOf(type).keys.GetKeys();
    // Keys from XML can have fractional frames, so they are made whole before the comparison.
    const auto found = std::find_if(
        keys.begin(), keys.end(), [frame](const auto& key) { return toWhole(key.frame) == frame; });
    return found == keys.end() ? -1 : int(found - keys.begin());
}

template <class T>
bool AbstractEffectClip::GetKey(KeyType type, unsigned index, int& frame, T& value) const {
    const auto& keys = ChannelOf(type).keys.GetKeys();
    // Also catches the -1 of FindKey(), which becomes the largest unsigned number when passed as
    // an index.
    if (index >= keys.size()) return false;
    frame = toWhole(keys[index].frame);
    unpack(keys[index].value, value);
    return true;
}
// The inline functions in the header call GetKey() from other source files, which can't see its
// body. A new value type needs a line here, an unpack() and a Pack().
template bool AbstractEffectClip::GetKey(KeyType, unsigned, int&, float&) const;
template bool AbstractEffectClip::GetKey(KeyType, unsigned, int&, FPOINT&) const;
template bool AbstractEffectClip::GetKey(KeyType, unsigned, int&, VKCOLOR&) const;

bool AbstractEffectClip::RemoveKey(KeyType type, unsigned index) {
    return type < KEY_TYPES && channels_[type].keys.Remove(index);
}

void AbstractEffectClip::RemoveKeys(KeyType type) {
    // Removes only the keys; the editor's curves of this type stay.
    if (type < KEY_TYPES) channels_[type].keys = {};
}

void AbstractEffectClip::SetToolsKeyPoints(KeyType type, const ToolsKPVector& points) {
    if (type < KEY_TYPES) channels_[type].keyPoints = points;
}

void AbstractEffectClip::SetToolsSamplePoints(KeyType type, const ToolsSPVector& points) {
    if (type < KEY_TYPES) channels_[type].samplePoints = points;
}

void AbstractEffectClip::LoadKeys(const XMLIO::CINode& node) {
    // Elements with unknown names are skipped. If a name occurs twice, the keys of both elements
    // end up in one sorted table.
    for (const XMLIO::CINode& table : node.GetElements())
        if (const size_t type = typeOf(table); type < KEY_TYPES)
            channels_[type].keys.Load(table, KEY_NAMES[type].numbers);
}

void AbstractEffectClip::LoadCurves(const XMLIO::CINode& node) {
    for (const XMLIO::CINode& curve : node.GetElements()) {
        const size_t type = typeOf(curve);
        // KEY_TYPES would index past the end of channels_.
        if (type == KEY_TYPES) continue;
        for (const XMLIO::CINode& point : curve.GetElements()) {
            const auto number = [&](const wchar_t* name) {
                return float(point.GetFloatAttribute(name));
            };
            // Points are appended in the order of the file and, unlike keys, are not sorted.
            if (point.Name() == L"tools_key_point")
                channels_[type].keyPoints.push_back(
                    {number(L"key_point_x0"), number(L"key_point_y0"), number(L"key_point_x1"),
                     number(L"key_point_y1"), number(L"key_point_x2"), number(L"key_point_y2"),
                     point.GetIntAttribute(L"t")});
            if (point.Name() == L"tools_sample_point")
                channels_[type].samplePoints.push_back(
                    {point.GetIntAttribute(L"id"), number(L"scalar")});
        }
    }
}

}  // namespace Vendrake
