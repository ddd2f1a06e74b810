#pragma once

#include <chrono>
#include <cstdint>

#include "platform/Clock.h"

namespace server {

// The real time in milliseconds since 1970. It starts from the computer's clock, and does not jump
// when somebody sets that clock later.
inline int64_t realTime() {
    using namespace std::chrono;
    static const int64_t start =
        duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count() -
        platform::Clock::milliseconds();
    return start + platform::Clock::milliseconds();
}

}  // namespace server
