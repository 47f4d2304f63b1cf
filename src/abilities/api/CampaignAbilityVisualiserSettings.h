#pragma once
#include "core/config/ConfigAsset.h"
#include "core/config/GenericMapping.h"
#include "core/config/IDynamicConfig.h"
#include "core/config/SerializedType.h"

struct BaseAbility;

// Base class for the settings of ability visuals.
struct AbilityVisualiserSettings : AssetObject, IDynamicConfig {};

// Defines how a campaign presents abilities: the handler classes for each part of the presentation, and their settings.
struct CampaignAbilityVisualiserSettings : AssetObject, IDynamicConfig {
    std::vector<SerializedType> FlyoutVisualisers, AnimationVisualisers, ActivationVisualisers, PfxVisualisers,
        HapticVisualisers;
    std::vector<Asset<AssetObject>> VisualiserSettingsResources;
    float AnimationSequenceCooldown = 10;  // cooldown of each ability's cast animation, in real-time seconds
    // Extra delay before an ability's popup, animation and effects, in seconds.
    std::vector<GenericMapping<Asset<BaseAbility>, float>> AbilityDelays;

    // Adds the settings of all handlers to `collection`.
    void Install(std::vector<ConfigAsset>& collection) const;
};
