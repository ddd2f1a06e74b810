/*
 * Formats a line into a buffer on the stack and writes it with one call, to the Android log or to
 * standard error. Errors and worse also go to reportFlaw(). logOnce() remembers its lines in a set
 * under a mutex, and passes only new ones to log().
 */
#include "platform/Log.h"

#include <cstdarg>
#include <cstdio>
#include <cstdlib>
#include <mutex>
#include <set>

#include "platform/Flaws.h"

#ifdef __ANDROID__
#include <android/log.h>
#endif

namespace platform {

bool logsDebugLines() {
#ifdef __ANDROID__
    return true;
#else
    return std::getenv("DRAVEL_DEBUG") != nullptr;
#endif
}

void log(LogPriority priority, const char* tag, const char* format, ...) {
#ifndef __ANDROID__
    if (priority == LogPriority::Verbose) return;
    if (priority == LogPriority::Debug && !logsDebugLines()) return;
#endif
    // One buffer and one write, so that lines of several threads do not mix.
    char text[1024] = "";
    va_list arguments;
    va_start(arguments, format);
    const int length = std::vsnprintf(text, sizeof text, format, arguments);
    va_end(arguments);
    // Both outputs end the line themselves. When the text was cut, `length` is the uncut length,
    // and the index would lie outside the buffer.
    if (length > 0 && length < int(sizeof text) && text[length - 1] == '\n') text[length - 1] = 0;

#ifdef __ANDROID__
    __android_log_write(static_cast<int>(priority), tag, text);
#else
    // The priority is the index: Warn is 5, which gives 'W'.
    std::fprintf(stderr, "%c/%s: %s\n", "??VDIWEF"[static_cast<int>(priority)], tag, text);
#endif
    if (priority >= LogPriority::Error) reportFlaw(text, Flaw::Error);
}

void logOnce(LogPriority priority, const std::string& line) {
    static std::mutex mutex;
    static std::set<std::string> known;
    const std::lock_guard lock(mutex);
    if (known.insert(line).second) log(priority, "main", "%s", line.c_str());
}

}  // namespace platform
