#pragma once
#include "core/config/ConfigAsset.h"
#include "core/config/IDynamicConfig.h"

// How a campaign shows its abilities.
struct CampaignAbilityVisualiserSettings : AssetObject, IDynamicConfig {
    std::vector<Asset<AssetObject>> VisualiserSettingsResources;  // of each kind of display

    // They belong to the campaign's settings too.
    void Install(std::vector<ConfigAsset>& collection) const;
};
