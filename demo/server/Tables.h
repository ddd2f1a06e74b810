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

// Logs what the table lacks, since it need not be the demo's own, and refuses the request.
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

// The quality colour that a thing of `camp` has for a role of `ownCamp`.
int colorFor(int ownCamp, int camp, int color);
// The share of its strength that a thing of `camp` keeps for a role of `ownCamp`.
float shareFor(int ownCamp, int camp);  // a float as in the game, so that halves round alike
// The item that a role gets for a reward that depends on the camp. Variant 1 is that of the own
// camp, 2 that of its friend, and so on to 6. Other ids stay as they are.
int variantFor(int ownCamp, int itemId, int variant);

// The experience that a skill of this level needs for the next one, for a role of `ownCamp`.
int skillExperienceFor(int ownCamp, int skillId, int level);

int64_t recoveryInterval();  // for a point of stamina, in milliseconds; vigour takes twice as long

}  // namespace server
