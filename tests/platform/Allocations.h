// Counts how often a program asks for memory.
#pragma once

#include <cstdlib>
#include <new>

inline thread_local size_t allocationCount = 0;

// The allocations of this thread, so far.
inline size_t countAllocations() {
    return allocationCount;
}

// Inlined, the pair would look mismatched to the compiler. Weak, as several files may include this.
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
