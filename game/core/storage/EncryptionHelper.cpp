#include "game/core/storage/EncryptionHelper.h"
#include "engine/core/Error.h"
#include "engine/files/secrets/Crypto.h"

// A shorter pass phrase is repeated.
static std::string KeyOf(const std::string& passPhrase) {
    if (passPhrase.empty()) throw Error("the pass phrase is empty");
    std::string key = passPhrase;
    while (key.size() < 16) key += passPhrase;
    return key.substr(0, 16);
}

std::string EncryptionHelper::EncryptString(const std::string& text, const std::string& passPhrase) {
    return text.empty() ? "" : Crypto::ToBase64(Crypto::Encrypt(text, KeyOf(passPhrase)));
}

std::optional<std::string> EncryptionHelper::DecryptString(const std::string& base64StringToDecrypt,
                                                           const std::string& passphrase) {
    if (base64StringToDecrypt.empty()) return "";
    auto cipher = Crypto::FromBase64(base64StringToDecrypt);
    return cipher ? Crypto::Decrypt(*cipher, KeyOf(passphrase)) : std::nullopt;
}
