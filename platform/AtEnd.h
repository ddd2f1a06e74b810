#pragma once

namespace platform {

// Has something done when the process ends, on the thread that ends it. std::atexit would not do:
// the shared library takes no notice of what comes that way (cmake/Library.cpp).
void atEnd(void (*work)());

}  // namespace platform
