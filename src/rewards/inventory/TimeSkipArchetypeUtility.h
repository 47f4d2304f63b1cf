#pragma once
#include "core/save/data/VariantSet.h"
#include "rewards/inventory/ItemVariants.h"

struct RewardConsumable;

// Turns time skips into minutes, and minutes into time skips.
namespace TimeSkipArchetypeUtility {

float GetSkipDurationMinutes(const BaseItemVariant& variant);  // throws if the item is no time skip
float MinutesSkippedBy(const RewardConsumable& items);  // adds up the minutes of all items; 0 if they are no time skips

struct ConversionTarget {
    const BaseItemVariant* closestMatch = nullptr;
    int count = 0;
    float remainingMinutes = 0;
};
// Finds the time skip that divides `totalMinutes` with the smallest remainder; of several the first.
std::optional<ConversionTarget> FindConversionTarget(float totalMinutes,
                                                     const std::vector<const BaseItemVariant*>& available);
// Turns minutes into time skips. A remainder becomes one more item, of the first kind in the list. Returns an empty set
// if the list has no time skip.
VariantSet GetConversionOutputs(float totalMinutes, const std::vector<const BaseItemVariant*>& available);

}  // namespace TimeSkipArchetypeUtility
