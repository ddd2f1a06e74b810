#include "engine/effects/EffectClip.h"

#include <algorithm>
#include <string_view>

#include "pfs/xml/CFileReader.h"
#include "util/WholeNumber.h"

namespace Vendrake {

void CKeyTable::Load(const XMLIO::CINode& node, std::wstring_view names) {
    for (const XMLIO::CINode& element : node.GetElements()) {
        Key& key = keys_.emplace_back();
        key.frame = float(element.GetFloatAttribute(L"frame"));
        for (size_t i = 0; i < names.size(); ++i)
            key.value[i] = float(element.GetFloatAttribute(names.substr(i, 1)));
    }
    std::stable_sort(keys_.begin(), keys_.end(),
                     [](const Key& a, const Key& b) { return a.frame < b.frame; });
}

CKeyTable::Value CKeyTable::Interpolation(float frame, const Value& otherwise) const {
    if (keys_.empty()) return otherwise;
    if (frame <= keys_.front().frame) return keys_.front().value;
    const auto isBefore = [](float time, const Key& key) { return time < key.frame; };
    const auto to = std::upper_bound(keys_.begin(), keys_.end(), frame, isBefore);
    if (to == keys_.end()) return keys_.back().value;
    const auto from = to - 1;
    const float part = (frame - from->frame) / (to->frame - from->frame);
    Value value;
    for (size_t i = 0; i < value.size(); ++i)
        value[i] = from->value[i] + (to->value[i] - from->value[i]) * part;
    return value;
}

void EffectClip::Load(const XMLIO::CINode& node) {
    struct Table {
        std::wstring_view element;
        std::wstring_view numbers;
        CKeyTable EffectClip::*keys;
    };
    static constexpr Table tables[] = {{L"pos_keys", L"xy", &EffectClip::positions_},
                                       {L"scale_keys", L"xy", &EffectClip::scales_},
                                       {L"rotation_keys", L"z", &EffectClip::rotations_},
                                       {L"alpha_keys", L"a", &EffectClip::alphas_},
                                       // the renderer draws a VKCOLOR's blue as red; files know it
                                       {L"color_keys", L"bgra", &EffectClip::colours_},
                                       {L"divide_keys", L"d", &EffectClip::divideLayers_}};

    startFrame_ = node.GetIntAttribute(L"start_frame");
    endFrame_ = node.GetIntAttribute(L"end_frame");
    layer_ = std::clamp(node.GetIntAttribute(L"layer"), 0, 9);
    for (const XMLIO::CINode& element : node.GetElements())
        for (const Table& table : tables)
            if (element.Name() == table.element) (this->*table.keys).Load(element, table.numbers);
}

bool EffectClip::Update(Effect& part, float frame, unsigned delta, const Owner& owner) {
    const float time = frame - float(startFrame_);
    if (time < 0) return false;
    if (endFrame_ >= 1 && frame > float(endFrame_) + 1) {
        part.Stop();
        return false;
    }
    if (part.GetPlayState() == EFFECT_STOPPED && restarts_) {
        if (time == 0) part.Play();
        restarts_ = false;
    }
    Place(part, time, owner);
    if (!divideLayers_.IsEmpty())
        part.SetDivideLayer(toWhole(divideLayers_.Interpolation(time, {})[0]));
    part.Update(delta);
    return true;
}

// Where the keys put it is scaled twice: with the owner's scale, and with its distance from there.
void EffectClip::Place(Effect& part, float time, const Owner& owner) const {
    const auto& [position, scale, rotation, colour, direction] = owner;
    const CPOINT location = part.GetLocation();
    const CKeyTable::Value moved = positions_.Interpolation(time, {0, 0});
    const float x = (location.x + moved[0] * scale.x) * scale.x;
    const float y = (location.y + moved[1] * scale.y) * scale.y;
    const float cosine = std::cos(rotation), sine = std::sin(rotation);
    part.SetOffset({position.x + x * cosine - y * sine - location.x,
                    position.y + x * sine + y * cosine - location.y});

    const CKeyTable::Value grown = scales_.Interpolation(time, {1, 1});
    part.SetScale(scale.x * grown[0], scale.y * grown[1]);
    part.SetRotationRadian(rotation + rotations_.Interpolation(time, {0})[0]);
    part.SetDirection(direction);

    const CKeyTable::Value tint = colours_.Interpolation(time, {1, 1, 1, 1});
    const float alpha = alphas_.Interpolation(time, {1})[0];
    part.Colorate(
        {colour.x * tint[0], colour.y * tint[1], colour.z * tint[2], colour.w * tint[3] * alpha});
}

}  // namespace Vendrake
