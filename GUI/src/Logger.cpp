/*
 * Writes log messages to a file, each with the time and a tag for its level. Messages above the
 * logging level are dropped, but errors are passed to the platform first. One mutex guards the
 * file, both while writing and while it is exchanged; isFirst uses another for its set of known
 * lines.
 */
#include "GUI/include/Logger.h"

#include <cstdio>
#include <ctime>

#include "platform/Flaws.h"
#include "platform/Log.h"

namespace GUI {

namespace {

const char* tag(uint32_t level) {
    constexpr const char* Tags[] = {"(Error)\t", "(Warn)\t", "(Std) \t", "(Info) \t", "(Insan)\t"};
    return level <= Insane ? Tags[level] : "(Unkwn)\t";
}

}  // namespace

bool Logger::isFirst(const String& line) {
    const std::lock_guard<std::mutex> lock(d_onceMutex);
    return d_once.insert(line).second;
}

String Logger::address(const void* object) {
    char text[32];
    std::snprintf(text, sizeof text, "(%p)", object);
    return text;
}

DefaultLogger::~DefaultLogger() {
    DefaultLogger::logEvent("GUI::Logger singleton destroyed. " + address(this));
}

void DefaultLogger::setLogFilename(const String& filename, bool append) {
    const std::lock_guard lock(d_mutex);
    d_ostream.close();
    d_ostream.open(filename.c_str(), append ? std::ios::app : std::ios::trunc);
}

// The low 16 bits of the level are the importance, and higher bits ask for a copy on standard
// output. For example, 0x10002 has importance 2 and is printed as well.
void DefaultLogger::logEvent(const String& message, uint32_t level) {
    const uint32_t importance = level & 0xFFFF;
    if (importance == Errors) {
        platform::logOnce(platform::LogPriority::Warn, message.c_str());
        platform::reportFlaw(message.c_str(), platform::Flaw::Error);
    }
    if (importance > getLoggingLevel()) return;

    const std::lock_guard lock(d_mutex);
    const std::time_t now = std::time(nullptr);
    std::tm local;
    if (!d_ostream.is_open() || !localtime_r(&now, &local)) return;

    char date[32];
    std::strftime(date, sizeof date, "%d/%m/%Y %H:%M:%S ", &local);
    const char* const text = message.c_str();
    // std::endl flushes the file, so the line is not lost if the program crashes later.
    d_ostream << date << tag(importance) << text << std::endl;
    if (level > 0xFFFF) std::printf("GUI: %s\n", text);
}

}  // namespace GUI
