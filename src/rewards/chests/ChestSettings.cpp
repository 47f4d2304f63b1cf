#include "rewards/chests/ChestSettings.h"

#include <algorithm>
#include <cmath>

#include "core/util/EnumValues.h"
#include "core/util/Numbers.h"
#include "engine/base/error.h"
#include "engine/base/log.h"
#include "rewards/cards/CardSettings.h"
#include "rewards/cards/ICardInfo.h"
#include "rewards/chests/PurchasableChestSettings.h"

CONTENT(ChestBaseTypeSettings, CardTotalRewardSettings, WumbleMetaWumbleTotalRewardSettings,
        CurrencyTypeToCurrencySettingsDict)
CONTENT(ChestSettings, _locId, _chestBaseTypeSettings, _individualChestCurrencyRewardSettings,
        _individualChestCardRewardSettings, _individualChestMetaWumbleRewardSettings,
        _individualChestCardRewardSettingsPerRarityDict, _individualChestMetaWumbleRewardSettingsPerRarityDict,
        _levelChestModelPrefab, _chestIconAddress, _chestOpenIconAddress, _chestOpenFrontIconAddress,
        _chestOpenPFXIconAddress, _chestVisualPrefabAddress, _levelChestRewardPrefabAddress)
CONTENT(AllChestSettings, _chestTypeToSettingsDict, _cardRarityToCardRaritySplitSettingsDict,
        _metaWumbleRarityToCardRaritySplitSettingsDict)
CONTENT(ChestRewardOverrideSettings, ChestToReward, AllChestCurrencyOverrides, AllChestCardOverrides,
        AllChestMetaWumbleOverrides)
CONTENT(PurchasableChestSettings, AllPuchasableChests)

void ChestBaseTypeSettings::Loaded(const Json& json, FieldReader& reader) {
    for (const CurrencyTypes currency : enumValues<CurrencyTypes>()) {
        if (!CurrencyTypeToCurrencySettingsDict.Find(currency))
            reader.error(json, format("CurrencyTypeToCurrencySettingsDict lacks {}", enumName(currency)));
    }
}

const CurrencyRewardSettingsDef& ChestSettings::GetCurrencyRewardSettings(CurrencyTypes currency) const {
    if (const auto* curve = _chestBaseTypeSettings->CurrencyTypeToCurrencySettingsDict.Find(currency)) return *curve;
    throw Error(
        "ChestSettings.GetCurrencyRewardSettings: Currency [{}] not found in CurrencyTypeToCurrencySettingsDict",
        enumName(currency));
}

static float multiplierOf(const IndividualChestCurrencyRewardSettings& chest, CurrencyTypes currency) {
    switch (currency) {
        case CurrencyTypes::Gold: return chest.FinalGoldMultiplier;
        case CurrencyTypes::Gem: return chest.FinalGemMultiplier;
        case CurrencyTypes::Elixir: return chest.FinalElixirMultiplier;
        case CurrencyTypes::Trophy: return chest.FinalTrophyMultiplier;
        default: return 1;
    }
}

OrderedMap<CurrencyTypes, double> ChestSettings::GetCurrencyRangesPreview(int stage) const {
    OrderedMap<CurrencyTypes, double> amounts;
    for (const CurrencyTypes currency : enumValues<CurrencyTypes>()) {
        const CurrencyRewardSettingsDef& curve = GetCurrencyRewardSettings(currency);
        if (stage < curve.MinIndexRequired) continue;
        const double d = double(stage) - curve.MinIndexRequired;
        amounts[currency] = (d * curve.MinLinearProgression + curve.BaseMinAmountToReceive +
                             d * d * curve.MinCoefficient2 + d * d * d * curve.MinCoefficient3) *
                            multiplierOf(_individualChestCurrencyRewardSettings, currency);
    }
    return amounts;
}

OrderedMap<CurrencyTypes, double> ChestSettings::GetAllCurrencyRewards(int stage) const {
    OrderedMap<CurrencyTypes, double> amounts = GetCurrencyRangesPreview(stage);
    for (auto& [currency, amount] : amounts) amount = RoundHalfEven(amount);
    return amounts;
}

static int totalCopies(const CardTotalRewardSettingsDef& curve, const IndividualChestCardRewardSettings& chest,
                       int stage, float bonus) {
    const double x = stage;
    const double base = x * curve.LinearProgression + curve.BaseTotalCardsToReceive + x * x * curve.Coefficient2 +
                        x * x * x * curve.Coefficient3;
    return std::max(chest.MinPossibleCardsToReceive,
                    Truncate<int>(std::floor(float(base * chest.FinalCardsCountMultiplier * bonus))));
}

static int guaranteedCopies(const IndividualChestCardRewardSettingsPerRarity* promise, int total) {
    if (!promise) return 0;
    return std::max(0, promise->MinimumGuaranteedCards) +
           std::max(0, Truncate<int>(promise->NumGuaranteedCardsPercentage * float(total)));
}

template <class Rarity>
static int sumOfCounts(const OrderedMap<Rarity, int>& counts) {
    int sum = 0;
    for (const auto& [rarity, count] : counts) sum += count;
    return sum;
}

const IndividualChestCardRewardSettingsPerRarity* ChestSettings::GetRewardSettingsForRarity(
    CardRarityTypes rarity) const {
    return _individualChestCardRewardSettingsPerRarityDict.Find(rarity);
}

const IndividualChestCardRewardSettingsPerRarity* ChestSettings::GetRewardSettingsForRarity(
    MetaWumbleRarityTypes rarity) const {
    return _individualChestMetaWumbleRewardSettingsPerRarityDict.Find(rarity);
}

OrderedMap<CardRarityTypes, int> ChestSettings::GetNumberOfCardsToReward(int stage, const ICardInfo& cards,
                                                                         bool forceMainGame) const {
    const auto bonus = cards.TryGetStatCardValue(CardStatTypes::GlobalCardsCountInChestsIncrease, forceMainGame);
    const int total = totalCopies(_chestBaseTypeSettings->CardTotalRewardSettings, _individualChestCardRewardSettings,
                                  stage, float(bonus.value_or(1)));
    using enum CardRarityTypes;
    OrderedMap<CardRarityTypes, int> counts;
    for (const CardRarityTypes rarity : {Special, Legendary, Epic, Rare, Uncommon})
        counts[rarity] = guaranteedCopies(GetRewardSettingsForRarity(rarity), total);
    const int rest = total - sumOfCounts(counts);
    counts[Common] = std::max(0, rest);
    return counts;
}

OrderedMap<MetaWumbleRarityTypes, int> ChestSettings::GetNumberOfMetaWumblesToReward(int stage) const {
    const int total = totalCopies(_chestBaseTypeSettings->WumbleMetaWumbleTotalRewardSettings,
                                  _individualChestMetaWumbleRewardSettings, stage, 1);
    using enum MetaWumbleRarityTypes;
    OrderedMap<MetaWumbleRarityTypes, int> counts;
    for (const MetaWumbleRarityTypes rarity : {Legendary, Epic, Rare})
        counts[rarity] = guaranteedCopies(GetRewardSettingsForRarity(rarity), total);
    if (const int rest = total - sumOfCounts(counts); rest > 0) counts[Rare] = rest;  // replaces the guaranteed count
    return counts;
}

int CardRaritySplitSettings::GetPicks(int copies) const {
    return std::min(copies, copies >= ThreeCardSplitThreshold ? 3 : copies >= TwoCardSplitThreshold ? 2 : 1);
}

void ChestRewardOverrideSettings::Loaded(const Json& json, FieldReader& reader) {
    for (const ChestCurrencyOverride& line : AllChestCurrencyOverrides) {
        if (std::ranges::count(AllChestCurrencyOverrides, line.CurrencyTypes, &ChestCurrencyOverride::CurrencyTypes) >
            1)
            return reader.error(json["AllChestCurrencyOverrides"],
                                format("{} is listed twice", enumName(line.CurrencyTypes)));
    }
}

std::vector<const ChestSettings*> AllChestSettings::GetAllChestSettings() const {
    std::vector<const ChestSettings*> all;
    for (const auto& [type, chest] : _chestTypeToSettingsDict) {
        if (chest) all.push_back(chest.get());
    }
    return all;
}

const ChestSettings& AllChestSettings::GetChestSettings(ChestTypes chestType) const {
    if (const auto* chest = _chestTypeToSettingsDict.Find(chestType); chest && *chest) return **chest;
    logError("No Chest Settings have been assigned to ChestFactory for ChestTypes: {}.", enumName(chestType));
    if (_chestTypeToSettingsDict.empty()) throw Error("The campaign has no chests");
    return *_chestTypeToSettingsDict.begin()->second;
}

template <class Rarity>
static const CardRaritySplitSettings& splitOf(const OrderedMap<Rarity, CardRaritySplitSettings>& splits,
                                              Rarity rarity) {
    if (const CardRaritySplitSettings* split = splits.Find(rarity)) return *split;
    throw Error("No CardRaritySplit Settings have been assigned to ChestFactory for {}: {}.", typeName<Rarity>(),
                enumName(rarity));
}

const CardRaritySplitSettings& AllChestSettings::GetCardRaritySplitSettings(CardRarityTypes rarity) const {
    return splitOf(_cardRarityToCardRaritySplitSettingsDict, rarity);
}

const CardRaritySplitSettings& AllChestSettings::GetMetaWumbleRaritySplitSettings(MetaWumbleRarityTypes rarity) const {
    return splitOf(_metaWumbleRarityToCardRaritySplitSettingsDict, rarity);
}
