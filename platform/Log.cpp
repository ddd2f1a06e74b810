#include "platform/Log.h"

#include <cstdarg>
#include <cstdio>

#ifdef __ANDROID__
#include <android/log.h>
#endif

namespace platform {

void log(LogPriority priority, const char* tag, const char* format, ...) {
#ifndef __ANDROID__
    if (priority == LogPriority::Verbose) return;
#endif
    va_list arguments;
    va_start(arguments, format);
#ifdef __ANDROID__
    __android_log_vprint(static_cast<int>(priority), tag, format, arguments);
#else
    // One buffer and one write, so that lines of several threads do not mix.
    char text[1024];
    const int length = std::vsnprintf(text, sizeof text, format, arguments);
    const bool ended = length > 0 && length < int(sizeof text) && text[length - 1] == '\n';
    std::fprintf(stderr, "%c/%s: %s%s", "??VDIWEF"[static_cast<int>(priority)], tag, text,
                 ended ? "" : "\n");
#endif
    va_end(arguments);
}

}  // namespace platform
