/*
 * Writes the sections of a map to a stream, reads them back, and changes single records for
 * editors. Each unmarshal() must take fields in the order in which its marshal() puts them, since
 * a section is little more than a count followed by its records. Reading replaces what the section
 * held before. Some records carry their key in the stream, while others are numbered anew as they
 * arrive. Water areas and triggers share the helpers for their rectangles, and an edit with an
 * unknown id changes nothing.
 */
#include "engine/world/MapSections.h"

#include <algorithm>

#include "engine/render/Shapes.h"

namespace Vendrake::SubMap {
namespace {

constexpr uint32_t VersionWithMasks = 44;

template <class Id, class Record> void writeKeyed(XOStream& to, const std::map<Id, Record>& all) {
    to << uint32_t(all.size());
    for (const auto& [id, record] : all) to(id, record);
}

// When two records have the same key, the later one counts.
template <class Id, class Record> void readKeyed(const XIStream& from, std::map<Id, Record>& all) {
    all.clear();
    for (uint32_t left = from.readCount(sizeof(Id) + smallestSize<Record>()); left > 0; --left) {
        Id id = 0;
        from >> id;
        from >> all[id];
    }
}

// Reading by key does not move `next`, so this sets it just past the highest id: ids 1, 2 and 7
// give 8. Otherwise Add() could hand out a gap such as 3. After the highest possible id, `next`
// wraps to 0 and Add() searches on from there.
template <class Id, class Record> void countOnFromLast(Numbered<Id, Record>& all) {
    all.next = all.empty() ? 1 : Id(all.rbegin()->first + 1);
}

template <class Record> void addRead(Numbered<uint16_t, Record>& all, Record record) {
    if (!all.Add(std::move(record))) throw XMarshal::Exception("more records than numbers");
}

// --- The rectangles of triggers and water areas

void writeAreas(XOStream& to, const Areas& areas) {
    to << uint32_t(areas.size());
    for (const auto& [key, area] : areas) to << area;
}

// Keys are not in the stream, so they count from 0 in the order of reading. If key 1 of 0, 1 and 2
// was removed before saving, the last area comes back as 1, so an AreaID must not be kept across a
// reload.
Areas readAreas(const XIStream& from) {
    Areas areas;
    for (uint32_t left = from.readCount(sizeof(CRECT)); left > 0; --left) {
        CRECT area;
        from >> area;
        addRead(areas, area);
    }
    return areas;
}

// Fails when the owner does not exist or has used up its 65536 keys. Keys are unique only within
// one owner.
template <class Owners>
std::optional<AreaID> addArea(Owners& owners, uint16_t id, const CRECT& area) {
    auto* owner = owners.Find(id);
    const std::optional<uint16_t> key = owner ? owner->areas.Add(area) : std::nullopt;
    if (!key) return std::nullopt;
    return AreaID{id, *key};
}

template <class Owners> bool modifyArea(Owners& owners, AreaID id, const CRECT& area) {
    auto* owner = owners.Find(id.owner);
    CRECT* found = owner ? owner->areas.Find(id.key) : nullptr;
    if (found) *found = area;
    return found;
}

template <class Owners> bool removeArea(Owners& owners, AreaID id) {
    auto* owner = owners.Find(id.owner);
    return owner && owner->areas.erase(id.key) > 0;
}

// Serves both directions, so that the order of fields cannot differ between them. The size has to
// come before the cells, because their number follows from it.
template <class Archive, class Info> void transferBackground(Archive& a, Info& info) {
    a(info.name, info.anchor, info.factor, info.area, info.cell, info.size, info.repeatX,
      info.repeatY);
    // A size of 3 by 2 means 6 cells. Widening before the multiplication keeps the product from
    // overflowing, so TransferCells() compares the true number.
    TransferCells(a, info.cells, uint64_t(uint32_t(info.size.x)) * uint32_t(info.size.y));
}

}  // namespace

// --- Water areas

bool PWaterArea::ModifyAnWaterArea(uint16_t id, uint32_t depth, uint32_t edgeWidth) {
    WaterAreaInfo* water = waters.Find(id);
    if (!water) return false;
    water->depth = depth;
    water->edgeWidth = edgeWidth;
    return true;
}

std::optional<WaterAreaID> PWaterArea::AddAnWaterArea(uint16_t id, const CRECT& area) {
    return addArea(waters, id, area);
}
bool PWaterArea::ModifyAnWaterArea(WaterAreaID id, const CRECT& area) {
    return modifyArea(waters, id, area);
}
bool PWaterArea::RemoveAnWaterArea(WaterAreaID id) {
    return removeArea(waters, id);
}

void PWaterArea::marshal(XOStream& to) const {
    to << uint32_t(waters.size());
    for (const auto& [id, water] : waters) {
        // The id takes 32 bits in the stream, although it has only 16 in memory.
        to(uint32_t{id}, water.depth, water.edgeWidth);
        writeAreas(to, water.areas);
    }
}

void PWaterArea::unmarshal(const XIStream& from, uint32_t) {
    waters.clear();
    for (uint32_t left = from.readCount(4 * sizeof(uint32_t)); left > 0; --left) {
        WaterAreaInfo& water = waters[uint16_t(from.pop_byte_32())];
        from(water.depth, water.edgeWidth);
        water.areas = readAreas(from);
        for (auto& [key, area] : water.areas) LimitPlace(area);
    }
    countOnFromLast(waters);
}

// --- Transparent objects, time effects and masks

void PTransObjs::marshal(XOStream& to) const {
    writeKeyed(to, objects);
}
void PTransObjs::unmarshal(const XIStream& from, uint32_t) {
    readKeyed(from, objects);
    countOnFromLast(objects);
}

void PTimeEffect::marshal(XOStream& to) const {
    writeKeyed(to, effects);
}
void PTimeEffect::unmarshal(const XIStream& from, uint32_t) {
    readKeyed(from, effects);
}

void PMask::marshal(XOStream& to) const {
    writeKeyed(to, masks);
}
void PMask::unmarshal(const XIStream& from, uint32_t version) {
    masks.clear();
    // Older files have no masks here, so reading them would consume bytes of whatever follows.
    if (version >= VersionWithMasks) readKeyed(from, masks);
}

// --- Triggers

bool PTriggerObjs::ModifyAnTriggerInfoVet(uint16_t id, const std::wstring& name,
                                          const Infos& infos) {
    TriggerObjInfo* trigger = triggers.Find(id);
    if (!trigger) return false;
    trigger->name = name;
    trigger->infos = infos;
    return true;
}

std::optional<TriggerID> PTriggerObjs::AddAnTriggerArea(uint16_t id, const CRECT& area) {
    return addArea(triggers, id, area);
}
bool PTriggerObjs::ModifyAnTriggerArea(TriggerID id, const CRECT& area) {
    return modifyArea(triggers, id, area);
}
bool PTriggerObjs::RemoveAnTriggerArea(TriggerID id) {
    return removeArea(triggers, id);
}

void PTriggerObjs::marshal(XOStream& to) const {
    to << uint32_t(triggers.size());
    for (const auto& [id, trigger] : triggers) {
        to(trigger.name, trigger.infos);
        writeAreas(to, trigger.areas);
    }
}

// The reset also puts `next` back to 0, so triggers are numbered from 0 in file order: ids 0 and 2
// come back as 0 and 1.
void PTriggerObjs::unmarshal(const XIStream& from, uint32_t) {
    *this = PTriggerObjs();
    for (uint32_t left = from.readCount(3 * sizeof(uint32_t)); left > 0; --left) {
        TriggerObjInfo trigger;
        from(trigger.name, trigger.infos);
        trigger.areas = readAreas(from);
        addRead(triggers, std::move(trigger));
    }
}

// --- Moving backgrounds

void PBackGround::marshal(XOStream& to) const {
    const auto isKept = [](const PBackGoundInfo& info) { return !info.isDeleted; };
    // Checked before anything is written, because a reader relies on the count to find the end of
    // the section. Three infos with one deleted need a count of 2.
    if (size_t(std::count_if(infos.begin(), infos.end(), isKept)) != count)
        throw XMarshal::Exception("another number of backgrounds");
    to << count;
    for (const PBackGoundInfo& info : infos)
        if (isKept(info)) transferBackground(to, info);
}

void PBackGround::unmarshal(const XIStream& from, uint32_t) {
    constexpr size_t Smallest = 54;
    count = from.readCount(Smallest);
    // New infos are not deleted, so `count` matches them and marshal() accepts the section right
    // after reading.
    infos.assign(count, {});
    for (PBackGoundInfo& info : infos) {
        transferBackground(from, info);
        LimitPlace(info.anchor);
        LimitPlace(info.area);
    }
}

}  // namespace Vendrake::SubMap
