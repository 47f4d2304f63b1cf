#pragma once
#include <memory>

#include "core/config/ConfigAsset.h"
#include "engine/base/scope.h"

class ActiveCampaign;

// Looks up settings by class. Global settings exist once. Dynamic settings belong to a campaign, event or theme,
// identified by `dynamicID`; missing ones fall back to the main campaign, "Default". An empty id means the campaign
// being played.
class ConfigService : public LivingObject {
public:
    static constexpr const char* DEFAULT_ID = "Default";

    template <class T>
    T& GetGlobalConfig() {
        ConfigAsset& asset = findGlobal(typeName<T>());
        if (T* config = as<T>(asset.Instance())) return *config;
        asset = StandIn<T>();  // the file could not be read, which is already logged
        return StandIn<T>();
    }
    template <class T>
    T* GetDynamicConfig(std::string_view dynamicID = "") {  // null if the main campaign has none either
        if (T* own = as<T>(findDynamic(typeName<T>(), dynamicID))) return own;
        return as<T>(findDynamic(typeName<T>(), DEFAULT_ID));
    }
    // Like GetDynamicConfig, but returns empty settings instead of null.
    template <class T>
    T& GetDynamicConfigOrEmpty(std::string_view dynamicID = "") {
        if (T* config = GetDynamicConfig<T>(dynamicID)) return *config;
        return StandIn<T>();
    }
    template <class T>
    T& NeedDynamicConfig(std::string_view dynamicID = "") {  // throws if GetDynamicConfig would return null
        if (T* config = GetDynamicConfig<T>(dynamicID)) return *config;
        throwMissing(typeName<T>());
    }

    // Returns the settings of class T from all campaigns, events and themes, in the order in which they were added.
    template <class T>
    std::vector<T*> GetAllDynamicConfig() {
        std::vector<T*> all;
        for (Campaign& campaign : _campaigns) {
            if (T* config = as<T>(findDynamic(typeName<T>(), campaign.id))) all.push_back(config);
        }
        return all;
    }

    // These two functions register all settings at startup.
    void AddGlobalScriptables(const std::vector<ConfigAsset>& assets);
    void AddDynamicScriptables(const std::vector<ConfigAsset>& assets, std::string_view dynamicID);
    void PreLoadDynamicConfigs(std::string_view dynamicID = "");  // called before each level is built

private:
    struct Campaign {
        std::string id;
        std::vector<ConfigAsset> assets;
    };
    template <class T>
    static T* as(AssetObject* asset) {
        T* config = dynamic_cast<T*>(asset);
        if (asset && !config) logWrongClass(*asset, typeName<T>());
        return config;
    }
    template <class T>
    T& StandIn() {
        for (const auto& each : _standIns) {
            if (T* standIn = dynamic_cast<T*>(each.get())) return *standIn;
        }
        return static_cast<T&>(*_standIns.emplace_back(std::make_unique<T>()));
    }
    [[noreturn]] static void throwMissing(const char* type);
    static void logWrongClass(const AssetObject& asset, const char* wanted);
    ConfigAsset& findGlobal(const char* type);
    AssetObject* findDynamic(const char* type, std::string_view dynamicID);
    Campaign* findCampaign(std::string_view dynamicID);

    std::vector<ConfigAsset> _global;
    std::vector<Campaign> _campaigns;
    std::vector<std::unique_ptr<AssetObject>> _standIns;  // empty fallback settings, one of each class
    Inject<ActiveCampaign> _activeCampaign;
};
