#pragma once
#include "engine/data/fields.h"

// Gold is stored per level; elixir, flags, trophies and syrup per campaign; gems and battle-pass points per account.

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
