// Code of the shared library that belongs to no room.
#include <dlfcn.h>

// Java ends the process from one of its threads, while threads of this library still draw, read
// files and talk to the server. So the library's static objects have to stay alive until the
// process is gone. Compiled code registers their destructors here, and this function ignores them.
// It passes on what is registered without a library, which is how platform/AtEnd.h registers
// functions for the end.
extern "C" [[gnu::visibility("hidden")]] int __cxa_atexit(void (*function)(void*), void* object,
                                                          void* library) {
    if (library) return 0;
    const auto next = reinterpret_cast<decltype(&__cxa_atexit)>(dlsym(RTLD_NEXT, "__cxa_atexit"));
    return next(function, object, library);
}

#ifdef __ARM_EABI__
// On 32-bit ARM, GCC registers destructors with this function.
extern "C" [[gnu::visibility("hidden")]] int __aeabi_atexit(void*, void (*)(void*), void*) {
    return 0;
}
#endif
