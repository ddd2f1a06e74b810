#pragma once

#include <cstddef>
#include <cstring>

namespace ZERU {

// Zeroes memory that is about to be given back, where a compiler would leave out a plain memset.
// Android's C library has no explicit_bzero.
inline void wipe(void* bytes, size_t count) {
    std::memset(bytes, 0, count);
    asm volatile("" : : "r"(bytes) : "memory");
}

}  // namespace ZERU
