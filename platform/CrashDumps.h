// Writes crash dumps in the minidump format.
#pragma once

#include <string>

namespace platform {

// From now on a crash writes a dump file into the directory and prints the file's path. Calls with
// an empty path, and calls after a directory was set, change nothing.
void writeCrashDumps(const std::string& directory);

}  // namespace platform
