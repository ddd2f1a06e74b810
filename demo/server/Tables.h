// Reads the game's tables for the rules. Nothing here loads or keeps a table, since the game can
// run in the same process and share them.
#pragma once

#include <string>
#include <typeinfo>
#include <vector>

#include "config/Table.h"
#include "demo/server/Refusal.h"

namespace server {

using XMLCONFIG::idsOf;

// Null when the table lacks the record.
template <class Record> const Record* findRecord(const XMLCONFIG::CTable<Record>& table, int id) {
    return table.hasRecorder(id) ? &table.getRecorder(id) : nullptr;
}

// Logs what the table lacks, and refuses the request. Tables other than the demo's may lack
// records.
[[noreturn]] void refuseForLack(const std::type_info& record, const std::string& lack);

// Refuses the request when the table lacks the record.
template <class Record> const Record& recordOf(const XMLCONFIG::CTable<Record>& table, int id) {
    const Record* const record = findRecord(table, id);
    if (!record) refuseForLack(typeid(Record), "the record " + std::to_string(id));
    return *record;
}

// All ids of a table, to choose from. Refuses the request when the table is empty.
template <class Record> std::vector<int> choiceOf(const XMLCONFIG::CTable<Record>& table) {
    std::vector<int> ids = idsOf(table);
    if (ids.empty()) refuseForLack(typeid(Record), "any record");
    return ids;
}

// --- Camps, from 1 to 6. Things without a camp are the same for all roles.

// The quality colour that a thing of `camp` has for a role of `ownCamp`; `color` if the thing has
// no camp.
int colorFor(int ownCamp, int camp, int color);
// The share of its strength that a thing of `camp` keeps for a role of `ownCamp`.
float shareFor(int ownCamp, int camp);  // a float, so that stats are rounded as in the game
// For a reward that depends on the camp, returns the item that a role of `ownCamp` gets: for
// variant 1 the item of its own camp, for 2 that of the nearest other camp, and so on to 6. Returns
// any other `itemId` unchanged.
int variantFor(int ownCamp, int itemId, int variant);

// The experience that a skill of this level needs for the next level, for a role of `ownCamp`.
int skillExperienceFor(int ownCamp, int skillId, int level);

int64_t recoveryInterval();  // for a point of stamina, in milliseconds; vigour takes twice as long

}  // namespace server
