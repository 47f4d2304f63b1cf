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

// A database in one file. Committed changes outlive a crash and a power cut. While the database is open, nobody else
// can open it. Its functions throw an Error if they fail.
class Database {
public:
    explicit Database(const std::string& path);
    // Opens the database. If its file is damaged, logs that, sets the file aside and begins a new database.
    static std::unique_ptr<Database> OpenOrBeginAnew(const std::string& path);
    ~Database();
    Database(const Database&) = delete;

    using Row = std::vector<std::string>;
    // Runs one statement with these values in place of its question marks. Returns the rows that it finds.
    std::vector<Row> Run(const char* statement, std::initializer_list<std::string_view> values = {});

private:
    [[noreturn]] void Fail();
    sqlite3* _database = nullptr;
};

std::string NewRecordId();  // returns an id that no other record has, here or elsewhere

// Makes several changes together or not at all: without Commit, they are taken back.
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
