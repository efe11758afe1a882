#include "services/backend/store/Database.h"
#include "engine/core/Error.h"
#include "engine/core/time/Clock.h"
#include <sqlite3.h>

namespace {

class Statement {
public:
    Statement(sqlite3* connection, const char* text) {
        sqlite3_prepare_v2(connection, text, -1, &statement, nullptr);
    }
    ~Statement() { sqlite3_finalize(statement); }
    Statement(const Statement&) = delete;

    void Bind(int place, const std::string& text) {
        if (statement) sqlite3_bind_text(statement, place, text.data(), int(text.size()), SQLITE_STATIC);
    }
    int Step() { return statement ? sqlite3_step(statement) : SQLITE_ERROR; }
    std::string Column(int index) {
        auto* text = reinterpret_cast<const char*>(sqlite3_column_text(statement, index));
        return text ? std::string(text, size_t(sqlite3_column_bytes(statement, index))) : "";
    }

private:
    sqlite3_stmt* statement = nullptr;
};

sqlite3* Connect(const std::filesystem::path& file) {
    sqlite3* connection = nullptr;
    sqlite3_open_v2(file.c_str(), &connection, SQLITE_OPEN_READWRITE, nullptr);
    return connection; // one that has failed fails each statement
}

// FNV-1a: the same in every build.
uint32_t SumOf(const std::string& name, const std::string& text) {
    uint32_t sum = 2166136261;
    for (const std::string* part : {&name, &text})
        for (char letter : *part) sum = (sum ^ uint8_t(letter)) * 16777619;
    return sum;
}

}

Database::Database(const std::filesystem::path& file) : connection(Connect(file), sqlite3_close) {
    // Tests, which run on virtual time, need not outlive a power cut.
    Run(Clock::IsVirtual() ? "PRAGMA synchronous = OFF" : "PRAGMA synchronous = EXTRA");
    Run("PRAGMA secure_delete = ON"); // nothing stays of a deleted account
}

std::string Database::FileOf(const Texts& texts) {
    Database made(":memory:");
    bool isFilled =
        made.Run("CREATE TABLE documents(name TEXT PRIMARY KEY, json TEXT NOT NULL)") && made.Write(texts);
    sqlite3_int64 size = 0;
    std::unique_ptr<unsigned char, void (*)(void*)> bytes(
        sqlite3_serialize(made.connection.get(), "main", &size, 0), sqlite3_free);
    if (!isFilled || !bytes) throw Error("there is no memory for the backend's store");
    return {reinterpret_cast<const char*>(bytes.get()), size_t(size)};
}

std::optional<Database::Texts> Database::Read() {
    if (Ask("PRAGMA integrity_check") != "ok") return {};
    Texts texts;
    Statement rows(connection.get(), "SELECT name, json FROM documents");
    int state;
    while ((state = rows.Step()) == SQLITE_ROW) texts[rows.Column(0)] = rows.Column(1);
    sums.clear();
    for (auto& [name, text] : texts) sums[name] = SumOf(name, text);
    std::string total = Ask("PRAGMA user_version");
    if (state != SQLITE_DONE || (total != "0" && total != Total(sums))) return {};
    return texts;
}

bool Database::Write(const Texts& changes) {
    Sums next = sums;
    bool isWritten = Run("BEGIN IMMEDIATE");
    for (auto& [name, text] : changes) {
        isWritten = isWritten && Put(name, text);
        next[name] = text.empty() ? 0 : SumOf(name, text);
    }
    isWritten = isWritten && Run("PRAGMA user_version = " + Total(next) + "; COMMIT");
    if (isWritten)
        sums = std::move(next);
    else
        Run("ROLLBACK");
    return isWritten;
}

bool Database::Run(const std::string& statements) {
    return sqlite3_exec(connection.get(), statements.c_str(), nullptr, nullptr, nullptr) == SQLITE_OK;
}

bool Database::Put(const std::string& name, const std::string& text) {
    Statement change(connection.get(), text.empty() ? "DELETE FROM documents WHERE name = ?"
                                                    : "REPLACE INTO documents(name, json) VALUES(?, ?)");
    change.Bind(1, name);
    if (!text.empty()) change.Bind(2, text);
    return change.Step() == SQLITE_DONE;
}

std::string Database::Ask(const char* statement) {
    Statement question(connection.get(), statement);
    return question.Step() == SQLITE_ROW ? question.Column(0) : "";
}

std::string Database::Total(const Sums& sums) {
    uint32_t total = 1;
    for (auto& [name, sum] : sums) total += sum;
    return std::to_string(int32_t(total));
}
