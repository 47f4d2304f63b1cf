#pragma once
#include "engine/data/fields.h"

// What flies out, and so how it looks.
ENUM(FlyoutTypes, Currency, TreatBox, CoopRace, Ability, HappyGoLuckyTotal, HappyGoLuckyMultiplier, BattlePass)
