#pragma once
#include <string>

#include "engine/base/game.h"

// The signs with which the player's language writes numbers and times. Localisation fills them in.
struct LanguageSigns {
    std::string Decimal = ".", Thousands = ",";
    std::string Units[6] = {"y", "w", "d", "h", "m", "s"};  // years to seconds
};
inline PerGame<LanguageSigns> PlayersSigns;
// The signs for texts that are stored, reported, read by other services or shown to testers: they are the same in every
// language.
inline const LanguageSigns FixedSigns;
