#pragma once
#include <atomic>
#include <cstdint>

// Grows whenever a texture gets another content.
struct Changes {
    static inline std::atomic<uint64_t> count = 0;
};
