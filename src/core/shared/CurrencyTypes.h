#pragma once
#include "engine/fields.h"

// Gold lies in the wallet of the current level; elixir, flags, trophies and syrup belong to the active campaign, gems
// and battle-pass points to the account.

ENUM(CurrencyTypes, Gold, Gem, Elixir, Flag, Trophy, Syrup, BattlePassPoints)
