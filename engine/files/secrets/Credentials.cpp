#include "engine/files/secrets/Credentials.h"
#include "engine/files/Files.h"
#include "engine/files/Json.h"

static constexpr const char* CredentialsFile = "credentials.json";

static Json Load() {
    auto text = Files::ReadText(CredentialsFile, Folders::Root());
    return text ? Json::Parse(*text).value_or(Json()) : Json();
}

std::string Credentials::Get(const std::string& key) { return Load()[key].Text().value_or(""); }

bool Credentials::Set(const std::string& key, const std::string& value) {
    Json entries = Load();
    if (value == entries[std::string_view(key)].Text().value_or("")) return true;
    if (value.empty())
        entries.Remove(key);
    else
        entries[key] = value;
    return Files::Write(CredentialsFile, entries.ToText(), Folders::Root());
}
