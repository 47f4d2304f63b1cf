#pragma once
#include "abilities/api/BaseAbility.h"
#include "abilities/api/IAbilityService.h"
#include "core/config/ValueDefinition.h"
#include "core/types/CurrencyTypes.h"
#include "core/types/GridVector.h"

// May multiply currency that the player picks up. With luck it triggers several times in a row.
struct HappyGoLuckyAbility : BaseAbility {
    CurrencyTypes Currency = CurrencyTypes::Gold;
    ValuesPerLevel TriggerChancePerLevel;    // the chance of the first trigger, and of each further one
    ValuesPerLevel ReTriggerLimitPerLevel;   // the most triggers in a row, the first one included
    ValuesPerLevel BonusMultiplierPerLevel;  // each trigger pays the amount times this
    int SupportedObstacleRewardsMask = -1;   // a bit for each of the ObstacleRewardTypes whose currency counts

    std::string GetScalableDisplayValue(int level) const override;

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};

// Holds the currency that the player picked up, and the place.
struct HappyGoLuckyTriggerContext : ITriggerContext {
    HappyGoLuckyTriggerContext(Vec3 worldPosition, GridVector idPos, CurrencyTypes currency, double amount)
        : WorldPosition(worldPosition), IdPos(idPos), Currency(currency), Amount(amount) {}

    Vec3 WorldPosition;
    GridVector IdPos;
    CurrencyTypes Currency;
    double Amount;
};
