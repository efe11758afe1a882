#include "services/backend/Store.h"
#include "engine/core/Log.h"
#include "engine/core/threads/Background.h"
#include "engine/files/Files.h"

static const std::string Extension = ".json";

static void Write(const std::map<std::string, std::string>& texts, const std::filesystem::path& folder) {
    for (auto& [name, text] : texts) {
        if (text.empty())
            Files::Delete(name + Extension, folder);
        else if (!Files::Write(name + Extension, text, folder))
            Log::Failure("The backend's document " + name + " cannot be written");
    }
}

Store::Store(std::filesystem::path folder) : folder(std::move(folder)) {
    for (const std::string& name : Files::List("", "*" + Extension, Files::Depth::Top, this->folder)) {
        std::string text = Files::ReadText(name, this->folder).value_or("");
        std::optional<Json> json = Json::Parse(text);
        if (json)
            documents[name.substr(0, name.size() - Extension.size())] = {std::move(*json), std::move(text)};
        else
            Log::Failure("The backend's document " + name + " cannot be read");
    }
}

Store::~Store() {
    if (writing.valid()) writing.wait();
    Write(unsaved, folder);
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
    if (!writing.valid()) SaveNext();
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
    if (!writing.valid()) SaveNext();
}

void Store::SaveNext() {
    auto actions = std::exchange(waiting, {});
    if (unsaved.empty()) {
        for (auto& action : actions) action();
        return;
    }
    std::promise<void> written;
    writing = written.get_future();
    auto write = [folder = folder, texts = std::exchange(unsaved, {}),
                  written =
                      std::make_shared<std::promise<void>>(std::move(written))]() -> std::optional<bool> {
        Write(texts, folder);
        written->set_value();
        return true;
    };
    Background::Run(write).Then([this, identity = GetIdentity(), actions = std::move(actions)](auto&) {
        if (!Entity::IsAlive(identity)) return;
        writing = {};
        for (auto& action : actions) action();
        if (!writing.valid()) SaveNext();
    });
}
