#pragma once
#include <optional>
#include <string>

// The format of all saved data files: AES-128 in CBC mode with a zero start vector, as Base64. The key is the
// first 16 bytes of the pass phrase.
namespace EncryptionHelper {

// An empty text stays empty.
std::string EncryptString(const std::string& text, const std::string& passPhrase);
// None when the text was not written with this pass phrase.
std::optional<std::string> DecryptString(const std::string& base64StringToDecrypt,
                                         const std::string& passphrase);

}
