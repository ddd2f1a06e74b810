/*
 * Includes the list of tables with RECORD defined as a call of report, so each listed table is
 * checked, while FIELD and END expand to nothing.
 */
#include "demo/server/EmptyTables.h"

#define RECORDS "config/Tables.def"
#include "config/Declare.h"
#include "platform/Log.h"

namespace server {

void reportEmptyTables() {
    const auto report = [](const auto& table, const char* name) {
        if (idsOf(table).empty())
            platform::logOnce(platform::LogPriority::Warn,
                              std::string("the table dravel.gsp.") + name + " has no records");
    };
#define FIELD(type, name)
#define END
// The stringized arguments give the log the name as space.record.
#define RECORD(space, record) \
    report(dravel::gsp::space::Get##record##TableInstance(), #space "." #record);
#include "config/Tables.def"
}

}  // namespace server
