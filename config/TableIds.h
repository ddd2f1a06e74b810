#pragma once

#include "config/Table.h"

namespace XMLCONFIG {

// In ascending order, to go through a whole table: for (const int id : idsOf(table)).
template <class Record> std::vector<int> idsOf(const CTable<Record>& table) {
    std::vector<int> ids;
    table.getAllID(ids);
    return ids;
}

}  // namespace XMLCONFIG
