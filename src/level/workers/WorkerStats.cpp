#include <limits>

#include "core/util/Numbers.h"
#include "level/gates/CheckPointStatService.h"
#include "level/workers/WorkerFactoryBase.h"
#include "level/workers/WorkerSettings.h"
#include "rewards/cards/ICardInfo.h"
#include "rewards/cards/TreatBoxService.h"

// The part of WorkerFactoryBase that calculates the price, level and damage of workers. Modifiers apply in this order:
// treat boxes, checkpoints, cards.

double WorkerFactoryBase::Modify(double value, TreatBoxStatTypes treatBox, CheckPointStatTypes checkPoint) const {
    return _checkPointStatService->ModifyValue(checkPoint, _treatBoxService->ModifyValue(treatBox, value));
}

double WorkerFactoryBase::GetNextWorkerCost() const {
    if (!_settings || !_workforceData) return std::numeric_limits<double>::max();
    double cost =
        Modify(_settings->GetCostForWorkerNum(_workforceData->TotalWorkersSpawned),
               TreatBoxStatTypes::TreatBoxWorkerCostReduction, CheckPointStatTypes::CheckPointWorkerCostReduction);
    if (const auto card = _cardInfo->TryGetStatCardValue(CardStatTypes::GlobalWorkerCostReduction)) cost /= *card;
    return std::max(cost, 1.0);
}

int WorkerFactoryBase::GetSpawnLevel() const {
    if (!_workforceData) return 0;
    int level = Truncate<int>(_treatBoxService->ModifyValue(TreatBoxStatTypes::TreatBoxBaseWumbleSpawnerLevel,
                                                            _workforceData->SpawnerLevelIndex));
    level = Truncate<int>(
        _checkPointStatService->ModifyValue(CheckPointStatTypes::CheckPointBaseWumbleSpawnerLevel, level));
    return level +
           Truncate<int>(_cardInfo->TryGetStatCardValue(CardStatTypes::GlobalBaseWumbleSpawnerLevel).value_or(0));
}

float WorkerFactoryBase::SpawnerProgress(int bought) const {
    if (!_settings || !_workforceData) return 0;
    const int steps = _settings->GetSpawnsPerSpawnerLevel();
    return float(_workforceData->TotalWorkersSpawned % steps + bought) / float(steps);
}

double WorkerFactoryBase::GetWorkerDirectDPSAtLevel(int levelIndex) const {
    if (!_settings) return 0;
    return ForceWorkerMaxDamage ? _settings->GetWorkerDpsPerLevelAtMax() : _settings->GetWorkerDpsForLevel(levelIndex);
}

double WorkerFactoryBase::GetWorkerCritChanceMultiplier() const {
    const auto chance = float(Modify(0, TreatBoxStatTypes::TreatBoxWumbleCriticalChance,
                                     CheckPointStatTypes::CheckPointWumbleCriticalChance));
    return chance + _cardInfo->TryGetStatCardValue(CardStatTypes::GlobalWumbleCriticalChance).value_or(0);
}

double WorkerFactoryBase::GetWorkerCritDamageMultiplier() const {
    const auto multiplier = float(Modify(0, TreatBoxStatTypes::TreatBoxWumbleCriticalChanceMultiplier,
                                         CheckPointStatTypes::CheckPointWumbleCriticalChanceMultiplier));
    return multiplier + _cardInfo->TryGetStatCardValue(CardStatTypes::GlobalWumbleCriticalChanceMultiplier).value_or(2);
}

double WorkerFactoryBase::GetTotalDirectDPSWithAllBonusesAdded(double baseDps) const {
    const double dps =
        CalculateDPSWithCriticalDamage(baseDps, GetWorkerCritChanceMultiplier(), GetWorkerCritDamageMultiplier());
    return Modify(dps, TreatBoxStatTypes::TreatBoxWorkerDps, CheckPointStatTypes::CheckPointWorkerDps) *
           _cardInfo->TryGetStatCardValue(CardStatTypes::GlobalWorkerDamageMultiplier).value_or(1);
}
