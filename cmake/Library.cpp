// What the shared library holds besides the rooms.
//
// Java ends the process from a thread of its own, while this library draws a frame, reads files and
// talks to the server. So its static objects stay as they are until the process has gone: whoever
// has a destructor for one is to hand it in here, and it is never called.
extern "C" [[gnu::visibility("hidden")]] int __cxa_atexit(void (*)(void*), void*, void*) {
    return 0;
}
