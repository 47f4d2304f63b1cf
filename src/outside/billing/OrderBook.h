#pragma once
#include <deque>
#include <memory>

#include "outside/Billing.h"

class Database;

struct StoreOrderRecord : StoreOrder {
    // Set until the game confirms the order of a consumable, or is told that a cancelled subscription has ended.
    bool IsOpen = false;
    int64_t ExpiresAt = 0;  // when a cancelled subscription ends; 0 for other orders
};

// Keeps the orders of the local store, the oldest first. Each change is written to the disk before it shows here.
// Throws an Error if the disk fails.
class OrderBook {
public:
    explicit OrderBook(std::string folder);  // the folder is made with the first order
    ~OrderBook();

    const std::deque<StoreOrderRecord>& All() const { return _orders; }
    const StoreOrderRecord* Latest(std::string_view productId) const;

    const StoreOrderRecord& Add(const std::string& productId, int64_t time, bool isOpen);
    void Change(const StoreOrderRecord& changed);

    static constexpr const char* Currency = "XTS";  // the code that ISO 4217 reserves for tests

private:
    Database& Open();

    std::string _folder;
    std::unique_ptr<Database> _database;
    std::deque<StoreOrderRecord> _orders;
};
