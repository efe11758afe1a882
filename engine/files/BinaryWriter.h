#pragma once
#include <bit>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

static_assert(std::endian::native == std::endian::little, "numbers are copied as they lie in memory");

// Puts numbers and texts one after another, little-endian.
class BinaryWriter {
public:
    template <class T>
        requires std::is_arithmetic_v<T>
    void Put(T number) {
        bytes.append(reinterpret_cast<const char*>(&number), sizeof number);
    }
    // Its length in bytes, then the text.
    void PutText(std::string_view text) {
        Put(int32_t(text.size()));
        bytes += text;
    }
    // Its length, then whatever put does with each element.
    template <class List, class PutElement> void PutList(const List& list, PutElement put) {
        Put(int32_t(list.size()));
        for (auto& element : list) put(element);
    }
    // Its length, then its elements as they lie in memory.
    template <class T>
        requires std::is_trivially_copyable_v<T>
    void PutArray(const std::vector<T>& list) {
        Put(int32_t(list.size()));
        bytes.append(reinterpret_cast<const char*>(list.data()), list.size() * sizeof(T));
    }

    const std::string& Bytes() const { return bytes; }

private:
    std::string bytes;
};
