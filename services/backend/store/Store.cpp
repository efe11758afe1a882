#include "services/backend/store/Store.h"
#include "engine/core/Log.h"
#include "engine/core/threads/Background.h"
#include "engine/core/threads/MainQueue.h"
#include "engine/core/time/Clock.h"

Store::Store(std::filesystem::path path, bool wasPlayed) : folder(std::move(path)) {
    StoreFolder::Opened opened = folder.Open(wasPlayed);
    database = std::move(opened.database);
    for (auto& [name, text] : opened.texts) documents[name] = {*Json::Parse(text), text};
}

Store::~Store() {
    if (writing.valid()) writing.wait();
    if (unsaved.empty() || database->Write(unsaved)) folder.WriteSpare(AllTexts());
}

Database::Texts Store::AllTexts() const {
    Database::Texts texts;
    for (auto& [name, document] : documents) texts[name] = document.text;
    return texts;
}

const Json& Store::Read(const std::string& name) const {
    static const Json none;
    auto document = documents.find(name);
    return document == documents.end() ? none : document->second.json;
}

Json& Store::Edit(const std::string& name) {
    edited.insert(name);
    return documents[name].json;
}

std::vector<std::string> Store::Names(std::string_view start) const {
    std::vector<std::string> names;
    for (auto& [name, document] : documents)
        if (name.starts_with(start) && !document.json.IsNull()) names.push_back(name);
    return names;
}

void Store::Commit() {
    for (const std::string& name : edited) {
        Document& document = documents[name];
        std::string text = document.json.IsNull() ? "" : document.json.ToText();
        if (text != document.text) unsaved[name] = document.text = std::move(text);
        if (document.json.IsNull()) documents.erase(name);
    }
    edited.clear();
    SaveNext();
}

void Store::Rollback() {
    for (const std::string& name : edited) {
        Document& document = documents[name];
        if (document.text.empty())
            documents.erase(name);
        else
            document.json = *Json::Parse(document.text);
    }
    edited.clear();
}

void Store::WhenSaved(std::function<void()> action) {
    waiting.push_back(std::move(action));
    SaveNext();
}

void Store::SaveNext() {
    if (isSaving) return;
    if (unsaved.empty()) {
        for (auto& action : std::exchange(waiting, {})) action();
        return;
    }
    isSaving = true;
    auto done = std::make_shared<std::promise<void>>();
    writing = done->get_future();
    // After a sudden end there is no later chance for a spare.
    constexpr double SpareSeconds = 10;
    Database::Texts spare;
    if (Clock::RealSeconds() >= lastSpare + SpareSeconds) {
        lastSpare = Clock::RealSeconds();
        spare = AllTexts();
    }
    auto write = [database = database, texts = unsaved, done, folder = folder,
                  spare = std::move(spare)]() mutable -> std::optional<Database::Texts> {
        bool isWritten = std::exchange(database, nullptr)->Write(texts);
        if (isWritten && !spare.empty()) folder.WriteSpare(spare);
        done->set_value();
        return isWritten ? std::optional(std::move(texts)) : std::nullopt;
    };
    Background::Run(write).Then([this, identity = GetIdentity(), actions = waiting.size()](auto& written) {
        if (!Entity::IsAlive(identity)) return;
        if (written.HasValue())
            OnWritten(written.Value(), actions);
        else
            OnWriteFailed();
    });
}

void Store::OnWritten(const Database::Texts& texts, size_t actions) {
    for (auto& [name, text] : texts)
        if (unsaved.at(name) == text) unsaved.erase(name);
    for (; actions > 0; --actions) {
        auto action = std::move(waiting.front());
        waiting.pop_front();
        Log::Guarded("what waited for the store", action);
    }
    isSaving = hasFailed = false;
    SaveNext();
}

void Store::OnWriteFailed() {
    if (!std::exchange(hasFailed, true)) Log::Warning("the backend's store cannot be written; answers wait");
    auto tryAgain = [this] {
        isSaving = false;
        SaveNext();
    };
    MainQueue::After(1000, tryAgain, this);
}
