#pragma once

namespace server {

// Logs which tables have no records.
void reportEmptyTables();

}  // namespace server
