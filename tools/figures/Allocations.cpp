#include "tools/figures/Allocations.h"
#include <atomic>

static std::atomic<size_t> count;

size_t AllocationCount() { return count; }

// Stands before the C library's own, which operator new and Bullet end in.
extern "C" void* __libc_malloc(size_t size);
extern "C" void* malloc(size_t size) noexcept {
    ++count;
    return __libc_malloc(size);
}
