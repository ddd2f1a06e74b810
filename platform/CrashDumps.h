// Writes crash dumps in the minidump format.
#pragma once

#include <string>

namespace platform {

// From now on a crash writes a dump file into the directory and prints the file's path. Later calls
// change nothing.
void writeCrashDumps(const std::string& directory);

}  // namespace platform
