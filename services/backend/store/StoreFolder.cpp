#include "services/backend/store/StoreFolder.h"
#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Json.h"

static constexpr const char *StoreName = "store.sqlite", *SpareName = "spare.sqlite";

// Before the store was one file, each document had its own.
static std::vector<std::string> OlderFiles(const std::filesystem::path& folder) {
    return Files::List("", "*.json", Files::Depth::Top, folder);
}

StoreFolder::Opened StoreFolder::Open(bool wasPlayed) const {
    std::optional<Opened> store = TryToOpen(StoreName);
    if (!store) {
        Database::Texts texts = FindReplacement(wasPlayed);
        SetDamagedAside();
        if (!Files::Write(StoreName, Database::FileOf(texts), path)) FailToWrite();
        store = TryToOpen(StoreName);
    }
    if (!store || !store->database->Write({})) FailToWrite();
    WriteSpare(store->texts);
    for (const std::string& name : OlderFiles(path))
        if (store->texts.contains(std::filesystem::path(name).stem())) Files::Delete(name, path);
    return std::move(*store);
}

void StoreFolder::WriteSpare(const Database::Texts& texts) const {
    Files::Write(SpareName, Database::FileOf(texts), path);
}

std::optional<StoreFolder::Opened> StoreFolder::TryToOpen(const char* name) const {
    if (!Files::Exists(name, path)) return {};
    auto database = std::make_shared<Database>(path / name);
    std::optional<Database::Texts> texts = database->Read();
    if (!texts) return {};
    for (auto& [document, text] : *texts)
        if (!Json::Parse(text)) return {};
    return Opened{std::move(database), std::move(*texts)};
}

Database::Texts StoreFolder::FindReplacement(bool wasPlayed) const {
    std::string store = path / StoreName;
    if (auto spare = TryToOpen(SpareName)) {
        Log::Warning(store + " is damaged or missing; its spare copy takes its place");
        return std::move(spare->texts);
    }
    if (!Files::Exists(StoreName, path) && !Files::Exists(SpareName, path))
        if (Database::Texts older = ReadOlderFiles(); !older.empty() || !wasPlayed) return older;
    throw Error(store + " is damaged or missing, and so is its spare copy; --data DIR names another folder");
}

Database::Texts StoreFolder::ReadOlderFiles() const {
    Database::Texts texts;
    for (const std::string& name : OlderFiles(path)) {
        std::string text = Files::ReadText(name, path).value_or("");
        if (!Json::Parse(text))
            throw Error((path / name).string() + " is damaged; --data DIR names another folder");
        texts[std::filesystem::path(name).stem()] = std::move(text);
    }
    return texts;
}

// With its journal, which would spoil the file that follows it.
void StoreFolder::SetDamagedAside() const {
    std::string aside;
    for (int number = 1; aside.empty() || Files::Exists(aside, path); ++number)
        aside = "damaged-" + std::to_string(number) + ".sqlite";
    for (std::string ending : {"-journal", ""}) {
        if (!Files::Exists(StoreName + ending, path)) continue;
        std::error_code error;
        std::filesystem::rename(path / (StoreName + ending), path / (aside + ending), error);
        if (error) FailToWrite();
    }
}

void StoreFolder::FailToWrite() const {
    throw Error((path / StoreName).string() + " cannot be written; --data DIR names another folder");
}
