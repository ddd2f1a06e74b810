#pragma once

#include <vector>

namespace XMLCONFIG {

// A table as everybody reads it. Filled at start-up and constant from then on, so it may be read
// from every thread, and a record stays where it is.
template <class Record> class CTable {
public:
    virtual ~CTable() = default;
    virtual void getAllID(std::vector<int>& ids) const = 0;  // ascending
    // For an id that the table lacks: a record with id -1 and nothing else in it.
    virtual const Record& getRecorder(int id) const = 0;
    // For an id that may well be missing: asking for its record would count as a flaw.
    virtual bool hasRecorder(int id) const = 0;
};

// In ascending order, to go through a whole table: for (const int id : idsOf(table)).
template <class Record> std::vector<int> idsOf(const CTable<Record>& table) {
    std::vector<int> ids;
    table.getAllID(ids);
    return ids;
}

}  // namespace XMLCONFIG
