// A log for all parts of the client: the Android log on a phone, standard error on the desktop. Any
// thread may write, and lines of several threads do not mix. Lines are cut at 1023 bytes.
#pragma once

#include <string>

namespace platform {

// The Android log's own priorities. The desktop drops Verbose lines, and writes Debug lines only
// when the environment variable DRAVEL_DEBUG is set.
enum class LogPriority { Verbose = 2, Debug, Info, Warn, Error, Fatal };

bool logsDebugLines();

[[gnu::format(printf, 3, 4)]] void log(LogPriority priority, const char* tag, const char* format,
                                       ...);

// Writes the same line only once. Use it for what may happen again in every frame.
void logOnce(LogPriority priority, const std::string& line);

}  // namespace platform
