#include "engine/core/text/Utf8.h"
#include <unicode/utf8.h>

char32_t Utf8::Next(std::string_view& text) {
    size_t size = 0;
    UChar32 character;
    U8_NEXT_OR_FFFD(text.data(), size, text.size(), character);
    text.remove_prefix(size);
    return char32_t(character);
}

std::u32string Utf8::Decode(std::string_view text) {
    std::u32string characters;
    while (!text.empty()) characters += Next(text);
    return characters;
}

std::string Utf8::Encode(std::u32string_view characters) {
    std::string text;
    for (char32_t character : characters) {
        char bytes[4];
        int size = 0;
        bool isBad = false;
        U8_APPEND(bytes, size, 4, character, isBad);
        text += isBad ? "\uFFFD" : std::string_view(bytes, size_t(size));
    }
    return text;
}

size_t Utf8::Length(std::string_view text) {
    size_t length = 0;
    for (; !text.empty(); ++length) Next(text);
    return length;
}

std::string Utf8::Part(std::string_view text, size_t start, size_t count) {
    while (start-- && !text.empty()) Next(text);
    std::string_view rest = text;
    while (count-- && !rest.empty()) Next(rest);
    return std::string(text.substr(0, text.size() - rest.size()));
}

bool Utf8::IsValid(std::string_view text) {
    while (!text.empty()) {
        bool isMark = text.starts_with("\uFFFD");
        if (Next(text) == 0xFFFD && !isMark) return false;
    }
    return true;
}
