#pragma once
#include "engine/data/content.h"

struct BattlePassThemeSettings;
struct CampaignSettings;

// Lists the game's settings assets, for ConfigService.
struct GameSettings : AssetObject {
    std::vector<Asset<AssetObject>> GlobalSettings;  // one asset per settings class
    Asset<CampaignSettings> MainCampaignSettings;
    std::vector<Asset<CampaignSettings>> AllLteCampaignSettings;  // one for each limited-time event
    std::vector<Asset<BattlePassThemeSettings>> AllBattlePassThemeSettings;
};
