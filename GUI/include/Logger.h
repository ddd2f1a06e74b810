#pragma once
// The user interface's own log. Any thread may write to it.
#include <atomic>
#include <cstdio>
#include <fstream>
#include <mutex>
#include <set>
#include <type_traits>

#include "GUI/include/Singleton.h"
#include "GUI/include/String.h"
#include "platform/Log.h"

namespace GUI {

enum LoggingLevel : uint32_t { Errors, Warnings, Standard, Informative, Insane };

class Logger : public Singleton<Logger> {
public:
    // Added to a level, it writes the line to standard output too.
    static constexpr uint32_t ToConsole = 0x10000;

    virtual ~Logger() = default;

    LoggingLevel getLoggingLevel() const { return d_level; }
    void setLoggingLevel(LoggingLevel level) { d_level = level; }

    // Whether a line of this level is written. Ask before building a costly one.
    static bool writes(LoggingLevel level) {
        const Logger* logger = getSingletonPtr();
        return logger && level <= logger->d_level;
    }

    bool isFirst(const String& line);  // false when it was asked before

    // How a line ends that tells of one object among others of its name.
    static String address(const void* object);

    virtual void logEvent(const String& message, uint32_t level = Standard) = 0;
    virtual void setLogFilename(const String& filename, bool append = false) = 0;

private:
    std::atomic<LoggingLevel> d_level{Errors};
    std::mutex d_onceMutex;
    std::set<String, String::FastLessCompare> d_once;
};

// Joins the texts to a line, but only when it is written.
template <class... Texts> void logLine(LoggingLevel level, const Texts&... texts) {
    if (!Logger::writes(level)) return;
    String line;
    (line.append(texts), ...);
    Logger::getSingleton().logEvent(line, level);
}

// For what a drawing finds missing: the same line is written once, not in every frame.
template <class... Texts> void logOnce(LoggingLevel level, const Texts&... texts) {
    if (!Logger::writes(level)) return;
    String line;
    (line.append(texts), ...);
    Logger& logger = Logger::getSingleton();
    if (logger.isFirst(line)) logger.logEvent(line, level);
}

// For following touches, effects and textures by eye: prints to standard output where debug lines
// are logged. A String goes with %s.
template <class... Values> void trace(const char* format, const Values&... values) {
    if (!platform::logsDebugLines()) return;
    if constexpr (sizeof...(values) == 0) {
        std::fputs(format, stdout);
    } else {
        const auto printable = [](const auto& value) {
            if constexpr (std::is_arithmetic_v<std::decay_t<decltype(value)>>)
                return value;
            else
                return value.c_str();
        };
        std::printf(format, printable(values)...);
    }
}

// Writes dated lines to a file. Without a file it is silent.
class DefaultLogger : public Logger {
public:
    ~DefaultLogger() override;

    void logEvent(const String& message, uint32_t level = Standard) override;
    void setLogFilename(const String& filename, bool append = false) override;

private:
    std::mutex d_mutex;
    std::ofstream d_ostream;
};

}  // namespace GUI
