#pragma once
#include "abilities/api/BaseAbility.h"
#include "abilities/api/IAbilityService.h"
#include "core/config/ValueDefinition.h"
#include "core/types/CurrencyTypes.h"
#include "core/types/GridVector.h"

// Has a chance to multiply the currency that the player picks up, and can trigger several times in a row.
struct HappyGoLuckyAbility : BaseAbility {
    CurrencyTypes Currency = CurrencyTypes::Gold;
    ValuesPerLevel TriggerChancePerLevel;    // chance of the first trigger, and of each further one (0…1)
    ValuesPerLevel ReTriggerLimitPerLevel;   // maximum number of triggers in a row, including the first
    ValuesPerLevel BonusMultiplierPerLevel;  // each trigger pays the picked-up amount times this
    int SupportedObstacleRewardsMask = -1;   // bit mask of the ObstacleRewardTypes whose currency can be multiplied

    std::string GetScalableDisplayValue(int level) const override;

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};

// The currency that the player picked up, and where.
struct HappyGoLuckyTriggerContext : ITriggerContext {
    HappyGoLuckyTriggerContext(Vec3 worldPosition, GridVector idPos, CurrencyTypes currency, double amount)
        : WorldPosition(worldPosition), IdPos(idPos), Currency(currency), Amount(amount) {}

    Vec3 WorldPosition;
    GridVector IdPos;
    CurrencyTypes Currency;
    double Amount;
};
