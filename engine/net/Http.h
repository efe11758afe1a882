#pragma once
#include "engine/core/threads/Task.h"

// Requests to web servers. Any thread may ask. An answer outside 200 to 299 and a broken connection end the
// task without a value; its problem is then the status by name, as "NotFound", with the code, or the reason:
// "NoConnection", "NotTrusted", "TooLarge" or "BrokenOff".
// A request that takes longer than its limit is cancelled. Nothing is logged here: addresses may hold keys.
namespace Http {

constexpr int DefaultLimit = 100; // seconds of the game's real clock

// Of 64 MB at most. A text is read in the charset that the answer declares, else UTF-8.
Task<std::string> GetText(const std::string& address, int limit = DefaultLimit);
Task<std::string> GetBytes(const std::string& address, int limit = DefaultLimit);

// The value is the answer's text.
Task<std::string> Post(const std::string& address, const std::string& body, const std::string& contentType,
                       int limit = DefaultLimit);
struct FilePart {
    std::string name, fileName, contentType, content;
};
Task<std::string> PostForm(const std::string& address, const FilePart& file, int limit = DefaultLimit);

// Makes a text safe as one part of an address or form: all but letters, digits and - _ . ~ becomes %XX.
std::string Encode(std::string_view text);
// Puts exactly one slash between the two.
std::string Join(std::string_view base, std::string_view path);

}
