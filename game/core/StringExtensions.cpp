#include "game/core/StringExtensions.h"
#include "engine/files/secrets/Crypto.h"
#include "game/core/settings/Configuration.h"

std::string StringExtensions::ToHash(const std::string& s, const std::string& salt) {
    return Crypto::ToBase64(Crypto::HmacSha256(salt.empty() ? Configuration::Get().hashSalt : salt, s));
}
