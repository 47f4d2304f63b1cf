#pragma once
#include "core/config/ConfigAsset.h"
#include "core/config/GenericMapping.h"
#include "core/config/IDynamicConfig.h"
#include "core/config/SerializedType.h"

struct BaseAbility;

// The base of the settings of each display.
struct AbilityVisualiserSettings : AssetObject, IDynamicConfig {};

// How a campaign shows its abilities: the classes of its handlers for each step, and their settings.
struct CampaignAbilityVisualiserSettings : AssetObject, IDynamicConfig {
    std::vector<SerializedType> FlyoutVisualisers, AnimationVisualisers, ActivationVisualisers, PfxVisualisers,
        HapticVisualisers;
    std::vector<Asset<AssetObject>> VisualiserSettingsResources;
    float AnimationSequenceCooldown = 10;  // real seconds between two casts of one ability
    std::vector<GenericMapping<Asset<BaseAbility>, float>> AbilityDelays;  // seconds before its display begins

    // The settings of the displays belong to the campaign's too.
    void Install(std::vector<ConfigAsset>& collection) const;
};
