#pragma once
#include "engine/core/Error.h"
#include "engine/files/BinaryWriter.h"
#include <cstring>

// Takes back what a BinaryWriter put. An early end or a negative length raises an error, which ends the
// reading of the whole record.
class BinaryReader {
public:
    explicit BinaryReader(std::string_view bytes) : rest(bytes) {}

    template <class T>
        requires std::is_arithmetic_v<T>
    T Take() {
        T number;
        std::memcpy(&number, TakeBytes(sizeof number).data(), sizeof number);
        return number;
    }
    std::string TakeText() { return std::string(TakeBytes(TakeLength())); }
    // take reads one element.
    template <class TakeElement> auto TakeList(TakeElement take) {
        size_t length = TakeLength();
        std::vector<decltype(take())> list;
        // Not reserved: the length is not to be trusted before the elements are there.
        for (size_t i = 0; i < length; ++i) list.push_back(take());
        return list;
    }
    template <class T>
        requires std::is_trivially_copyable_v<T>
    std::vector<T> TakeArray() {
        std::string_view elements = TakeBytes(TakeLength() * sizeof(T));
        std::vector<T> list(elements.size() / sizeof(T));
        std::memcpy(list.data(), elements.data(), elements.size());
        return list;
    }
    bool IsAtEnd() const { return rest.empty(); }

private:
    size_t TakeLength() {
        auto length = Take<int32_t>();
        if (length < 0) throw Error("a binary record has a negative length");
        if (size_t(length) > rest.size()) throw Error("a binary record claims more than it holds");
        return size_t(length);
    }
    std::string_view TakeBytes(size_t size) {
        if (size > rest.size()) throw Error("a binary record ends early");
        std::string_view bytes = rest.substr(0, size);
        rest.remove_prefix(size);
        return bytes;
    }

    std::string_view rest;
};
