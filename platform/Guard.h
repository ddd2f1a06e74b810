// guarded() runs some work and catches the exceptions that it throws, so that the program goes on.
// It protects start-up steps, tasks and input events, for example.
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
