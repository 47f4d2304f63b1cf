#pragma once
#include <initializer_list>
#include <memory>
#include <vector>

#include "engine/base/error.h"

struct sqlite3;

class DamagedDatabaseError : public Error {
public:
    using Error::Error;
};

// An SQLite database, locked for exclusive use. Committed changes survive crashes and power failures. Functions throw
// an Error if they fail.
class Database {
public:
    explicit Database(const std::string& path);
    // Opens the database. If its file is corrupt, logs an error, renames the file and creates a new database.
    static std::unique_ptr<Database> OpenOrBeginAnew(const std::string& path);
    ~Database();
    Database(const Database&) = delete;

    using Row = std::vector<std::string>;
    // Runs one SQL statement, with `values` bound to its placeholders. Returns the resulting rows.
    std::vector<Row> Run(const char* statement, std::initializer_list<std::string_view> values = {});

private:
    [[noreturn]] void Fail();
    sqlite3* _database = nullptr;
};

std::string NewRecordId();  // returns a random ID, unique for all practical purposes

// A database transaction. Rolls back when destroyed, unless Commit was called.
class Transaction {
public:
    explicit Transaction(Database& database) : _database(database) { _database.Run("BEGIN IMMEDIATE"); }
    ~Transaction();
    Transaction(const Transaction&) = delete;
    void Commit();

private:
    Database& _database;
    bool _open = true;
};
