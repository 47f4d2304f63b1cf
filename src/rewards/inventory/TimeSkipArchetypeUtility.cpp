#include "rewards/inventory/TimeSkipArchetypeUtility.h"

#include <cmath>

#include "core/application/ServiceUtilities.h"
#include "core/config/GlobalElementRegister.h"
#include "core/util/Numbers.h"
#include "engine/base/error.h"
#include "rewards/api/RewardData.h"

namespace TimeSkipArchetypeUtility {

float GetSkipDurationMinutes(const BaseItemVariant& variant) {
    if (variant.Archetype() != ItemArchetype::TimeSkip) {
        throw Error("[TimeSkipArchetypeUtility] Unable to get skip duration for '{}', it is not a TimeSkip archetype",
                    variant.ToString());
    }
    if (const auto* skip = dynamic_cast<const TimeSkipItemVariant*>(&variant)) return skip->SkipAmountMin;
    throw Error("[TimeSkipArchetypeUtility] Unable to extract the time skip amount from the item variant '{}'",
                variant.ToString());
}

float MinutesSkippedBy(const RewardConsumable& items) {
    const auto& elements = ServiceUtilities::GetServiceItem<GlobalElementRegister>();
    const auto* skip = elements.TryGetElement<TimeSkipItemVariant>(items.VariantId);
    return skip ? skip->SkipAmountMin * float(items.Count) : 0;
}

std::optional<ConversionTarget> FindConversionTarget(float totalMinutes,
                                                     const std::vector<const BaseItemVariant*>& available) {
    std::optional<ConversionTarget> best;
    for (const BaseItemVariant* variant : available) {
        if (variant->Archetype() != ItemArchetype::TimeSkip) continue;
        const float minutes = GetSkipDurationMinutes(*variant);
        const float remainder = std::fmod(totalMinutes, minutes);
        if (best && remainder >= best->remainingMinutes) continue;
        best = {variant, Truncate<int>(std::floor(totalMinutes / minutes)), remainder};
        if (remainder == 0) break;
    }
    return best;
}

VariantSet GetConversionOutputs(float totalMinutes, const std::vector<const BaseItemVariant*>& available) {
    VariantSet outputs;
    const BaseItemVariant* lastMatch = nullptr;
    for (size_t pass = 0; pass < available.size() && totalMinutes != 0; ++pass) {
        const std::optional<ConversionTarget> target = FindConversionTarget(totalMinutes, available);
        if (!target) break;
        lastMatch = target->closestMatch;
        outputs[lastMatch->Id] += target->count;
        totalMinutes = target->remainingMinutes;
    }
    if (totalMinutes > 0 && lastMatch) ++outputs[lastMatch->Id];
    return outputs;
}

}  // namespace TimeSkipArchetypeUtility
