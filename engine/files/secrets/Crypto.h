#pragma once
#include <optional>
#include <string>
#include <string_view>

// Keys, texts and bytes alike are std::string.
namespace Crypto {

// AES-128-CBC with PKCS#7 padding and a start vector of zeros. The key has 16 bytes.
std::string Encrypt(std::string_view plain, std::string_view key);
// None when the key or the padding does not fit.
std::optional<std::string> Decrypt(std::string_view cipher, std::string_view key);

std::string Sha256(std::string_view data);
std::string HmacSha256(std::string_view key, std::string_view data);

std::string ToBase64(std::string_view bytes);
// None when it is not Base64. Line breaks and blanks are passed over.
std::optional<std::string> FromBase64(std::string_view text);

}
