#pragma once

#include <vector>

namespace XMLCONFIG {

// A table of the game's data. It does not change after it is filled. So every thread may read it,
// and references to its records are valid until the tables are freed. A table that keeps its
// records in a cache file is more limited: only one thread may read it at a time, and a reference
// is valid until the next look-up.
template <class Record> class CTable {
public:
    virtual ~CTable() = default;
    virtual void getAllID(std::vector<int>& ids) const = 0;  // ascending
    // For a missing id, returns an empty record with the id -1.
    virtual const Record& getRecorder(int id) const = 0;
    // Ask this first when the id may be missing, since getRecorder() may report a flaw.
    virtual bool hasRecorder(int id) const = 0;
};

// The ids of all records in ascending order, for loops: for (const int id : idsOf(table)).
template <class Record> std::vector<int> idsOf(const CTable<Record>& table) {
    std::vector<int> ids;
    table.getAllID(ids);
    return ids;
}

}  // namespace XMLCONFIG
