#pragma once
#include "engine/data/fields.h"

// The stats that cards, checkpoints and treat boxes change.

ENUM(CardStatTypes, DirectIncomeMultiplier, GlobalBaseObstacleProfit, GlobalWorkerSpawnTimeReduction,
     GlobalFactoryIncome, GlobalWumbleLimit, GlobalFactorySpeed, GlobalRewardGemsFromObstacleChance,
     GlobalWumbleCriticalChance, GlobalBonusBoxGold, GlobalWumbleCriticalChanceMultiplier, GlobalWorkerCostReduction,
     GlobalBaseWumbleSpawnerLevel, GlobalCheckPointSpawnTimeReduction, GlobalTreatBoxWorkerDps,
     GlobalTreatBoxAllFactoryIncome, GlobalTreatBoxWorkerCostReduction, GlobalCardsCountInChestsIncrease,
     GlobalFlagRewardsIncrease, GlobalChanceOfLegendaryChestFromBasicObstacles, GlobalExtraChanceToSpawnDareDiri,
     GlobalDareDiriDamageMultiplier, GlobalJubbleDropBonusCoinsToDrop, GlobalJubbleDropMultiplierGateBonus,
     GlobalFactoryCritIncome, GlobalWorkerDamageMultiplier, GlobalStructureDamageMultiplier, VudOdudaBaseLevelIncrease,
     GlobalBonusLuckyWheelGoldProfit)

ENUM(CheckPointStatTypes, CheckPointWorkerDps, CheckPointAllFactoryIncome, CheckPointWorkerCostReduction,
     CheckPointWorkerSpawnTimeReduction, CheckPointWumbleLimit, CheckPointBaseObstacleProfit, CheckPointBonusBoxGold,
     CheckPointFactorySpeed, CheckPointWumbleCriticalChance, CheckPointBaseWumbleSpawnerLevel,
     CheckPointWumbleCriticalChanceMultiplier)

ENUM(TreatBoxStatTypes, TreatBoxWorkerDps, TreatBoxAllFactoryIncome, TreatBoxWorkerCostReduction,
     TreatBoxWorkerSpawnTimeReduction, TreatBoxWumbleLimit, TreatBoxBaseObstacleProfit, TreatBoxBonusBoxGold,
     TreatBoxFactorySpeed, TreatBoxWumbleCriticalChance, TreatBoxBaseWumbleSpawnerLevel,
     TreatBoxWumbleCriticalChanceMultiplier)
