#include "level/gates/CheckPointStatService.h"

#include "core/config/ConfigService.h"
#include "level/api/GateMessages.h"
#include "level/gates/CheckPointStatSettings.h"
#include "rewards/api/StatMessages.h"
#include "rewards/cards/ICardInfo.h"

CheckPointStatService::CheckPointStatService() : _settings(_configService->GetDynamicConfig<CheckPointStatSettings>()) {
    on([this](const GateOpenedEvent&) { GrantBonuses(); });
}

void CheckPointStatService::GrantBonuses() {
    if (!_settings) return;
    for (const CheckPointStatData& stat : _settings->AllCheckPointStats)
        _granted.push_back({stat.StatType, stat.Value});
    publish(StatsUpdatedEvent());
}

double CheckPointStatService::ModifyValue(CheckPointStatTypes stat, double initialValue) const {
    double value = initialValue;
    for (const Bonus& bonus : _granted) {
        if (bonus.stat == stat) value = Apply(stat, value, bonus.value);
    }
    return value;
}

double CheckPointStatService::Apply(CheckPointStatTypes stat, double value, float bonus) const {
    using enum CheckPointStatTypes;
    switch (stat) {
        case CheckPointWorkerDps:
        case CheckPointAllFactoryIncome:
        case CheckPointBaseObstacleProfit:
        case CheckPointBonusBoxGold: return value * bonus;
        case CheckPointWorkerCostReduction: return value / bonus;
        case CheckPointWorkerSpawnTimeReduction: return value - LauncherSecondsOfCard() - bonus;
        case CheckPointWumbleLimit:
        case CheckPointWumbleCriticalChance:
        case CheckPointBaseWumbleSpawnerLevel:
        case CheckPointWumbleCriticalChanceMultiplier: return value + bonus;
        case CheckPointFactorySpeed: return value + (1 - bonus);  // adds the fraction of a cycle that the bonus saves
    }
    return value;
}

float CheckPointStatService::LauncherSecondsOfCard() const {
    return float(_cardInfo->TryGetStatCardValue(CardStatTypes::GlobalCheckPointSpawnTimeReduction).value_or(0));
}

double CheckPointStatService::GetAdjustedVisualCheckPointValue(CheckPointStatTypes stat, double initialValue) const {
    const bool isLauncherTime = stat == CheckPointStatTypes::CheckPointWorkerSpawnTimeReduction;
    return isLauncherTime ? initialValue + LauncherSecondsOfCard() : initialValue;
}

double CheckPointStatService::GetAllCheckPointValues(CheckPointStatTypes stat) const {
    if (stat == CheckPointStatTypes::CheckPointWumbleCriticalChanceMultiplier) return 0;
    double sum = 0;
    for (const Bonus& bonus : _granted) {
        if (bonus.stat == stat) sum += GetAdjustedVisualCheckPointValue(stat, bonus.value);
    }
    return sum;
}
