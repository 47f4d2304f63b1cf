#pragma once
#include "core/config/ValueDefinition.h"
#include "core/text/DurationText.h"

// Helper functions for ability values that depend on the Wumble's level.

bool RollChance(const ValuesPerLevel& chances, int level);  // chances are from 0 to 1
int CountAtLevel(const ValuesPerLevel& counts, int level);  // rounds half to even
std::string DurationAtLevel(const ValuesPerLevel& seconds, int level, TimeFormatOptions options);
std::string PercentageAtLevel(const ValuesPerLevel& shares, int level);  // for example "12.5%"

// Returns whether bit number `value` is set in the mask.
template <class Enum>
constexpr bool MaskHolds(int mask, Enum value) {
    return mask >> int(value) & 1;
}
