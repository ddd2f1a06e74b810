/*
 * Joins place and reason into one text, which logOnce() logs once.
 */
#include "platform/Guard.h"

#include "platform/Log.h"

namespace platform {

void logFailure(const char* where, const char* why) {
    logOnce(LogPriority::Error, std::string(where) + " failed: " + why);
}

}  // namespace platform
