// The sections of a map file, except for the ground and the objects, which are in MapFile.h.
// Editors can change most sections through member functions. Functions that remove a record return
// false when it does not exist.
#pragma once

#include <array>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Types.h"
#include "engine/core/XOStream.h"

namespace Vendrake {

// A colour balance, which the engine does not use. Files do not contain the last two values.
struct VKColorBalanceParam {
    std::array<float, 8> values{};
    template <class Archive> void fields(Archive& a) {
        a(values[0], values[1], values[2], values[4], values[5], values[3]);
    }
};

// A picture that covers the whole map from a certain time of day on.
struct VKMaskParam {
    std::wstring picture;  // empty: the picture of the previous mask stays
    uint32_t blend = 0;
    // Until the time of this mask, the opacity gradually changes to opacityIn. Then it jumps to
    // opacityOut, and gradually changes to the opacityIn of the next mask.
    uint8_t opacityIn = 0;
    uint8_t opacityOut = 0;
    template <class Archive> void fields(Archive& a) { a(picture, blend, opacityIn, opacityOut); }
};

namespace SubMap {

// Files store the cells without their count, so the caller passes it.
template <class T> void TransferCells(const XIStream& from, std::vector<T>& all, uint64_t count) {
    if (count > from.left() / sizeof(T)) throw XMarshal::Exception("more cells than bytes");
    all.resize(count);
    from.pop_byte(all.data(), count * sizeof(T));
}
template <class T> void TransferCells(XOStream& to, const std::vector<T>& all, uint64_t count) {
    if (count != all.size()) throw XMarshal::Exception("a grid of another size");
    to.push_byte(all.data(), count * sizeof(T));
}

// Records with ids that count up, so that the id of a removed record is not used again soon.
template <class Id, class Record> struct Numbered : std::map<Id, Record> {
    Numbered() = default;
    explicit Numbered(Id first) : next(first) {}

    // Never replaces another record. Returns nothing when all ids are in use.
    std::optional<Id> Add(Record record) {
        if (this->size() > Id(~Id{0})) return std::nullopt;
        while (this->count(next) > 0) ++next;
        this->emplace(next, std::move(record));
        return next++;
    }
    Record* Find(Id id) {
        const auto found = this->find(id);
        return found == this->end() ? nullptr : &found->second;
    }

    Id next = 0;
};

// Identifies one rectangle of a trigger or a water area.
struct AreaID {
    uint16_t owner = 0;
    uint16_t key = 0;
    uint32_t Packed() const { return owner | uint32_t{key} << 16; }
};
using TriggerID = AreaID;
using WaterAreaID = AreaID;
using Areas = Numbered<uint16_t, CRECT>;  // files do not contain their ids

// Areas of water with the same depth. Within `edgeWidth` map pixels of an area's border, the water
// gets shallower.
struct WaterAreaInfo {
    uint32_t depth = 0;
    uint32_t edgeWidth = 0;
    Areas areas;
};

struct PWaterArea {
    std::optional<uint16_t> AddAnWaterArea(uint32_t depth, uint32_t edgeWidth) {
        return waters.Add({depth, edgeWidth, {}});
    }
    bool ModifyAnWaterArea(uint16_t id, uint32_t depth, uint32_t edgeWidth);
    bool RemoveAnWaterArea(uint16_t id) { return waters.erase(id) > 0; }
    std::optional<WaterAreaID> AddAnWaterArea(uint16_t id, const CRECT& area);
    bool ModifyAnWaterArea(WaterAreaID id, const CRECT& area);
    bool RemoveAnWaterArea(WaterAreaID id);

    void marshal(XOStream& to) const;
    void unmarshal(const XIStream& from, uint32_t version);

    Numbered<uint16_t, WaterAreaInfo> waters{1};
};

// Data that editors store in the map. The engine ignores it.
struct TransObjInfo {
    CRECT rect;
    CPOINT point;
    std::array<int32_t, 3> values{};
    template <class Archive> void fields(Archive& a) {
        a(rect, point, values[0], values[1], values[2]);
    }
};

struct PTransObjs {
    std::optional<uint32_t> AddAnTransObj(const TransObjInfo& info) { return objects.Add(info); }
    void ModifyAnTransObj(uint32_t id, const TransObjInfo& info) { objects[id] = info; }
    bool RemoveAnTransObj(uint32_t id) { return objects.erase(id) > 0; }

    void marshal(XOStream& to) const;
    void unmarshal(const XIStream& from, uint32_t version);

    Numbered<uint32_t, TransObjInfo> objects{1};
};

// Records by the time of day, which runs from 0 to World::Day. There can be only one for each time,
// so adding or moving a record to a taken time fails.
template <class Param> struct ByTime : std::map<int32_t, Param> {
    bool Move(int32_t from, int32_t to, Param param) {
        if (from != to && this->count(to) > 0) return false;
        this->erase(from);
        return this->emplace(to, std::move(param)).second;
    }
};

struct PTimeEffect {
    using Param = VKColorBalanceParam;
    bool AddAnTimeEffect(int32_t time, const Param& param) {
        return effects.emplace(time, param).second;
    }
    bool ModifyAnTimeEffect(int32_t from, int32_t to, const Param& param) {
        return effects.Move(from, to, param);
    }
    bool RemoveAnTimeEffect(int32_t time) { return effects.erase(time) > 0; }

    void marshal(XOStream& to) const;
    void unmarshal(const XIStream& from, uint32_t version);

    ByTime<Param> effects;
};

struct PMask {
    bool AddAMask(int32_t time, const VKMaskParam& mask) {
        return masks.emplace(time, mask).second;
    }
    bool ModifyAMask(int32_t from, int32_t to, const VKMaskParam& mask) {
        return masks.Move(from, to, mask);
    }
    bool RemoveAMask(int32_t time) { return masks.erase(time) > 0; }

    void marshal(XOStream& to) const;
    void unmarshal(const XIStream& from, uint32_t version);

    ByTime<VKMaskParam> masks;
};

struct TriggerInfo {
    uint32_t effect = 0;
    std::array<uint16_t, 2> words{};
    std::array<int32_t, 8> values{};
    template <class Archive> void fields(Archive& a) {
        a(effect, words[0], words[1]);
        for (int32_t& value : values) a(value);
    }
};

struct TriggerObjInfo {
    std::wstring name;
    std::vector<TriggerInfo> infos;
    Areas areas;
};

struct PTriggerObjs {
    using Infos = std::vector<TriggerInfo>;
    std::optional<uint16_t> AddAnTriggerInfoVet(const std::wstring& name, const Infos& infos) {
        return triggers.Add({name, infos, {}});
    }
    bool ModifyAnTriggerInfoVet(uint16_t id, const std::wstring& name, const Infos& infos);
    bool RemoveAnTriggerInfoVet(uint16_t id) { return triggers.erase(id) > 0; }
    std::optional<TriggerID> AddAnTriggerArea(uint16_t id, const CRECT& area);
    bool ModifyAnTriggerArea(TriggerID id, const CRECT& area);
    bool RemoveAnTriggerArea(TriggerID id);

    void marshal(XOStream& to) const;
    void unmarshal(const XIStream& from, uint32_t version);

    Numbered<uint16_t, TriggerObjInfo> triggers;  // files do not contain their ids
};

// A picture behind the map, which can scroll at another speed than the map.
struct PBackGoundInfo {
    std::wstring name;
    CPOINT anchor;  // the middle of the picture lies here when the middle of the view does
    FPOINT factor;  // how far it moves on the map when the view moves by one pixel
    CRECT area;     // the part of the map where it is shown; cells at the border are drawn whole
    CPOINT cell;    // size of a cell; the engine uses the size of the pictures instead
    CPOINT size;    // columns and rows
    uint8_t repeatX = 0;
    uint8_t repeatY = 0;
    std::vector<uint32_t> cells;  // ids of elements, 0 for none
    bool isDeleted = false;       // true: marshal() leaves it out
};

struct PBackGround {
    void marshal(XOStream& to) const;
    void unmarshal(const XIStream& from, uint32_t version);

    std::vector<PBackGoundInfo> infos;
    uint32_t count = 0;  // number of infos that are not deleted; if it is wrong, marshal() throws
};

}  // namespace SubMap
}  // namespace Vendrake
