#pragma once

#include <vector>

namespace XMLCONFIG {

// A table of the game, as all other code reads it. It is filled at start-up and never changes
// afterwards. So every thread may read it, and references to its records stay valid. Only a table
// with a cache file is more limited; see CBeanCacheFile.
template <class Record> class CTable {
public:
    virtual ~CTable() = default;
    virtual void getAllID(std::vector<int>& ids) const = 0;  // ascending
    // For a missing id, returns an empty record with the id -1.
    virtual const Record& getRecorder(int id) const = 0;
    // Ask this first when the id may be missing, since getRecorder() would report a flaw.
    virtual bool hasRecorder(int id) const = 0;
};

// The ids of all records in ascending order, for loops: for (const int id : idsOf(table)).
template <class Record> std::vector<int> idsOf(const CTable<Record>& table) {
    std::vector<int> ids;
    table.getAllID(ids);
    return ids;
}

}  // namespace XMLCONFIG
