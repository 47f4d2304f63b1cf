#pragma once
#include "core/config/IDynamicConfig.h"
#include "rewards/granting/Reward.h"
#include "rewards/inventory/ItemVariants.h"

struct FreeGemsSettingsData {
    int AmountOfGemsToGive = 0;  // gems per claim
    float HoursToRefreshFreeGems = 0;
    int MaxStoredFreeGems = 0;
    float HoursToRefreshAdWatchFreeGems = 0;
    int MaxStoredAdFreeGems = 0;
    FIELDS(AmountOfGemsToGive, HoursToRefreshFreeGems, MaxStoredFreeGems, HoursToRefreshAdWatchFreeGems,
           MaxStoredAdFreeGems)
};

// A reward that is sold for gems.
struct GemPricedReward {
    int GemCost = 0;
    LocID DisplayName;
    std::string IconAddress;
    Asset<struct Reward> Reward;
    FIELDS(GemCost, DisplayName, IconAddress, Reward)
};

// Shop settings shared by all campaigns.
struct GlobalStoreSettings : AssetObject {
    FreeGemsSettingsData FreeGemSettings;
    std::vector<GemPricedReward> AllTimeSkipStoreItems;  // no longer sold; only used to convert old saves

    std::optional<float> TryGetSkipDurationForItem(std::string_view itemId) const;  // in minutes; empty for other items
};

struct ConsumableSettingsData {
    std::string ID;
    LocID DisplayName;
    int GemCost = 0;
    std::string IconAddress;
    Asset<BaseItemVariant> Item;
    int Quantity = 1;
    FIELDS(ID, DisplayName, GemCost, IconAddress, Item, Quantity)
};

// Gem prices per unit, for buying missing resources.
struct GemBridgingConversionRatesData {
    float GemsForElixir = 0.0625f, GemsForSyrup = 0.0625f;
    float GemsForCommonCard = 1, GemsForUncommonCard = 10, GemsForRareCard = 100, GemsForEpicCard = 500;
    float GemsForLegendaryCard = 1000, GemsForSpecialCard = 1000;
    float GemsForTimeSkipMinute = 1;
    float GemsForRareShards = 100, GemsForEpicShards = 500, GemsForLegendaryShards = 1000;
    FIELDS(GemsForElixir, GemsForSyrup, GemsForCommonCard, GemsForUncommonCard, GemsForRareCard, GemsForEpicCard,
           GemsForLegendaryCard, GemsForSpecialCard, GemsForTimeSkipMinute, GemsForRareShards, GemsForEpicShards,
           GemsForLegendaryShards)
};

// The elixir and items that a campaign's shop sells for gems, and the gem prices of missing resources.
struct StoreSettings : AssetObject, IDynamicConfig {
    std::vector<GemPricedReward> AllElixirStoreItems;
    std::vector<ConsumableSettingsData> AllConsumableItems;
    GemBridgingConversionRatesData GemBridgingConversionRates;
    int LeastMinutesOfUse = 15;  // chests and elixir are no longer sold this close to the end of an event

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};
