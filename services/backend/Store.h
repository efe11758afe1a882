#pragma once
#include "engine/core/Entity.h"
#include "engine/files/Json.h"
#include <filesystem>
#include <functional>
#include <future>
#include <map>
#include <set>

// JSON documents by name, one file each. Changes count once they are committed; until then they can be taken
// back. Main thread.
class Store : private Entity {
public:
    explicit Store(std::filesystem::path folder);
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

    // Runs the action, in the order of the calls, when all that is committed by now is on the disk.
    void WhenSaved(std::function<void()> action);

private:
    struct Document {
        Json json;
        std::string text; // as committed
    };
    using Texts = std::map<std::string, std::string>; // an empty one deletes the file

    void SaveNext();

    const std::filesystem::path folder;
    std::map<std::string, Document> documents;
    std::set<std::string> edited;
    Texts unsaved;
    std::future<void> writing; // files are written by one thread at a time, beside the frames
    std::vector<std::function<void()>> waiting;
};
