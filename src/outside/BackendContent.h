#pragma once
#include "outside/BackendRecords.h"

// A JSON value as text.
struct JsonText {
    std::string Text;
    Json toJson() const;
    bool fromJson(const Json& json);
};

// What the game's operators want for the player of this device. Every part of the file is optional:
//
//     {
//       "TitleData": {"FeatureLocks": {"Shop": true}},      takes the place of the shipped values, at any time
//       "PlayerData": {"Gift": {"GiftMessage": "SORRY"}},   this and the next ones are given once, at a login
//       "Statistics": {"isDev": 1},
//       "VirtualCurrency": {"GE": 20},
//       "Inventory": [{"ItemId": "web_gems", "RemainingUses": 1}]
//     }
struct OperatorOrders {
    std::map<std::string, JsonText> TitleData, PlayerData;
    std::map<std::string, int> Statistics, VirtualCurrency;
    std::vector<ItemInstance> Inventory;
    FIELDS(TitleData, PlayerData, Statistics, VirtualCurrency, Inventory)
};

// What the backend says to all players: the files in content/backend/, and over them the operators' orders.
class BackendContent {
public:
    explicit BackendContent(std::string ordersPath);

    OperatorOrders Orders() const;  // as the file says at this moment
    TextMap TitleData() const;
    const std::vector<CatalogItem>& Catalog() const { return _catalog; }

private:
    std::string _ordersPath;
    std::map<std::string, JsonText> _titleData;
    std::vector<CatalogItem> _catalog;
};
