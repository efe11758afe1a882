#pragma once
#include "engine/core/Entity.h"
#include "engine/files/Json.h"
#include "services/backend/store/StoreFolder.h"
#include <deque>
#include <filesystem>
#include <functional>
#include <future>
#include <map>
#include <set>

// JSON documents by name. Changes count once they are committed; until then they can be taken
// back. Main thread.
class Store : private Entity {
public:
    // An error, fit for the player, when the folder has lost its store or cannot be written.
    Store(std::filesystem::path path, bool wasPlayed);
    ~Store() override;

    // Null when there is none.
    const Json& Read(const std::string& name) const;
    // Null at first when there is none yet; making it null deletes it.
    Json& Edit(const std::string& name);
    // Names that start so.
    std::vector<std::string> Names(std::string_view start) const;

    // Takes the changes over and begins to write them.
    void Commit();
    void Rollback();

    // Runs the action, in the order of the calls, when all that is committed by now is on the disk. A write
    // that fails is tried again.
    void WhenSaved(std::function<void()> action);

private:
    struct Document {
        Json json;
        std::string text; // as committed
    };

    Database::Texts AllTexts() const;
    void SaveNext();
    void OnWritten(const Database::Texts& texts, size_t actions);
    void OnWriteFailed();

    const StoreFolder folder;
    std::shared_ptr<Database> database;
    std::map<std::string, Document> documents;
    std::set<std::string> edited;
    Database::Texts unsaved;   // until they are on the disk; an empty one deletes the document
    std::future<void> writing; // by one thread at a time, beside the frames
    bool isSaving = false, hasFailed = false;
    double lastSpare = 0;
    std::deque<std::function<void()>> waiting;
};
