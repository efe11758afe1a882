#include "engine/files/secrets/Secrets.h"
#include "engine/files/Json.h"
#include <algorithm>
#include <strings.h>

static const char* const secretKeys[] = {
    "password",          "private_password", "newPassword", "accessToken", "authToken", "code",
    "authorizationCode", "recoveryKey",      "pushId",      "apiKey",      "ghost_url"};

static bool IsSecret(const std::string& key) {
    return std::ranges::any_of(secretKeys,
                               [&](auto* secret) { return strcasecmp(secret, key.c_str()) == 0; });
}

static Json Masked(const Json& json) {
    if (json.IsList()) {
        Json::List list;
        for (const Json& item : json.Items()) list.push_back(Masked(item));
        return list;
    }
    if (!json.IsObject()) return json;
    Json object = Json::MakeObject();
    for (auto& [key, value] : json.Members()) {
        bool isHidden = !value.IsNull() && IsSecret(key);
        object.EditMembers().emplace_back(key, isHidden ? Json("***") : Masked(value));
    }
    return object;
}

std::string MaskedText(const Json& json) { return Masked(json).ToText(); }
