#pragma once
#include "core/application/FromLevel.h"
#include "engine/data/json.h"

class ActiveCampaign;
class CardService;
class ConfigService;
class IActiveCatalogProvider;
class InventoryService;
class IPlayerDataService;
class PlayerCurrencies;
class PlayerLevels;

// Makes the parameters that describe the player in events. Each part leaves out what is not known yet, and is empty
// while there is no save.
class PlayerParameters {
public:
    Json GetPlayerWalletParams() const;
    Json GetPlayerProgressionSummary() const;
    Json GetConsumableWallet() const;
    Json GetSessionParameters() const;  // null without a save

private:
    Inject<IPlayerDataService> _playerDataService;
    Inject<PlayerCurrencies> _playerCurrencies;
    Inject<PlayerLevels> _playerLevels;
    Inject<ActiveCampaign> _activeCampaign;
    Inject<ConfigService> _configService;
    FromLevel<CardService> _cardService;
    FromLevel<IActiveCatalogProvider> _catalogProvider;
    FromLevel<InventoryService> _inventoryService;
};
