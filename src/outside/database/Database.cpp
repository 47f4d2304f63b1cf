#include "outside/database/Database.h"

#include <sqlite3.h>

#include <filesystem>
#include <random>

#include "engine/base/log.h"
#include "engine/storage/files.h"

std::string NewRecordId() {
    std::random_device device;
    return format("{:08X}{:08X}", device(), device());
}

Database::Database(const std::string& path) {
    try {
        constexpr int flags = SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE | SQLITE_OPEN_NOMUTEX;
        if (sqlite3_open_v2(path.c_str(), &_database, flags, nullptr) != SQLITE_OK) Fail();
        // Only the user may read the file, because it contains logins and orders. SQLite gives its companion files,
        // such as the write-ahead log, the same permissions.
        using std::filesystem::perms;
        std::error_code refused;  // ignored, because some file systems do not support permissions
        std::filesystem::permissions(path, perms::owner_read | perms::owner_write, refused);
        Run("PRAGMA locking_mode = EXCLUSIVE");
        Run("PRAGMA journal_mode = WAL");
        Run("PRAGMA synchronous = FULL");
        if (Run("PRAGMA quick_check(1)").at(0).at(0) != "ok") throw DamagedDatabaseError("{} is damaged", path);
    } catch (...) {
        sqlite3_close(_database);
        throw;
    }
}

std::unique_ptr<Database> Database::OpenOrBeginAnew(const std::string& path) {
    try {
        return std::make_unique<Database>(path);
    } catch (const DamagedDatabaseError& error) {
        logError("{}; a new one begins", error.what());
    }
    for (const std::string& file : {path + "-wal", path}) {
        if (!fileExists(file)) continue;
        if (const Result<std::string> aside = setAside(file); !aside) throw Error(aside.error);
    }
    return std::make_unique<Database>(path);
}

Database::~Database() { sqlite3_close(_database); }

void Database::Fail() {
    const char* file = sqlite3_db_filename(_database, "main");
    const std::string text = format("The database {} says: {}", file ? file : "", sqlite3_errmsg(_database));
    const int code = sqlite3_errcode(_database) & 0xff;
    if (code == SQLITE_CORRUPT || code == SQLITE_NOTADB) throw DamagedDatabaseError(text);
    throw Error(text);
}

std::vector<Database::Row> Database::Run(const char* statement, std::initializer_list<std::string_view> values) {
    struct Prepared {
        sqlite3_stmt* statement = nullptr;
        ~Prepared() { sqlite3_finalize(statement); }
    } prepared;
    if (sqlite3_prepare_v2(_database, statement, -1, &prepared.statement, nullptr) != SQLITE_OK) Fail();
    int index = 0;
    for (std::string_view value : values) {
        sqlite3_bind_text64(prepared.statement, ++index, value.data() ? value.data() : "", value.size(), SQLITE_STATIC,
                            SQLITE_UTF8);
    }
    std::vector<Row> rows;
    int step;
    while ((step = sqlite3_step(prepared.statement)) == SQLITE_ROW) {
        Row& row = rows.emplace_back(sqlite3_column_count(prepared.statement));
        for (int column = 0; column < int(row.size()); ++column) {
            const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(prepared.statement, column));
            if (text) row[column].assign(text, size_t(sqlite3_column_bytes(prepared.statement, column)));
        }
    }
    if (step != SQLITE_DONE) Fail();
    return rows;
}

void Transaction::Commit() {
    _database.Run("COMMIT");
    _open = false;
}

Transaction::~Transaction() {
    if (!_open) return;
    try {
        _database.Run("ROLLBACK");
    } catch (const std::exception& error) {
        logError("{}", error.what());
    }
}
