// The game's tables, as rules read them. The game may share them: nothing here loads or keeps any.
#pragma once

#include <string>
#include <typeinfo>
#include <vector>

#include "config/Table.h"
#include "demo/server/Refusal.h"

namespace server {

using XMLCONFIG::idsOf;

// Null when the table lacks it.
template <class Record> const Record* findRecord(const XMLCONFIG::CTable<Record>& table, int id) {
    return table.hasRecorder(id) ? &table.getRecorder(id) : nullptr;
}

// Says in the log what a table lacks, which may not be the demo's own, and refuses the request.
[[noreturn]] void refuseForLack(const std::type_info& record, const std::string& lack);

// Refuses the request when the table lacks it.
template <class Record> const Record& recordOf(const XMLCONFIG::CTable<Record>& table, int id) {
    const Record* const record = findRecord(table, id);
    if (!record) refuseForLack(typeid(Record), "the record " + std::to_string(id));
    return *record;
}

// The ids of a table from which one is to be chosen. Refuses the request when there is none.
template <class Record> std::vector<int> choiceOf(const XMLCONFIG::CTable<Record>& table) {
    std::vector<int> ids = idsOf(table);
    if (ids.empty()) refuseForLack(typeid(Record), "any record");
    return ids;
}

// --- Camps, 1 to 6. Things of no camp are the same for everybody.

// The quality colour that a thing of a camp has for a role of another.
int colorFor(int ownCamp, int camp, int color);
// And the share of its strength that it keeps there.
float shareFor(int ownCamp, int camp);  // as precise as the game's, or halves round otherwise
// A reward of the tables may stand for the variant of a camp: 1 the own one, 2 its friend's, to 6.
int variantFor(int ownCamp, int itemId, int variant);

// The experience that fills a level of a skill, for a role of that camp.
int skillExperienceFor(int ownCamp, int skillId, int level);

int64_t recoveryInterval();  // for a point of stamina, in milliseconds; vigour takes twice as long

}  // namespace server
