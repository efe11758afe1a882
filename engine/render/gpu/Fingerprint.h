#pragma once
#include <cstdint>
#include <cstring>
#include <type_traits>

// One number for many values, by which they are known again.
class Fingerprint {
public:
    // Of a type without gaps.
    template <class T> void Add(const T& value) {
        static_assert(std::is_trivially_copyable_v<T> && sizeof(T) % sizeof(uint32_t) == 0);
        for (size_t i = 0; i < sizeof(T); i += sizeof(uint32_t)) {
            uint32_t word;
            std::memcpy(&word, reinterpret_cast<const char*>(&value) + i, sizeof word);
            number = (number ^ word) * 0x9E3779B97F4A7C15;
            number ^= number >> 32;
        }
    }
    uint64_t Number() const { return number; }

private:
    uint64_t number = 0;
};
