/*
 * Hands the work to __cxa_atexit as an adapter's argument, naming no library, so that it waits for
 * process exit.
 */
#include "platform/AtEnd.h"

extern "C" int __cxa_atexit(void (*function)(void*), void* object, void* library) noexcept;

namespace platform {

void atEnd(void (*work)()) {
    const auto run = [](void* work) { reinterpret_cast<void (*)()>(work)(); };
    __cxa_atexit(run, reinterpret_cast<void*>(work), nullptr);
}

}  // namespace platform
