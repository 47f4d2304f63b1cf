#pragma once
#include "engine/data/fields.h"

// Gold belongs to the current level; elixir, flags, trophies and syrup belong to the active campaign, gems and
// battle-pass points to the account.

ENUM(CurrencyTypes, Gold, Gem, Elixir, Flag, Trophy, Syrup, BattlePassPoints)

// An amount of each currency.
class CurrencyAmounts {
public:
    CurrencyAmounts() = default;
    CurrencyAmounts(CurrencyTypes type, double amount) { (*this)[type] = amount; }
    double& operator[](CurrencyTypes type) { return _amounts[int(type)]; }
    double operator[](CurrencyTypes type) const { return _amounts[int(type)]; }

private:
    double _amounts[int(CurrencyTypes::BattlePassPoints) + 1] = {};
};
