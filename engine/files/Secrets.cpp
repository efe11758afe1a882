#include "engine/files/Secrets.h"
#include "engine/files/Json.h"
#include <algorithm>

static const std::string_view secretKeys[] = {
    "password",          "private_password", "newPassword", "accessToken", "authToken", "code",
    "authorizationCode", "recoveryKey",      "pushId",      "apiKey",      "ghost_url"};

static Json Masked(const Json& json) {
    if (json.IsList()) {
        Json::List list;
        for (const Json& item : json.Items()) list.push_back(Masked(item));
        return list;
    }
    if (!json.IsObject()) return json;
    Json object = Json::MakeObject();
    for (auto& [key, value] : json.Members()) {
        bool isSecret = !value.IsNull() && std::ranges::find(secretKeys, key) != std::end(secretKeys);
        object.EditMembers().emplace_back(key, isSecret ? Json("***") : Masked(value));
    }
    return object;
}

std::string MaskedText(const Json& json) { return Masked(json).ToText(); }
