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
    Inject<CampaignProgress> _campaignProgress;
    Inject<ActiveCampaign> _activeCampaign;
    Inject<ConfigService> _configService;
    InjectFromLevel<CardService> _cardService;
    InjectFromLevel<IActiveCatalogProvider> _catalogProvider;
    InjectFromLevel<InventoryService> _inventoryService;
};
