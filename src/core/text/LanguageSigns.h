#pragma once
#include <string>

#include "engine/base/game.h"

// How the player's language writes numbers and times. Localisation fills it in.
struct LanguageSigns {
    std::string Decimal = ".", Thousands = ",";
    std::string Units[6] = {"y", "w", "d", "h", "m", "s"};  // years to seconds
};
inline PerGame<LanguageSigns> PlayersSigns;
// What is stored, reported, read by other services or shown to testers is the same in every language.
inline const LanguageSigns FixedSigns;
