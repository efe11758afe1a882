#pragma once
#include "game/core/settings/GameVersionHelper.h"
#include "game/core/storage/IOHelpers.h"
#include "game/core/storage/LoadHelper.h"

// Where the copies of a collection lie.
struct CollectionSource {
    const char* key;              // of the collection in its files
    const char* prefKey;          // names the stored copy's file
    const char* diskFilename;     // of the stored copy, encrypted
    const char* includedFilename; // the copy that ships with the game
    int buildVersion;             // an older stored copy is replaced by that one
};

// Game data that the backend publishes in versions. It is kept in memory and on the device; a copy that ships
// with the game serves the first start. Content is a list of entries, or one document.
template <class Content> class VersionedCollection {
public:
    bool IsUpToDate = false;

    virtual ~VersionedCollection() = default;

    bool CheckVersionUpToDate(int serverVersion) { return IsUpToDate = version >= serverVersion; }

    // Hands an answer's content to the derived class's own way of setting it.
    template <class Manager>
    static void TakeAnswer(Manager& manager, void (Manager::*set)(int, Content), const Json& answer) {
        auto read = Records::FromJson<Answer>(answer);
        if (!read) return;
        manager.sent = answer["data"];
        (manager.*set)(read->version, std::move(read->data));
        manager.sent = {};
    }

protected:
    explicit VersionedCollection(const CollectionSource& source) : source(source) {}

    // Called by the derived class once its tables can be built.
    void Load() {
        Read(
            Json::Parse(IOHelpers::ReadEncryptedTextFile(Preferences::GetText(source.prefKey)).value_or("")));
        BuildTables();
        if (IsStoredCopyCurrent()) return;
        auto onRead = [this, alive = std::weak_ptr(life)](const std::string& text) {
            auto file = Json::Parse(text);
            // A newer one may have come from the backend meanwhile.
            if (alive.expired() || IsStoredCopyCurrent() || !Read(file)) return;
            BuildTables();
            Save((*file)[source.key]);
        };
        LoadHelper::LoadStringFromAssert(source.includedFilename, onRead);
    }

    // Takes over what is newer.
    void Set(int newVersion, Content newContent) {
        if (CheckVersionUpToDate(newVersion)) return;
        version = newVersion;
        content = std::move(newContent);
        Save(sent.IsNull() ? Records::ToJson(content) : sent);
        BuildTables();
        IsUpToDate = true;
    }

    // What look-ups need besides the content; follows each change of it.
    virtual void BuildTables() {}

    int version = -1; // while there is no content
    Content content{};

private:
    struct Answer {
        int version = 0;
        Content data;

        FIELDS(version, data)
    };

    bool IsStoredCopyCurrent() const {
        return GameVersionHelper::IsStoredCopyCurrent(version, source.buildVersion);
    }

    bool Read(const std::optional<Json>& file) {
        if (!file) return false;
        int readVersion = -1;
        Content readContent{};
        try {
            Records::Read(*file, [&](Visitor& visit) {
                visit("Version", readVersion);
                visit(source.key, readContent);
            });
        } catch (const FieldError& error) {
            Records::LogUnreadable(error);
            return false;
        }
        version = readVersion;
        content = std::move(readContent);
        return true;
    }

    // The document as it came, with what a later game may read of it.
    void Save(const Json& document) {
        Json file{{"Version", version}, {source.key, document}};
        IOHelpers::WriteTextFileByPrefSetting(
            source.prefKey, IOHelpers::GetEnvironmentSpecificFilename(source.diskFilename), file.ToText());
    }

    CollectionSource source;
    Json sent; // the document that is being set
    std::shared_ptr<char> life = std::make_shared<char>();
};
