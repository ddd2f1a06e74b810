#pragma once

#include <chrono>
#include <cstdint>

#include "platform/Clock.h"

namespace server {

// The time of a world that goes on by itself, in milliseconds since 1970. It begins with the
// computer's date, and does not jump when somebody sets that anew.
inline int64_t realTime() {
    using namespace std::chrono;
    static const int64_t start =
        duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count() -
        platform::Clock::milliseconds();
    return start + platform::Clock::milliseconds();
}

}  // namespace server
