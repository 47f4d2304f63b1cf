#pragma once
#include <deque>
#include <memory>

#include "outside/Billing.h"

class Database;

struct StoreOrderRecord : StoreOrder {
    // True for a consumable that the game has not confirmed yet, and for a cancelled subscription whose expiry has not
    // been reported yet.
    bool IsOpen = false;
    int64_t ExpiresAt = 0;  // when a cancelled subscription ends; 0 for other orders
};

// The local store's order history, oldest first. Each change is saved to disk before it is visible here. Throws an
// Error if that fails.
class OrderBook {
public:
    explicit OrderBook(std::string folder);  // the folder is created with the first order
    ~OrderBook();

    const std::deque<StoreOrderRecord>& All() const { return _orders; }
    const StoreOrderRecord* Latest(std::string_view productId) const;

    const StoreOrderRecord& Add(const std::string& productId, int64_t time, bool isOpen);
    void Change(const StoreOrderRecord& changed);

    static constexpr const char* Currency = "XTS";  // the ISO 4217 code reserved for testing

private:
    Database& Open();

    std::string _folder;
    std::unique_ptr<Database> _database;
    std::deque<StoreOrderRecord> _orders;
};
