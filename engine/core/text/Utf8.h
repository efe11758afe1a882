#pragma once
#include <string>
#include <string_view>

// Texts are UTF-8; here they are counted and cut by characters. What is broken reads as U+FFFD.
namespace Utf8 {

// Takes the first character off a text that is not empty.
char32_t Next(std::string_view& text);
std::u32string Decode(std::string_view text);
std::string Encode(std::u32string_view characters);

size_t Length(std::string_view text);
// count characters from the given one on; less where the text ends.
std::string Part(std::string_view text, size_t start, size_t count = std::string_view::npos);

bool IsValid(std::string_view text);

}
