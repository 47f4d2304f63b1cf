#pragma once
#include "outside/BackendRecords.h"

class IOperatorOrderCheck;

// Live-ops orders from the operators' JSON file: overrides of the shipped content, and grants to players. All fields
// are optional; see content/backend/orders.example.json.
struct OperatorOrders {
    std::map<std::string, Json> TitleData, RemoteConfig;  // overrides for the shipped values
    // Each player is granted the following once, at their next login.
    std::map<std::string, Json> PlayerData;
    std::map<std::string, int> Statistics, VirtualCurrency;
    std::vector<ItemInstance> Inventory;
    FIELDS(TitleData, RemoteConfig, PlayerData, Statistics, VirtualCurrency, Inventory)
};

// Serves the content that is the same for all players: the title data, remote config and catalog in content/backend/,
// with the operators' overrides applied.
class BackendContent {
public:
    explicit BackendContent(std::string ordersPath);

    // Returns the orders that are currently in the file. If the file cannot be read or has errors, returns the most
    // recent valid orders, or nullopt if there were none.
    const std::optional<OperatorOrders>& Orders();
    TextMap TitleData();
    std::map<std::string, Json> RemoteConfig();
    const std::vector<CatalogItem>& Catalog() const { return _catalog; }
    Ref<const IOperatorOrderCheck> Check;  // optional; validates orders with the game's own rules

private:
    void Read(const std::string& text);

    std::string _ordersPath;
    std::optional<std::string> _text;  // the file's content when it was last read
    std::optional<OperatorOrders> _orders;
    std::map<std::string, Json> _titleData, _remoteConfig;
    std::vector<CatalogItem> _catalog;
};
