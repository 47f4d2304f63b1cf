#pragma once
#include "core/config/IDynamicConfig.h"
#include "core/config/ValueDefinition.h"
#include "core/text/LocID.h"
#include "core/types/CurrencyTypes.h"
#include "core/types/Rarities.h"
#include "core/types/StatTypes.h"

// A card that improves one stat while the player owns it. Its file name is its ID.
struct CardData : AssetObject {
    LocID CardDisplayName, CardDescription;  // the name is the description's first format argument
    LocID CardValueName, CardStatTypeName, CardStatTargetName;
    CardRarityTypes RarityType{};
    CardStatTypes StatType{};
    int CardUnlockLevel = 0;    // the first level in which the card can be found, counting from 1
    bool ManualUnlock = false;  // unlocked by a gate, building or event instead of by reaching a level
    bool Enabled = true;
    LocID ManualUnlockMessage, HowToUnlockMessage;
    std::string HowToUnlockIconAddress;
    bool ShowTreatScrollingBackground = false;
    // Whether gems can buy what is missing for an upgrade, and whether that includes copies.
    bool CanResourceBridge = true, CanResourceBridgeCards = true;
    CurrencyTypes CurrencyToUpgrade = CurrencyTypes::Elixir;
    std::string CardIconAddress;
    ValuesPerLevel StatValueDefinition;      // the card's value at each of its levels
    std::vector<std::string> BackupCardIDs;  // the card's former IDs, which old saves may contain

    std::string_view CardID() const { return std::string_view(address()).substr(address().rfind('/') + 1); }

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};

struct CostRarityData {
    CardRarityTypes CardRarityType{};
    ValuesPerLevel CostValuesDefinitions;  // the cost of each upgrade: level 1 to 2, 2 to 3, …
    FIELDS(CardRarityType, CostValuesDefinitions)
};
struct CostData {
    std::vector<CostRarityData> AllRarityValues;
    FIELDS(AllRarityValues)

    const ValuesPerLevel& CurveOf(CardRarityTypes rarity) const;  // throws if the rarity has no costs
};

// The cost of card upgrades, in copies and in currency.
struct CardCostData : AssetObject {
    CostData CardCost, PotionCost;
};

// Settings for recommending upgrades that the player can only afford with gems.
struct CardRecommendationSettings {
    int MostGems = 50;                // maximum gem price of the missing copies and currency
    int GemsForCardsNotOnSale = 100;  // added to that price if gems cannot buy the missing copies
    FIELDS(MostGems, GemsForCardsNotOnSale)
};

// The cards of a campaign. The collection screen uses their order as a tie-breaker.
struct CardSettings : AssetObject, IDynamicConfig {
    Asset<struct CardCostData> CardCostData;
    std::vector<Asset<CardData>> AllCardsData;
    double GlobalChanceOfLegendaryChestFromBasicObstaclesModifier = 1;
    CardRecommendationSettings Recommendation;

    const CardData* TryGetCard(std::string_view cardId) const;  // also finds disabled cards
    // Like TryGetCard, but also finds cards by their former IDs, enabled ones first.
    const CardData* TryGetSavedCard(std::string_view cardId) const;
};
