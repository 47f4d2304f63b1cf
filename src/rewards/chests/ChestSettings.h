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

// How many cards or Wumbles a chest holds: a cubic curve over the stage.
struct CardTotalRewardSettingsDef {
    float BaseTotalCardsToReceive = -0.5f, LinearProgression = 1, Coefficient2 = -0.013f, Coefficient3 = 0.00006f;
    FIELDS(BaseTotalCardsToReceive, LinearProgression, Coefficient2, Coefficient3)
};

// How much of a currency a chest holds: a cubic curve over the stages from `MinIndexRequired` on. The amounts follow
// the `Min` values alone; the `Max` values have no effect.
struct CurrencyRewardSettingsDef {
    int MinIndexRequired = 0;
    double BaseMinAmountToReceive = 0, BaseMaxAmountToReceive = 0;
    float MinLinearProgression = 0, MinCoefficient2 = 0, MinCoefficient3 = 0;
    float MaxLinearProgression = 0, MaxCoefficient2 = 0, MaxCoefficient3 = 0;
    FIELDS(MinIndexRequired, BaseMinAmountToReceive, BaseMaxAmountToReceive, MinLinearProgression, MinCoefficient2,
           MinCoefficient3, MaxLinearProgression, MaxCoefficient2, MaxCoefficient3)
};

// The curves that several chests share, each with multipliers of its own.
struct ChestBaseTypeSettings : AssetObject {
    CardTotalRewardSettingsDef CardTotalRewardSettings, WumbleMetaWumbleTotalRewardSettings;
    OrderedMap<CurrencyTypes, CurrencyRewardSettingsDef> CurrencyTypeToCurrencySettingsDict;  // has every currency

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
    float NumGuaranteedCardsPercentage = 0;  // this share of all copies is guaranteed in addition, from 0 to 1
    float ChanceOfOne = 0;                   // the chance of one Wumble where none is guaranteed, from 0 to 1
    FIELDS(MinimumGuaranteedCards, NumGuaranteedCardsPercentage, ChanceOfOne)
};

// Fixed contents that take the place of a roll.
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

// One kind of chest: what it holds at each stage, and how it looks.
class ChestSettings : public AssetObject {
public:
    LocID GetLocID() const { return _locId; }
    const std::string& GetChestIconAddress() const { return _chestIconAddress; }
    const std::string& ChestOpenIconAddress() const { return _chestOpenIconAddress; }
    const std::string& ChestOpenFrontIconAddress() const { return _chestOpenFrontIconAddress; }
    const std::string& ChestOpenPFXIconAddress() const { return _chestOpenPFXIconAddress; }
    const AssetReference& LevelChestModelPrefab() const { return _levelChestModelPrefab; }  // the chest on the grid
    const AssetReference& GetLevelChestRewardPrefabAddress() const { return _levelChestRewardPrefabAddress; }
    const AssetReference& GetChestVisualPrefabAddress() const { return _chestVisualPrefabAddress; }  // opened on screen

    const ChestBaseTypeSettings& GetChestBaseTypeSettings() const { return *_chestBaseTypeSettings; }
    const CurrencyRewardSettingsDef& GetCurrencyRewardSettings(CurrencyTypes currency) const;  // throws if missing
    const IndividualChestCardRewardSettingsPerRarity* GetRewardSettingsForRarity(CardRarityTypes rarity) const;
    const IndividualChestCardRewardSettingsPerRarity* GetRewardSettingsForRarity(MetaWumbleRarityTypes rarity) const;

    OrderedMap<CurrencyTypes, double> GetCurrencyRangesPreview(int stage) const;
    OrderedMap<CurrencyTypes, double> GetAllCurrencyRewards(int stage) const;  // GetCurrencyRangesPreview, rounded
    // These functions return how many copies there are of each rarity, the rarest first. One of the player's cards
    // raises the number of cards.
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

// How many copies of one rarity it takes until they are split among two different cards, or among three.
struct CardRaritySplitSettings {
    int TwoCardSplitThreshold = 0, ThreeCardSplitThreshold = 0;
    FIELDS(TwoCardSplitThreshold, ThreeCardSplitThreshold)

    int GetPicks(int copies) const;  // returns how many different cards get the copies; never more than `copies`
};

// The chests of a campaign.
class AllChestSettings : public AssetObject, public IDynamicConfig {
public:
    std::vector<const ChestSettings*> GetAllChestSettings() const;
    bool Has(ChestTypes chestType) const { return _chestTypeToSettingsDict.Find(chestType); }
    const ChestSettings& GetChestSettings(ChestTypes chestType) const;  // if missing, logs that and returns the first
    // These throw for a rarity that is missing.
    const CardRaritySplitSettings& GetCardRaritySplitSettings(CardRarityTypes rarity) const;
    const CardRaritySplitSettings& GetMetaWumbleRaritySplitSettings(MetaWumbleRarityTypes rarity) const;

protected:
    OrderedMap<ChestTypes, Asset<ChestSettings>> _chestTypeToSettingsDict;
    OrderedMap<CardRarityTypes, CardRaritySplitSettings> _cardRarityToCardRaritySplitSettingsDict;
    OrderedMap<MetaWumbleRarityTypes, CardRaritySplitSettings> _metaWumbleRarityToCardRaritySplitSettingsDict;
};
