#pragma once
#include "core/save/data/VariantSet.h"
#include "rewards/inventory/ItemVariants.h"

struct RewardConsumable;

// Time skips as minutes, and minutes as time skips.
namespace TimeSkipArchetypeUtility {

float GetSkipDurationMinutes(const BaseItemVariant& variant);  // throws for another item
float MinutesSkippedBy(const RewardConsumable& items);         // by all of them; none by other items

struct ConversionTarget {
    const BaseItemVariant* closestMatch = nullptr;
    int count = 0;
    float remainingMinutes = 0;
};
// The time skip that leaves the least over; of equal ones the first.
std::optional<ConversionTarget> FindConversionTarget(float totalMinutes,
                                                     const std::vector<const BaseItemVariant*>& available);
// What is left over becomes one more item, of the first kind in the list. Empty when there is no time skip.
VariantSet GetConversionOutputs(float totalMinutes, const std::vector<const BaseItemVariant*>& available);

}  // namespace TimeSkipArchetypeUtility
