#pragma once

namespace platform {

// Registers work to run when the process exits, on the thread that calls exit(). Use it instead of
// std::atexit, whose functions the shared library ignores (cmake/Library.cpp).
void atEnd(void (*work)());

}  // namespace platform
