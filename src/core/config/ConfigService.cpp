#include "core/config/ConfigService.h"

#include "core/config/ActiveCampaign.h"
#include "core/config/IDynamicConfig.h"
#include "engine/base/error.h"
#include "engine/base/log.h"

static ConfigAsset* findType(std::vector<ConfigAsset>& assets, const char* type) {
    for (ConfigAsset& asset : assets) {
        if (asset.Type == type) return &asset;
    }
    return nullptr;
}

void ConfigService::AddGlobalScriptables(const std::vector<ConfigAsset>& assets) {
    for (const ConfigAsset& asset : assets) {
        if (!asset.HasReference()) continue;
        if (findType(_global, asset.Type)) throw Error("There are two {}", asset.Type);
        _global.push_back(asset);
    }
}

void ConfigService::AddDynamicScriptables(const std::vector<ConfigAsset>& assets, std::string_view dynamicID) {
    if (!findCampaign(dynamicID)) _campaigns.push_back({std::string(dynamicID), {}});
    std::vector<ConfigAsset>& own = findCampaign(dynamicID)->assets;
    for (const ConfigAsset& asset : assets) {
        if (!asset.HasReference()) continue;
        if (findType(own, asset.Type)) {
            logError("Config Service {} has already been added to the campaign {}", asset.Type, dynamicID);
        } else {
            own.push_back(asset);
        }
    }
}

void ConfigService::PreLoadDynamicConfigs(std::string_view dynamicID) {
    Campaign* campaign = findCampaign(dynamicID);
    if (!campaign) return;
    for (const ConfigAsset& asset : campaign->assets) {
        AssetObject* instance = asset.Instance();
        if (auto* config = dynamic_cast<IDynamicConfig*>(instance))
            config->PreLoad();
        else if (instance)
            logError("{} is no setting of a campaign", instance->address());
    }
}

void ConfigService::logWrongClass(const AssetObject& asset, const char* wanted) {
    logError("{} is no {}", asset.address(), wanted);
}

ConfigAsset& ConfigService::findGlobal(const char* type) {
    ConfigAsset* asset = findType(_global, type);
    if (!asset) throw Error("There are no {}", type);
    return *asset;
}

AssetObject* ConfigService::findDynamic(const char* type, std::string_view dynamicID) {
    Campaign* campaign = findCampaign(dynamicID);
    ConfigAsset* asset = campaign ? findType(campaign->assets, type) : nullptr;
    return asset ? asset->Instance() : nullptr;
}

ConfigService::Campaign* ConfigService::findCampaign(std::string_view dynamicID) {
    if (dynamicID.empty()) dynamicID = _activeCampaign->Id();
    for (Campaign& campaign : _campaigns) {
        if (campaign.id == dynamicID) return &campaign;
    }
    return nullptr;
}

void ConfigService::throwMissing(const char* type) { throw Error("The campaign has no {}", type); }
