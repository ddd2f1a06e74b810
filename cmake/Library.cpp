// What the shared library holds besides the rooms.
#include <dlfcn.h>

// Java ends the process from a thread of its own, while others of this library draw, read files and
// talk to the server. So its static objects stay as they are until the process has gone: whoever
// has a destructor for one is to hand it in here, and it is never called. What belongs to no
// library is, as platform/AtEnd.h asks for it.
extern "C" [[gnu::visibility("hidden")]] int __cxa_atexit(void (*function)(void*), void* object,
                                                          void* library) {
    if (library) return 0;
    const auto next = reinterpret_cast<decltype(&__cxa_atexit)>(dlsym(RTLD_NEXT, "__cxa_atexit"));
    return next(function, object, library);
}

#ifdef __ARM_EABI__
// GCC hands them in here on 32-bit ARM.
extern "C" [[gnu::visibility("hidden")]] int __aeabi_atexit(void*, void (*)(void*), void*) {
    return 0;
}
#endif
