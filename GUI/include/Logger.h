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
    // Add this to a level to write the line to standard output too. Without a log file, it has no
    // effect.
    static constexpr uint32_t ToConsole = 0x10000;

    virtual ~Logger() = default;

    LoggingLevel getLoggingLevel() const { return d_level; }
    void setLoggingLevel(LoggingLevel level) { d_level = level; }

    // Whether lines of this level are written. Ask before you build a line that takes time.
    static bool writes(LoggingLevel level) {
        const Logger* logger = getSingletonPtr();
        return logger && level <= logger->d_level;
    }

    bool isFirst(const String& line);  // false if called with the same line before

    // The object's address as text. It tells objects of the same name apart in the log.
    static String address(const void* object);

    virtual void logEvent(const String& message, uint32_t level = Standard) = 0;
    virtual void setLogFilename(const String& filename, bool append = false) = 0;

private:
    std::atomic<LoggingLevel> d_level{Errors};
    std::mutex d_onceMutex;
    std::set<String, String::FastLessCompare> d_once;
};

// Joins the texts into one line and logs it. Nothing is joined if the level is not logged.
template <class... Texts> void logLine(LoggingLevel level, const Texts&... texts) {
    if (!Logger::writes(level)) return;
    String line;
    (line.append(texts), ...);
    Logger::getSingleton().logEvent(line, level);
}

// For problems that may come up in every frame: writes the same line only once.
template <class... Texts> void logOnce(LoggingLevel level, const Texts&... texts) {
    if (!Logger::writes(level)) return;
    String line;
    (line.append(texts), ...);
    Logger& logger = Logger::getSingleton();
    if (logger.isFirst(line)) logger.logEvent(line, level);
}

// Prints to standard output, if debug lines are logged. Use it to follow touches, effects and
// textures. A String is printed with %s.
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

// Writes lines with date and time to a file, if one is set. Errors also go to the platform's log.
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
