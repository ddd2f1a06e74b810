// Counts how often a program asks for memory. To be included in one of its source files only.
#pragma once

#include <cstdlib>
#include <new>

static thread_local size_t allocationCount = 0;

// By this thread, so far.
static size_t countAllocations() {
    return allocationCount;
}

// Inlined, the pair would look mismatched to the compiler.
[[gnu::noinline]] void* operator new(size_t size) {
    ++allocationCount;
    if (void* const memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
[[gnu::noinline]] void* operator new(size_t size, const std::nothrow_t&) noexcept {
    ++allocationCount;
    return std::malloc(size);
}
[[gnu::noinline]] void operator delete(void* memory) noexcept {
    std::free(memory);
}
[[gnu::noinline]] void operator delete(void* memory, size_t) noexcept {
    std::free(memory);
}
