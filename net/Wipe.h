#pragma once

#include <cstddef>
#include <cstring>

namespace ZERU {

// Overwrites memory with zeros before it is freed. A compiler would remove a plain memset there,
// and Android's C library has no explicit_bzero.
inline void wipe(void* bytes, size_t count) {
    std::memset(bytes, 0, count);
    asm volatile("" : : "r"(bytes) : "memory");
}

}  // namespace ZERU
