#pragma once
#include <memory>

#include "core/config/ConfigAsset.h"
#include "engine/base/scope.h"

class ActiveCampaign;

// Finds settings by their class. Global settings exist once. Dynamic settings belong to a campaign, an event or a
// theme, which an id names; settings that are missing there come from the main campaign, "Default". An empty id means
// the campaign that is being played.
class ConfigService : public LivingObject {
public:
    static constexpr const char* DEFAULT_ID = "Default";

    template <class T>
    T& GetGlobalConfig() {
        ConfigAsset& asset = findGlobal(typeName<T>());
        if (T* config = as<T>(asset.Instance())) return *config;
        asset = StandIn<T>();  // the file cannot be read, which was logged
        return StandIn<T>();
    }
    template <class T>
    T* GetDynamicConfig(std::string_view dynamicID = "") {  // null when the main campaign has none either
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
    T& NeedDynamicConfig(std::string_view dynamicID = "") {  // throws where GetDynamicConfig returns null
        if (T* config = GetDynamicConfig<T>(dynamicID)) return *config;
        throwMissing(typeName<T>());
    }

    // Returns the settings of class T from all campaigns, events and themes, in the order in which those were added.
    template <class T>
    std::vector<T*> GetAllDynamicConfig() {
        std::vector<T*> all;
        for (Campaign& campaign : _campaigns) {
            if (T* config = as<T>(findDynamic(typeName<T>(), campaign.id))) all.push_back(config);
        }
        return all;
    }

    // The start of the game adds all settings with these two functions.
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
    std::vector<std::unique_ptr<AssetObject>> _standIns;  // settings with nothing in them, one of each class
    Inject<ActiveCampaign> _activeCampaign;
};
