#pragma once
#include "core/config/ValueDefinition.h"
#include "core/text/DurationText.h"

// How the kinds read their tables, which have a value for each level of the holder.

bool RollChance(const ValueLines& chances, int level);  // from 0 to 1
int CountAtLevel(const ValueLines& counts, int level);  // halves go to the even neighbour
std::string DurationAtLevel(const ValueLines& seconds, int level, TimeFormatOptions options);
std::string PercentageAtLevel(const ValueLines& shares, int level);  // "12.5%"

// Whether the bit with the number of an enumeration's value is set.
template <class Enum>
constexpr bool MaskHolds(int mask, Enum value) {
    return mask >> int(value) & 1;
}
