#pragma once
#include "abilities/api/BaseAbility.h"
#include "abilities/api/IAbilityService.h"
#include "core/config/ValueDefinition.h"
#include "core/types/CurrencyTypes.h"
#include "core/types/GridVector.h"

// May multiply currency that the player picks up, and with luck again and again.
struct HappyGoLuckyAbility : BaseAbility {
    CurrencyTypes Currency = CurrencyTypes::Gold;
    ValueLines TriggerChancePerLevel;       // of the first time, and of each further one
    ValueLines ReTriggerLimitPerLevel;      // the first time included
    ValueLines BonusMultiplierPerLevel;     // counts once for each time
    int SupportedObstacleRewardsMask = -1;  // of the obstacle that stood where the currency lies

    std::string GetScalableDisplayValue(int level) const override;

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};

// What was picked up, and where.
struct HappyGoLuckyTriggerContext : ITriggerContext {
    HappyGoLuckyTriggerContext(Vec3 worldPosition, GridVector idPos, CurrencyTypes currency, double amount)
        : WorldPosition(worldPosition), IdPos(idPos), Currency(currency), Amount(amount) {}

    Vec3 WorldPosition;
    GridVector IdPos;
    CurrencyTypes Currency;
    double Amount;
};
