#pragma once
#include <deque>
#include <memory>

#include "outside/Billing.h"

class Database;

struct BookedOrder : StoreOrder {
    bool IsOpen = false;    // the game has yet to hear of it: of a consumable's payment, or of an expiry
    int64_t ExpiresAt = 0;  // of a subscription that is cancelled
};

// The orders of the local store, the oldest first. They are read once; each change is on the disk before it is here.
// What the disk refuses throws an Error.
class OrderBook {
public:
    explicit OrderBook(std::string folder);  // which is made with the first order
    ~OrderBook();

    const std::deque<BookedOrder>& All() const { return _orders; }
    const BookedOrder* Latest(std::string_view productId) const;

    const BookedOrder& Add(const std::string& productId, int64_t time, bool isOpen);
    void Change(const BookedOrder& changed);

    static constexpr const char* Currency = "XTS";  // which ISO 4217 keeps for money that is none

private:
    Database& Open();

    std::string _folder;
    std::unique_ptr<Database> _database;
    std::deque<BookedOrder> _orders;
};
