#pragma once
#include <string>

#include "engine/base/game.h"

// How a language writes numbers and times.
struct NumberAndTimeSymbols {
    std::string Decimal = ".", Thousands = ",";
    std::string TimeUnits[6] = {"y", "w", "d", "h", "m", "s"};  // years to seconds
};
inline PerGame<NumberAndTimeSymbols> PlayersSymbols;  // the symbols of the player's language, set by LocManager
// Language-independent symbols, for texts that the player does not see.
inline const NumberAndTimeSymbols FixedSymbols;
