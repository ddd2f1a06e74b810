// Crash dumps in the minidump format, for the rest of the process's life.
#pragma once

#include <string>

namespace platform {

// From now on a crash leaves a dump file in the directory and prints its path.
void writeCrashDumps(const std::string& directory);

}  // namespace platform
