#pragma once
#include "engine/core/Log.h"
#include "game/shell/storage/IOHelpers.h"
#include "game/shell/storage/LoadHelper.h"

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

protected:
    explicit VersionedCollection(const CollectionSource& source) : source(source) {}

    // Called by the derived class once its tables can be built.
    void Load() {
        Read(IOHelpers::ReadEncryptedTextFile(Preferences::GetText(source.prefKey)).value_or(""));
        BuildTables();
        if (version >= source.buildVersion) return;
        auto onRead = [this, alive = std::weak_ptr(life)](const std::string& text) {
            // A newer one may have come from the backend meanwhile.
            if (alive.expired() || version >= source.buildVersion || !Read(text)) return;
            BuildTables();
            Save();
        };
        LoadHelper::LoadStringFromAssert(source.includedFilename, onRead);
    }

    // Takes over what is newer.
    void Set(int newVersion, Content newContent) {
        if (CheckVersionUpToDate(newVersion)) return;
        version = newVersion;
        content = std::move(newContent);
        BuildTables();
        Save();
        IsUpToDate = true;
    }

    // What look-ups need besides the content; follows each change of it.
    virtual void BuildTables() {}

    int version = -1; // while there is no content
    Content content{};

private:
    bool Read(const std::string& text) {
        auto json = Json::Parse(text);
        if (!json) return false;
        int readVersion = -1;
        Content readContent{};
        try {
            Records::Read(*json, [&](Visitor& visit) {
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

    void Save() {
        Json file = Records::Write([&](Visitor& visit) {
            visit("Version", version);
            visit(source.key, content);
        });
        IOHelpers::WriteTextFileByPrefSetting(
            source.prefKey, IOHelpers::GetEnvironmentSpecificFilename(source.diskFilename), file.ToText());
    }

    CollectionSource source;
    std::shared_ptr<char> life = std::make_shared<char>();
};
