#include "core/config/CampaignSettings.h"

#include "abilities/api/CampaignAbilityVisualiserSettings.h"

// The header lists the fields, because GetAllScriptables needs them too.
CONTENT(CampaignSettings, BASE(CampaignSettings))

namespace {
struct FieldList {
    std::vector<ConfigAsset> assets;
    template <class... T>
    void visit(const char*, const Asset<T>&... all) {
        assets = {all...};
    }
};
}  // namespace

std::vector<ConfigAsset> CampaignSettings::GetAllScriptables() {
    FieldList list;
    describeFields(list);
    if (const auto* visualisers = AbilityVisualiserSettings.get()) visualisers->Install(list.assets);
    return list.assets;
}
