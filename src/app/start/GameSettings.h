#pragma once
#include "engine/data/content.h"

struct BattlePassThemeSettings;
struct CampaignSettings;

// Lists all settings of the game, each in a file of its own, for ConfigService.
struct GameSettings : AssetObject {
    std::vector<Asset<AssetObject>> GlobalSettings;  // one of each class
    Asset<CampaignSettings> MainCampaignSettings;
    std::vector<Asset<CampaignSettings>> AllLteCampaignSettings;  // one for each limited-time event
    std::vector<Asset<BattlePassThemeSettings>> AllBattlePassThemeSettings;
};
