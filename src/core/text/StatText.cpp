#include "core/text/StatText.h"

#include "core/text/DurationText.h"
#include "core/text/NumberText.h"

static std::string percent(double share) { return "+" + ToFixedString(share * 100, 0) + "%"; }
static std::string percentBelowOne(double factor) { return percent(1 - factor); }
static std::string percentAboveOne(float factor) { return "+" + ToFixedString((factor - 1) * 100, 0, 7) + "%"; }
// Rounds to 7 significant digits, because some values were calculated in single precision.
static std::string exact(double value) { return ForPlayers(ToPatternString(value, "0.##", 7)); }
static std::string exactPercent(double share) { return exact(share * 100) + "%"; }
static std::string more(double amount) { return "+" + exact(amount); }
static std::string times(double factor) { return "x" + ToAbbreviatedString(factor); }
static std::string exactTimes(double factor) { return factor < 100 ? "x" + exact(factor) : times(factor); }
static std::string lessTime(double seconds) {
    return "-" + GetFormattedTimeFromSeconds(float(seconds), TimeFormatOptions::None, 2, false, true);
}

std::string GetStatValueText(CardStatTypes stat, double value) {
    using enum CardStatTypes;
    switch (stat) {
        case GlobalFactoryIncome:
        case GlobalWumbleCriticalChanceMultiplier: return times(value);
        case GlobalWorkerSpawnTimeReduction:
        case GlobalCheckPointSpawnTimeReduction: return lessTime(value);
        case GlobalWumbleLimit:
        case GlobalBaseWumbleSpawnerLevel:
        case VudOdudaBaseLevelIncrease: return more(value);
        case GlobalFactorySpeed: return percentBelowOne(value);
        case GlobalRewardGemsFromObstacleChance:
        case GlobalWumbleCriticalChance:
        case GlobalJubbleDropMultiplierGateBonus: return percent(value);
        case GlobalWorkerCostReduction:
        case DirectIncomeMultiplier:
        case GlobalTreatBoxAllFactoryIncome:
        case GlobalTreatBoxWorkerCostReduction:
        case GlobalFactoryCritIncome: return exactTimes(value);
        case GlobalChanceOfLegendaryChestFromBasicObstacles: return exactPercent(value);
        case GlobalBaseObstacleProfit:
        case GlobalBonusBoxGold:
        case GlobalTreatBoxWorkerDps:
        case GlobalCardsCountInChestsIncrease:
        case GlobalFlagRewardsIncrease:
        case GlobalExtraChanceToSpawnDareDiri:
        case GlobalDareDiriDamageMultiplier:
        case GlobalJubbleDropBonusCoinsToDrop:
        case GlobalWorkerDamageMultiplier:
        case GlobalStructureDamageMultiplier:
        case GlobalBonusLuckyWheelGoldProfit: return percentAboveOne(value);
    }
    return "Not Setup";
}

std::string GetCheckPointStatValueText(CheckPointStatTypes stat, double value) {
    using enum CheckPointStatTypes;
    switch (stat) {
        case CheckPointWorkerDps:
        case CheckPointWumbleCriticalChance: return percentAboveOne(value);
        case CheckPointAllFactoryIncome:
        case CheckPointWorkerCostReduction: return exactTimes(value);
        case CheckPointWorkerSpawnTimeReduction: return lessTime(value);
        case CheckPointWumbleLimit:
        case CheckPointBaseWumbleSpawnerLevel: return more(value);
        case CheckPointBaseObstacleProfit:
        case CheckPointBonusBoxGold: return percent(value);
        case CheckPointFactorySpeed: return percentBelowOne(value);
        case CheckPointWumbleCriticalChanceMultiplier: return times(value);
    }
    return "Not Setup";
}

std::string GetTreatBoxStatValueText(TreatBoxStatTypes stat, double value) {
    using enum TreatBoxStatTypes;
    switch (stat) {
        case TreatBoxWorkerDps:
        case TreatBoxWumbleCriticalChance: return percentAboveOne(value);
        case TreatBoxAllFactoryIncome:
        case TreatBoxWorkerCostReduction: return exactTimes(value);
        case TreatBoxWumbleCriticalChanceMultiplier: return times(value);
        case TreatBoxWorkerSpawnTimeReduction: return lessTime(value);
        case TreatBoxWumbleLimit:
        case TreatBoxBaseWumbleSpawnerLevel: return more(value);
        case TreatBoxBaseObstacleProfit:
        case TreatBoxBonusBoxGold:
        case TreatBoxFactorySpeed: return percent(value);
    }
    return "Not Setup";
}
