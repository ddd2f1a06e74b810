#pragma once

namespace platform {

// Registers work to run when the process ends, on the thread that ends it. The library ignores what
// is registered with std::atexit (cmake/Library.cpp).
void atEnd(void (*work)());

}  // namespace platform
