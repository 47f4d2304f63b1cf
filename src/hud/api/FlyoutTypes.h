#pragma once
#include "engine/data/fields.h"

// Selects the appearance of a fly-out's floating text.
ENUM(FlyoutTypes, Currency, TreatBox, CoopRace, Ability, HappyGoLuckyTotal, HappyGoLuckyMultiplier, BattlePass)
