#pragma once

namespace server {

// Says in the log which of the game's tables have no records, as in a pack of somebody else's.
void reportEmptyTables();

}  // namespace server
