#include "engine/files/Preferences.h"
#include "engine/core/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Json.h"
#include <map>

namespace {

constexpr const char* FileName = "preferences.json";

struct Store {
    std::filesystem::path root;
    std::map<std::string, Json> values;
    bool isChanged = false;

    void Load() {
        *this = {.root = Folders::Root()};
        auto text = Files::ReadText(FileName, root);
        auto json = text ? Json::Parse(*text) : Json();
        if (!json)
            Log::Warning("the preferences cannot be read; they start anew");
        else
            for (auto& [key, value] : json->Members()) values[key] = value;
    }
    void Save() {
        if (!std::exchange(isChanged, false)) return;
        Json json = Json::MakeObject();
        for (auto& [key, value] : values) json.EditMembers().emplace_back(key, value);
        Files::WriteAside(FileName, json.ToText(), root);
    }
};

Store& OpenStore() {
    static Store store;
    if (store.root != Folders::Root()) {
        store.Save();
        store.Load();
    }
    return store;
}

const Json& Find(const std::string& key) {
    static const Json none;
    auto& values = OpenStore().values;
    auto place = values.find(key);
    return place == values.end() ? none : place->second;
}

void Set(const std::string& key, const Json& value) {
    Store& store = OpenStore();
    auto [place, isNew] = store.values.try_emplace(key);
    if (!isNew && place->second == value) return;
    place->second = value;
    store.isChanged = true;
}

}

bool Preferences::Has(const std::string& key) { return OpenStore().values.contains(key); }

int Preferences::GetInt(const std::string& key, int otherwise) {
    const Json& value = Find(key);
    return value.IsWhole() ? value.Int().value_or(otherwise) : otherwise;
}

float Preferences::GetFloat(const std::string& key, float otherwise) {
    const Json& value = Find(key);
    return value.IsNumber() && !value.IsWhole() ? float(*value.Number()) : otherwise;
}

std::string Preferences::GetText(const std::string& key, const std::string& otherwise) {
    return Find(key).Text().value_or(otherwise);
}

void Preferences::SetInt(const std::string& key, int value) { Set(key, value); }
void Preferences::SetFloat(const std::string& key, float value) { Set(key, double(value)); }
void Preferences::SetText(const std::string& key, const std::string& value) { Set(key, value); }

void Preferences::Delete(const std::string& key) {
    if (OpenStore().values.erase(key)) OpenStore().isChanged = true;
}

void Preferences::Save() { OpenStore().Save(); }
