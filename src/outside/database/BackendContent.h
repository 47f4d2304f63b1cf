#pragma once
#include "outside/BackendRecords.h"

class IOrderCheck;

// What the game's operators want. Every part of the file is optional; content/backend/orders.example.json shows all.
struct OperatorOrders {
    std::map<std::string, Json> TitleData, RemoteConfig;  // take the place of the shipped values, at any time
    // Each of these is given to a player once, at a login.
    std::map<std::string, Json> PlayerData;
    std::map<std::string, int> Statistics, VirtualCurrency;
    std::vector<ItemInstance> Inventory;
    FIELDS(TitleData, RemoteConfig, PlayerData, Statistics, VirtualCurrency, Inventory)
};

// What the backend says to all players: the files in content/backend/, and over them the operators' orders.
class BackendContent {
public:
    explicit BackendContent(std::string ordersPath);

    // As the file says at this moment. While it has a mistake, which is logged once, what it said last holds; null when
    // that is not known.
    const std::optional<OperatorOrders>& Orders();
    TextMap TitleData();
    std::map<std::string, Json> RemoteConfig();
    const std::vector<CatalogItem>& Catalog() const { return _catalog; }
    Ref<const IOrderCheck> Check;  // without one, only the sections are known

private:
    void Read(const std::string& text);

    std::string _ordersPath;
    std::optional<std::string> _text;  // of the file, when it was read last
    std::optional<OperatorOrders> _orders;
    std::map<std::string, Json> _titleData, _remoteConfig;
    std::vector<CatalogItem> _catalog;
};
