#include "platform/Guard.h"

#include <mutex>
#include <set>
#include <string>

#include "platform/Log.h"

namespace platform {

void logFailure(const char* where, const char* why) {
    static std::mutex mutex;
    static std::set<std::string> known;
    const std::lock_guard lock(mutex);
    if (known.insert(std::string(where) + '\n' + why).second)
        log(LogPriority::Error, "main", "%s failed: %s", where, why);
}

}  // namespace platform
