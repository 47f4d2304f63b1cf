#pragma once
#include "abilities/api/IAbilityService.h"
#include "abilities/api/UnbuiltAbility.h"
#include "core/types/CurrencyTypes.h"
#include "core/types/GridVector.h"

// Multiplies currency that the player picks up.
struct HappyGoLuckyAbility : UnbuiltAbility {};

// What was picked up, and where.
struct HappyGoLuckyTriggerContext : ITriggerContext {
    HappyGoLuckyTriggerContext(Vec3 worldPosition, GridVector idPos, CurrencyTypes currency, double amount)
        : WorldPosition(worldPosition), IdPos(idPos), Currency(currency), Amount(amount) {}

    Vec3 WorldPosition;
    GridVector IdPos;
    CurrencyTypes Currency;
    double Amount;
};
