#pragma once
#include <string>

#include "engine/base/game.h"

// How a language writes numbers and times.
struct NumberAndTimeSymbols {
    std::string Decimal = ".", Thousands = ",";
    std::string TimeUnits[6] = {"y", "w", "d", "h", "m", "s"};  // years to seconds
};
inline PerGame<NumberAndTimeSymbols> PlayersSymbols;  // Localisation fills them in.
// The symbols for texts that are stored, reported, read by other services or shown to testers: they are the same in
// every language.
inline const NumberAndTimeSymbols FixedSymbols;
