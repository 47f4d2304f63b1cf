#include "outside/billing/OrderBook.h"

#include <cstdlib>

#include "engine/storage/files.h"
#include "outside/database/Database.h"

static constexpr const char* ordersFile = "/orders.db";

OrderBook::OrderBook(std::string folder) : _folder(std::move(folder)) {
    if (!fileExists(_folder + ordersFile)) return;
    for (const auto& row : Open().Run("SELECT id, product, time, open, expires FROM orders ORDER BY rowid")) {
        _orders.push_back(
            {{row[0], row[1], Currency, std::atoll(row[2].c_str())}, row[3] == "1", std::atoll(row[4].c_str())});
    }
}

OrderBook::~OrderBook() = default;

Database& OrderBook::Open() {
    if (_database) return *_database;
    if (const Result<> made = makeFolder(_folder); !made) throw Error(made.error);
    std::unique_ptr<Database> database = Database::OpenOrBeginAnew(_folder + ordersFile);
    database->Run(
        "CREATE TABLE IF NOT EXISTS orders (id TEXT PRIMARY KEY, product TEXT, time INTEGER, open INTEGER, "
        "expires INTEGER)");
    return *(_database = std::move(database));
}

const StoreOrderRecord* OrderBook::Latest(std::string_view productId) const {
    for (auto order = _orders.rbegin(); order != _orders.rend(); ++order) {
        if (order->ProductId == productId) return &*order;
    }
    return nullptr;
}

const StoreOrderRecord& OrderBook::Add(const std::string& productId, int64_t time, bool isOpen) {
    const std::string id = "STORE." + NewRecordId();
    Open().Run("INSERT INTO orders VALUES (?, ?, ?, ?, 0)", {id, productId, std::to_string(time), isOpen ? "1" : "0"});
    return _orders.emplace_back(StoreOrderRecord{{id, productId, Currency, time}, isOpen});
}

void OrderBook::Change(const StoreOrderRecord& changed) {
    Open().Run("UPDATE orders SET open = ?, expires = ? WHERE id = ?",
               {changed.IsOpen ? "1" : "0", std::to_string(changed.ExpiresAt), changed.OrderId});
    for (StoreOrderRecord& order : _orders) {
        if (order.OrderId == changed.OrderId) order = changed;
    }
}
