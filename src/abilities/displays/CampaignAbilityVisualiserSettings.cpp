#include "abilities/api/CampaignAbilityVisualiserSettings.h"

#include "abilities/api/BaseAbility.h"

CONTENT(CampaignAbilityVisualiserSettings, FlyoutVisualisers, AnimationVisualisers, ActivationVisualisers,
        PfxVisualisers, HapticVisualisers, VisualiserSettingsResources, AnimationSequenceCooldown, AbilityDelays)

void CampaignAbilityVisualiserSettings::Install(std::vector<ConfigAsset>& collection) const {
    for (const Asset<AssetObject>& settings : VisualiserSettingsResources) {
        if (settings.entry()) collection.push_back(settings);
    }
}
