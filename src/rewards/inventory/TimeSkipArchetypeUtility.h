#pragma once
#include "core/save/data/VariantSet.h"
#include "rewards/inventory/ItemVariants.h"

struct RewardConsumable;

// Converts between time skip items and minutes.
namespace TimeSkipArchetypeUtility {

float GetSkipDurationMinutes(const BaseItemVariant& variant);  // throws if the item is not a time skip
float MinutesSkippedBy(const RewardConsumable& items);         // total of all items; 0 if they are not time skips

struct ConversionTarget {
    const BaseItemVariant* closestMatch = nullptr;
    int count = 0;
    float remainingMinutes = 0;
};
// Finds the time skip that divides `totalMinutes` with the smallest remainder. Ties go to the first one.
std::optional<ConversionTarget> FindConversionTarget(float totalMinutes,
                                                     const std::vector<const BaseItemVariant*>& available);
// Converts minutes to time skips. If there is a remainder, adds one more of the first time skip in the list. Returns an
// empty set if the list has no time skips.
VariantSet GetConversionOutputs(float totalMinutes, const std::vector<const BaseItemVariant*>& available);

}  // namespace TimeSkipArchetypeUtility
