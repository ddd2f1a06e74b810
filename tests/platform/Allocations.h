// Counts how often each thread allocates memory with `new`.
#pragma once

#include <cstdlib>
#include <new>

inline thread_local size_t allocationCount = 0;

// How many allocations this thread has made so far.
inline size_t countAllocations() {
    return allocationCount;
}

// These functions are not inlined, or the compiler would warn that new and delete do not match.
// They are weak, since several files of a program may include this header.
[[gnu::noinline, gnu::weak]] void* operator new(size_t size) {
    ++allocationCount;
    if (void* const memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
[[gnu::noinline, gnu::weak]] void* operator new(size_t size, const std::nothrow_t&) noexcept {
    ++allocationCount;
    return std::malloc(size);
}
[[gnu::noinline, gnu::weak]] void operator delete(void* memory) noexcept {
    std::free(memory);
}
[[gnu::noinline, gnu::weak]] void operator delete(void* memory, size_t) noexcept {
    std::free(memory);
}
