#include "abilities/framework/AbilityValues.h"

#include "core/text/NumberText.h"
#include "core/util/Numbers.h"
#include "core/util/Random.h"

bool RollChance(const ValuesPerLevel& chances, int level) { return chances.GetValues(level) > GameRandom->NextFloat(); }

int CountAtLevel(const ValuesPerLevel& counts, int level) {
    return Truncate<int>(RoundHalfEven(float(counts.GetValues(level))));
}

std::string DurationAtLevel(const ValuesPerLevel& seconds, int level, TimeFormatOptions options) {
    constexpr int mostUnits = 4;
    return GetFormattedTimeFromSeconds(float(seconds.GetValues(level)), options, mostUnits, /*roundUp*/ false,
                                       /*daysMax*/ true);
}

std::string PercentageAtLevel(const ValuesPerLevel& shares, int level) {
    return ForPlayers(ToPatternString(shares.GetValues(level), "0.#%"));
}
