// guarded() catches what nobody else has caught: around a start-up step, a task, an input event or
// the drawing of a window. That work is given up, and the program goes on.
#pragma once

#include <exception>

namespace platform {

// Logs each failure once, even if it happens again.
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
