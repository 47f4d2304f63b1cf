#pragma once
#include "core/config/ConfigAsset.h"
#include "core/config/GenericMapping.h"
#include "core/config/IDynamicConfig.h"
#include "core/config/SerializedType.h"

struct BaseAbility;

// The base class for the settings of displays.
struct AbilityVisualiserSettings : AssetObject, IDynamicConfig {};

// Says how a campaign shows its abilities: the classes of its handlers for each step, and their settings.
struct CampaignAbilityVisualiserSettings : AssetObject, IDynamicConfig {
    std::vector<SerializedType> FlyoutVisualisers, AnimationVisualisers, ActivationVisualisers, PfxVisualisers,
        HapticVisualisers;
    std::vector<Asset<AssetObject>> VisualiserSettingsResources;
    float AnimationSequenceCooldown = 10;  // real seconds between two casts of one ability
    // How many seconds pass before an ability's display begins.
    std::vector<GenericMapping<Asset<BaseAbility>, float>> AbilityDelays;

    // Adds the settings of all displays to `collection`.
    void Install(std::vector<ConfigAsset>& collection) const;
};
