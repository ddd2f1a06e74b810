// The boundary where a failure ends that nobody caught: around a start-up step, a task, an input
// event, the draw of a window. The work is given up, the program goes on.
#pragma once

#include <exception>

namespace platform {

// Writes each failure to the log once, however often it comes back.
void logFailure(const char* where, const char* why);

// False when the work threw.
template <class Work> bool guarded(const char* where, Work&& work) {
    try {
        work();
        return true;
    } catch (const std::exception& failure) {
        logFailure(where, failure.what());
    } catch (...) {
        logFailure(where, "an unknown failure");
    }
    return false;
}

}  // namespace platform
