#pragma once

#include <functional>
#include <vector>

#include "config/Table.h"

// Lets a test change records of the demo's tables. The tables outlive the test, so the destructor
// restores the records.
class AlteredRecords {
public:
    ~AlteredRecords() {
        for (auto undo = undos_.rbegin(); undo != undos_.rend(); ++undo) (*undo)();
    }

    template <class Record> Record& Alter(const XMLCONFIG::CTable<Record>& table, int id) {
        auto& record = const_cast<Record&>(table.getRecorder(id));
        undos_.push_back([&record, before = record] { record = before; });
        return record;
    }

private:
    std::vector<std::function<void()>> undos_;
};
