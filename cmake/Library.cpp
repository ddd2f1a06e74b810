// What the shared library holds besides the rooms.
#include <dlfcn.h>

// Java ends the process from a thread of its own, while others of this library read files and talk
// to the server. So its static objects stay as they are until the process has gone: whoever has a
// destructor for one is to hand it in here, and it is never called. Functions that are to run at
// the end, which come without an object, do.
extern "C" [[gnu::visibility("hidden")]] int __cxa_atexit(void (*function)(void*), void* object,
                                                          void* library) {
    if (object) return 0;
    const auto next = reinterpret_cast<decltype(&__cxa_atexit)>(dlsym(RTLD_NEXT, "__cxa_atexit"));
    return next(function, object, library);
}
