#include "abilities/api/CampaignAbilityVisualiserSettings.h"

CONTENT(CampaignAbilityVisualiserSettings, VisualiserSettingsResources)

void CampaignAbilityVisualiserSettings::Install(std::vector<ConfigAsset>& collection) const {
    for (const Asset<AssetObject>& settings : VisualiserSettingsResources) {
        if (settings.place()) collection.push_back(settings);
    }
}
