#pragma once
#include "engine/data/fields.h"

// The kinds of fly-outs. The kind decides how the rising amount looks.
ENUM(FlyoutTypes, Currency, TreatBox, CoopRace, Ability, HappyGoLuckyTotal, HappyGoLuckyMultiplier, BattlePass)
