#pragma once
#include "core/config/IDynamicConfig.h"
#include "core/config/ValueDefinition.h"
#include "core/text/LocID.h"
#include "core/types/CurrencyTypes.h"
#include "core/types/Rarities.h"
#include "core/types/StatTypes.h"

// A card that raises one stat while the player owns it. The name of its file is its id.
struct CardData : AssetObject {
    LocID CardDisplayName, CardDescription;  // the description takes the name as its first value
    LocID CardValueName, CardStatTypeName, CardStatTargetName;
    CardRarityTypes RarityType{};
    CardStatTypes StatType{};
    int CardUnlockLevel = 0;    // the level from which the card can be found, counted from 1
    bool ManualUnlock = false;  // unlocked by a gate or a building, and not by reaching a level
    bool Enabled = true;
    LocID ManualUnlockMessage, HowToUnlockMessage;
    std::string HowToUnlockIconAddress;
    bool ShowTreatScrollingBackground = false;
    bool CanResourceBridge = true, CanResourceBridgeCards = true;  // whether gems can buy missing currency and copies
    CurrencyTypes CurrencyToUpgrade = CurrencyTypes::Elixir;
    std::string CardIconAddress;
    ValuesPerLevel StatValueDefinition;      // the card's value at each of its levels
    std::vector<std::string> BackupCardIDs;  // the ids by which old saves know the card

    std::string_view CardID() const { return std::string_view(address()).substr(address().rfind('/') + 1); }

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};

struct CostRarityData {
    CardRarityTypes CardRarityType{};
    ValuesPerLevel CostValuesDefinitions;  // the costs from level 1 to 2, from 2 to 3, …
    FIELDS(CardRarityType, CostValuesDefinitions)
};
struct CostData {
    std::vector<CostRarityData> AllRarityValues;
    FIELDS(AllRarityValues)

    const ValuesPerLevel& CurveOf(CardRarityTypes rarity) const;  // throws if the rarity has no costs
};

// What upgrades cost, in copies and in currency.
struct CardCostData : AssetObject {
    CostData CardCost, PotionCost;
};

// Which upgrades can be recommended although they need gems.
struct CardRecommendationSettings {
    int MostGems = 50;                // the highest price for all that the upgrade lacks
    int GemsForCardsNotOnSale = 100;  // added to the price if copies are missing that gems cannot buy
    FIELDS(MostGems, GemsForCardsNotOnSale)
};

// The cards of a campaign, in the order in which they are listed everywhere.
struct CardSettings : AssetObject, IDynamicConfig {
    Asset<struct CardCostData> CardCostData;
    std::vector<Asset<CardData>> AllCardsData;
    double GlobalChanceOfLegendaryChestFromBasicObstaclesModifier = 1;
    CardRecommendationSettings Recommendation;

    const CardData* TryGetCard(std::string_view cardId) const;  // also finds disabled cards
    // Like TryGetCard, but also finds an enabled card by an id that it had before.
    const CardData* TryGetSavedCard(std::string_view cardId) const;
};
