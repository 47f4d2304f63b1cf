#include "abilities/framework/AbilityValues.h"

#include "core/text/NumberText.h"
#include "core/util/Numbers.h"
#include "core/util/Random.h"

bool RollChance(const ValueLines& chances, int level) { return chances.GetValues(level) > GameRandom->NextFloat(); }

int CountAtLevel(const ValueLines& counts, int level) {
    return Truncate<int>(RoundHalfEven(float(counts.GetValues(level))));
}

std::string DurationAtLevel(const ValueLines& seconds, int level, TimeFormatOptions options) {
    constexpr int mostUnits = 4;
    return GetFormattedTimeFromSeconds(float(seconds.GetValues(level)), options, mostUnits, /*roundUp*/ false,
                                       /*daysMax*/ true);
}

std::string PercentageAtLevel(const ValueLines& shares, int level) {
    return ForPlayers(ToPatternString(shares.GetValues(level), "0.#%"));
}
