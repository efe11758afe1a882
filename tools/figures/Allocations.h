#pragma once
#include <cstddef>

// How often memory was taken, by anyone.
size_t AllocationCount();

template <class Action> size_t AllocationsOf(Action&& action) {
    size_t before = AllocationCount();
    action();
    return AllocationCount() - before;
}
