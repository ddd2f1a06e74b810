#pragma once

namespace server {

// Logs which tables have no records. Resources other than the demo's may lack some.
void reportEmptyTables();

}  // namespace server
