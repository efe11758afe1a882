#include "engine/files/Guid.h"
#include "engine/core/Error.h"
#include <openssl/rand.h>

Guid Guid::Random() {
    unsigned char bytes[16];
    if (RAND_bytes(bytes, sizeof bytes) != 1) throw Error("the system has no secure random numbers");
    bytes[6] = (bytes[6] & 0x0F) | 0x40; // version 4: random
    bytes[8] = (bytes[8] & 0x3F) | 0x80;
    Guid guid;
    size_t place = 0;
    for (unsigned char byte : bytes)
        for (int digit : {byte >> 4, byte & 15}) {
            if (guid.text[place] == '-') ++place;
            guid.text[place++] = "0123456789abcdef"[digit];
        }
    return guid;
}

std::optional<Guid> Guid::Parse(std::string_view text) {
    Guid guid;
    if (text.size() != guid.text.size()) return {};
    for (size_t i = 0; i < text.size(); ++i) {
        if ((text[i] == '-') != (guid.text[i] == '-')) return {};
        if (text[i] != '-' && !std::isxdigit(static_cast<unsigned char>(text[i]))) return {};
        guid.text[i] = char(std::tolower(static_cast<unsigned char>(text[i])));
    }
    return guid;
}
