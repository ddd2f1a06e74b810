// Crash dumps in the minidump format, for the rest of the process's life.
#pragma once

#include <string>

namespace platform {

// From the first call on, a crash leaves a dump file in its directory and prints the file's path.
void writeCrashDumps(const std::string& directory);

}  // namespace platform
