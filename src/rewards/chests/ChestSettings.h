#pragma once
#include "collections/api/MetaWumbleSettings.h"
#include "core/config/IDynamicConfig.h"
#include "core/text/LocID.h"
#include "core/types/CurrencyTypes.h"
#include "core/types/RewardTypes.h"
#include "core/util/OrderedMap.h"
#include "presentation/assets/AssetReference.h"

class ICardInfo;
struct CardData;

// The number of cards or Wumbles in a chest, as a cubic polynomial of the stage.
struct CardTotalRewardSettingsDef {
    float BaseTotalCardsToReceive = -0.5f, LinearProgression = 1, Coefficient2 = -0.013f, Coefficient3 = 0.00006f;
    FIELDS(BaseTotalCardsToReceive, LinearProgression, Coefficient2, Coefficient3)
};

// The amount of a currency in a chest, as a cubic polynomial of the number of stages since `MinIndexRequired`. Chests
// of earlier stages contain none. Only the `Min` values are used; the `Max` values have no effect.
struct CurrencyRewardSettingsDef {
    int MinIndexRequired = 0;
    double BaseMinAmountToReceive = 0, BaseMaxAmountToReceive = 0;
    float MinLinearProgression = 0, MinCoefficient2 = 0, MinCoefficient3 = 0;
    float MaxLinearProgression = 0, MaxCoefficient2 = 0, MaxCoefficient3 = 0;
    FIELDS(MinIndexRequired, BaseMinAmountToReceive, BaseMaxAmountToReceive, MinLinearProgression, MinCoefficient2,
           MinCoefficient3, MaxLinearProgression, MaxCoefficient2, MaxCoefficient3)
};

// Base amounts shared by several chests. Each chest applies its own multipliers to them.
struct ChestBaseTypeSettings : AssetObject {
    CardTotalRewardSettingsDef CardTotalRewardSettings, WumbleMetaWumbleTotalRewardSettings;
    // Must list every currency.
    OrderedMap<CurrencyTypes, CurrencyRewardSettingsDef> CurrencyTypeToCurrencySettingsDict;

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};

struct IndividualChestCurrencyRewardSettings {
    float FinalGemMultiplier = 1, FinalElixirMultiplier = 1, FinalGoldMultiplier = 1, FinalTrophyMultiplier = 1;
    FIELDS(FinalGemMultiplier, FinalElixirMultiplier, FinalGoldMultiplier, FinalTrophyMultiplier)
};
struct IndividualChestCardRewardSettings {
    int MinPossibleCardsToReceive = 2;
    float FinalCardsCountMultiplier = 1;
    FIELDS(MinPossibleCardsToReceive, FinalCardsCountMultiplier)
};
struct IndividualChestCardRewardSettingsPerRarity {
    int MinimumGuaranteedCards = 0;
    float NumGuaranteedCardsPercentage = 0;  // additional guaranteed copies, as a fraction (0…1) of all copies
    float ChanceOfOne = 0;  // chance (0…1) of one Wumble of this rarity if there would otherwise be none
    FIELDS(MinimumGuaranteedCards, NumGuaranteedCardsPercentage, ChanceOfOne)
};

// Fixed chest contents, used instead of random ones.
struct ChestRewardOverrideSettings : AssetObject {
    struct ChestCurrencyOverride {
        enum CurrencyTypes CurrencyTypes {};
        double CurrencyAmount = 0;
        FIELDS(CurrencyTypes, CurrencyAmount)
    };
    struct ChestCardOverride {
        Asset<CardData> CardToReward;
        int AmountToReward = 0;
        FIELDS(CardToReward, AmountToReward)
    };
    struct ChestMetaWumbleOverride {
        Asset<MetaWumbleData> MetaWumbleToReward;
        int AmountToReward = 0;
        FIELDS(MetaWumbleToReward, AmountToReward)
    };
    ChestTypes ChestToReward{};
    std::vector<ChestCurrencyOverride> AllChestCurrencyOverrides;
    std::vector<ChestCardOverride> AllChestCardOverrides;
    std::vector<ChestMetaWumbleOverride> AllChestMetaWumbleOverrides;

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};

// One type of chest: its contents at each stage, and its visuals.
class ChestSettings : public AssetObject {
public:
    LocID GetLocID() const { return _locId; }
    const std::string& GetChestIconAddress() const { return _chestIconAddress; }
    const std::string& ChestOpenIconAddress() const { return _chestOpenIconAddress; }
    const std::string& ChestOpenFrontIconAddress() const { return _chestOpenFrontIconAddress; }
    const std::string& ChestOpenPFXIconAddress() const { return _chestOpenPFXIconAddress; }
    const AssetReference& LevelChestModelPrefab() const { return _levelChestModelPrefab; }  // the chest on the grid
    const AssetReference& GetLevelChestRewardPrefabAddress() const { return _levelChestRewardPrefabAddress; }
    // The model that is shown when the chest is opened.
    const AssetReference& GetChestVisualPrefabAddress() const { return _chestVisualPrefabAddress; }

    const ChestBaseTypeSettings& GetChestBaseTypeSettings() const { return *_chestBaseTypeSettings; }
    const CurrencyRewardSettingsDef& GetCurrencyRewardSettings(CurrencyTypes currency) const;  // throws if missing
    const IndividualChestCardRewardSettingsPerRarity* GetRewardSettingsForRarity(CardRarityTypes rarity) const;
    const IndividualChestCardRewardSettingsPerRarity* GetRewardSettingsForRarity(MetaWumbleRarityTypes rarity) const;

    OrderedMap<CurrencyTypes, double> GetCurrencyRangesPreview(int stage) const;
    OrderedMap<CurrencyTypes, double> GetAllCurrencyRewards(int stage) const;  // the amounts, rounded to whole numbers
    // These functions return the number of copies per rarity, rarest first. `cards` provides the player's bonus for
    // cards in chests.
    OrderedMap<CardRarityTypes, int> GetNumberOfCardsToReward(int stage, const ICardInfo& cards,
                                                              bool forceMainGame) const;
    OrderedMap<MetaWumbleRarityTypes, int> GetNumberOfMetaWumblesToReward(int stage) const;

    const IndividualChestCurrencyRewardSettings& CurrencyMultipliers() const {
        return _individualChestCurrencyRewardSettings;
    }
    const IndividualChestCardRewardSettings& CardRewardSettings() const { return _individualChestCardRewardSettings; }
    const IndividualChestCardRewardSettings& MetaWumbleRewardSettings() const {
        return _individualChestMetaWumbleRewardSettings;
    }

protected:
    LocID _locId;
    Asset<ChestBaseTypeSettings> _chestBaseTypeSettings;
    IndividualChestCurrencyRewardSettings _individualChestCurrencyRewardSettings;
    IndividualChestCardRewardSettings _individualChestCardRewardSettings, _individualChestMetaWumbleRewardSettings;
    OrderedMap<CardRarityTypes, IndividualChestCardRewardSettingsPerRarity>
        _individualChestCardRewardSettingsPerRarityDict;
    OrderedMap<MetaWumbleRarityTypes, IndividualChestCardRewardSettingsPerRarity>
        _individualChestMetaWumbleRewardSettingsPerRarityDict;
    std::string _chestIconAddress, _chestOpenIconAddress, _chestOpenFrontIconAddress, _chestOpenPFXIconAddress;
    AssetReference _levelChestModelPrefab, _chestVisualPrefabAddress, _levelChestRewardPrefabAddress;
};

// How many copies of a rarity a chest needs to split them between two or three different cards or Wumbles.
struct CardRaritySplitSettings {
    int TwoCardSplitThreshold = 0, ThreeCardSplitThreshold = 0;
    FIELDS(TwoCardSplitThreshold, ThreeCardSplitThreshold)

    int GetPicks(int copies) const;  // returns how many different cards share the copies; at most `copies`
};

// The chests of a campaign.
class AllChestSettings : public AssetObject, public IDynamicConfig {
public:
    std::vector<const ChestSettings*> GetAllChestSettings() const;
    bool Has(ChestTypes chestType) const { return _chestTypeToSettingsDict.Find(chestType); }
    // Logs an error and returns the first chest if there is none of this type.
    const ChestSettings& GetChestSettings(ChestTypes chestType) const;
    // These functions throw if the rarity is missing.
    const CardRaritySplitSettings& GetCardRaritySplitSettings(CardRarityTypes rarity) const;
    const CardRaritySplitSettings& GetMetaWumbleRaritySplitSettings(MetaWumbleRarityTypes rarity) const;

protected:
    OrderedMap<ChestTypes, Asset<ChestSettings>> _chestTypeToSettingsDict;
    OrderedMap<CardRarityTypes, CardRaritySplitSettings> _cardRarityToCardRaritySplitSettingsDict;
    OrderedMap<MetaWumbleRarityTypes, CardRaritySplitSettings> _metaWumbleRarityToCardRaritySplitSettingsDict;
};
