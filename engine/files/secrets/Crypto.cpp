#include "engine/files/secrets/Crypto.h"
#include "engine/core/Error.h"
#include <memory>
#include <openssl/evp.h>
#include <openssl/hmac.h>

namespace {

const unsigned char* Raw(std::string_view text) {
    return reinterpret_cast<const unsigned char*>(text.data());
}
unsigned char* Raw(std::string& text) { return reinterpret_cast<unsigned char*>(text.data()); }

std::optional<std::string> RunCipher(std::string_view input, std::string_view key, bool isEncrypting) {
    if (key.size() != 16) throw Error("an AES key must have 16 bytes");
    const unsigned char startVector[16] = {};
    std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> cipher(EVP_CIPHER_CTX_new(),
                                                                           EVP_CIPHER_CTX_free);
    std::string output(input.size() + 16, '\0');
    int size = 0, rest = 0;
    if (!EVP_CipherInit_ex(cipher.get(), EVP_aes_128_cbc(), nullptr, Raw(key), startVector, isEncrypting) ||
        !EVP_CipherUpdate(cipher.get(), Raw(output), &size, Raw(input), int(input.size())) ||
        !EVP_CipherFinal_ex(cipher.get(), Raw(output) + size, &rest))
        return {};
    output.resize(size_t(size + rest));
    return output;
}

}

std::string Crypto::Encrypt(std::string_view plain, std::string_view key) {
    auto cipher = RunCipher(plain, key, true);
    if (!cipher) throw Error("a text could not be encrypted");
    return *cipher;
}

std::optional<std::string> Crypto::Decrypt(std::string_view cipher, std::string_view key) {
    return RunCipher(cipher, key, false);
}

std::string Crypto::Sha256(std::string_view data) {
    std::string digest(32, '\0');
    EVP_Digest(data.data(), data.size(), Raw(digest), nullptr, EVP_sha256(), nullptr);
    return digest;
}

std::string Crypto::HmacSha256(std::string_view key, std::string_view data) {
    std::string digest(32, '\0');
    HMAC(EVP_sha256(), key.data() ? key.data() : "", int(key.size()), Raw(data), data.size(), Raw(digest),
         nullptr);
    return digest;
}

std::string Crypto::ToBase64(std::string_view bytes) {
    std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');
    text.resize(size_t(EVP_EncodeBlock(Raw(text), Raw(bytes), int(bytes.size()))));
    return text;
}

std::optional<std::string> Crypto::FromBase64(std::string_view text) {
    static const std::string_view alphabet =
        "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
    std::string bytes;
    unsigned bits = 0;
    int digits = 0, fill = 0;
    for (char c : text) {
        if (c == ' ' || c == '\n' || c == '\r' || c == '\t') continue;
        size_t value = c == '=' ? 0 : alphabet.find(c);
        if (c == '=') ++fill;
        if (value == std::string_view::npos || (fill && c != '=')) return {};
        bits = bits << 6 | unsigned(value);
        if (++digits % 4) continue;
        for (int shift : {16, 8, 0}) bytes += char(bits >> shift);
    }
    if (digits % 4 || fill > 2) return {};
    bytes.resize(bytes.size() - size_t(fill));
    return bytes;
}
