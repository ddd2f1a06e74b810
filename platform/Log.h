// The log of the whole client: the Android log on a phone, standard error on the desktop.
// Any thread may write; a line is written whole.
#pragma once

#include <string>

namespace platform {

// The Android log's own priorities. Verbose lines are written on a phone only; debug lines on the
// desktop only when the environment variable DRAVEL_DEBUG is set.
enum class LogPriority { Verbose = 2, Debug, Info, Warn, Error, Fatal };

bool logsDebugLines();

[[gnu::format(printf, 3, 4)]] void log(LogPriority priority, const char* tag, const char* format,
                                       ...);

// For what may come back in every frame: the same line is written once.
void logOnce(LogPriority priority, const std::string& line);

}  // namespace platform
