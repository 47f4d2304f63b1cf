#pragma once
#include "core/application/FromLevel.h"
#include "engine/data/json.h"

class CardService;
class ConfigService;
class IActiveCatalogProvider;
class IPlayerDataService;
class InventoryService;

// What events say of the player. Each part is empty while what it tells of is not there.
class PlayerParameters {
public:
    Json GetPlayerWalletParams() const;
    Json GetPlayerProgressionSummary() const;
    Json GetConsumableWallet() const;
    Json GetSessionParameters() const;  // null without a save

private:
    Inject<IPlayerDataService> _playerDataService;
    Inject<ConfigService> _configService;
    FromLevel<CardService> _cardService;
    FromLevel<IActiveCatalogProvider> _catalogProvider;
    FromLevel<InventoryService> _inventoryService;
};
