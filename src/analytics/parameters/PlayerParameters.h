#pragma once
#include "core/application/InjectFromLevel.h"
#include "engine/data/json.h"

class ActiveCampaign;
class CampaignProgress;
class CardService;
class ConfigService;
class IActiveCatalogProvider;
class InventoryService;
class IPlayerDataService;
class PlayerCurrencies;

// Builds the analytics parameters that describe the player. Values that are not available yet are left out.
class PlayerParameters {
public:
    Json GetPlayerWalletParams() const;
    Json GetPlayerProgressionSummary() const;
    Json GetConsumableWallet() const;
    Json GetSessionParameters() const;  // returns null if no save is loaded

private:
    Inject<IPlayerDataService> _playerDataService;
    Inject<PlayerCurrencies> _playerCurrencies;
    Inject<CampaignProgress> _campaignProgress;
    Inject<ActiveCampaign> _activeCampaign;
    Inject<ConfigService> _configService;
    InjectFromLevel<CardService> _cardService;
    InjectFromLevel<IActiveCatalogProvider> _catalogProvider;
    InjectFromLevel<InventoryService> _inventoryService;
};
