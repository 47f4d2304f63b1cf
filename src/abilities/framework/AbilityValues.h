#pragma once
#include "core/config/ValueDefinition.h"
#include "core/text/DurationText.h"

// These functions read the tables of abilities, which have a value for each level of the holder.

bool RollChance(const ValuesPerLevel& chances, int level);  // the chances are from 0 to 1
int CountAtLevel(const ValuesPerLevel& counts, int level);  // a half is rounded to the even neighbour
std::string DurationAtLevel(const ValuesPerLevel& seconds, int level, TimeFormatOptions options);
std::string PercentageAtLevel(const ValuesPerLevel& shares, int level);  // for example "12.5%"

// Tells whether the bit is set whose number is the enumeration's value.
template <class Enum>
constexpr bool MaskHolds(int mask, Enum value) {
    return mask >> int(value) & 1;
}
