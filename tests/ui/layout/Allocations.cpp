/*
 * Replaces the global new and delete with malloc and free, and counts calls of new per thread, so
 * that a test can compare two readings.
 */
#include "ui/layout/Allocations.h"

#include <cstdlib>
#include <new>

static thread_local size_t taken = 0;

size_t CountAllocations() { return taken; }

void* operator new(size_t size) {
    ++taken;
    // malloc(0) may return null, which would look like a failure here, so an empty request asks
    // for one byte.
    if (void* memory = std::malloc(size ? size : 1)) return memory;
    throw std::bad_alloc();
}
void* operator new(size_t size, const std::nothrow_t&) noexcept {
    ++taken;
    return std::malloc(size ? size : 1);
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, size_t) noexcept { std::free(memory); }
