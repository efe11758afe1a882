#pragma once
#include <cstdint>
#include <filesystem>
#include <map>
#include <memory>
#include <optional>
#include <string>

struct sqlite3;

// An SQLite file of texts by name. One thread at a time.
//
// SQLite does not notice a changed letter, so the file's user_version holds a sum over all texts. Whoever
// edits the file by hand sets it to 0.
class Database {
public:
    using Texts = std::map<std::string, std::string>;

    // Makes no file.
    explicit Database(const std::filesystem::path& file);

    // The bytes of a file that holds these.
    static std::string FileOf(const Texts& texts);

    // None when the file is missing or damaged.
    std::optional<Texts> Read();
    // All or nothing; an empty text removes its name. After a Read, unless the file is new.
    bool Write(const Texts& changes);

private:
    using Sums = std::map<std::string, uint32_t>;

    bool Run(const std::string& statements);
    bool Put(const std::string& name, const std::string& text);
    // The first value that it answers; empty when it fails.
    std::string Ask(const char* statement);
    static std::string Total(const Sums& sums);

    std::unique_ptr<sqlite3, int (*)(sqlite3*)> connection;
    Sums sums; // of what is in the file
};
