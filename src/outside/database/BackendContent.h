#pragma once
#include "outside/BackendRecords.h"

class IOperatorOrderCheck;

// The orders of the game's operators, as their file lists them. Every part of the file is optional;
// content/backend/orders.example.json shows all.
struct OperatorOrders {
    std::map<std::string, Json> TitleData, RemoteConfig;  // these replace the shipped values
    // Each player gets the following once, at the next login.
    std::map<std::string, Json> PlayerData;
    std::map<std::string, int> Statistics, VirtualCurrency;
    std::vector<ItemInstance> Inventory;
    FIELDS(TitleData, RemoteConfig, PlayerData, Statistics, VirtualCurrency, Inventory)
};

// Holds what the backend tells all players: the values from the files in content/backend/, some of which the operators'
// orders replace.
class BackendContent {
public:
    explicit BackendContent(std::string ordersPath);

    // Returns the orders that are in the file now. If the file has a mistake, returns the last correct orders, or
    // nothing if there were none.
    const std::optional<OperatorOrders>& Orders();
    TextMap TitleData();
    std::map<std::string, Json> RemoteConfig();
    const std::vector<CatalogItem>& Catalog() const { return _catalog; }
    Ref<const IOperatorOrderCheck> Check;  // the game's own rules for orders; without them, fewer mistakes are found

private:
    void Read(const std::string& text);

    std::string _ordersPath;
    std::optional<std::string> _text;  // the text of the file when it was last read
    std::optional<OperatorOrders> _orders;
    std::map<std::string, Json> _titleData, _remoteConfig;
    std::vector<CatalogItem> _catalog;
};
