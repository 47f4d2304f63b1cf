#include "rewards/inventory/ItemVariants.h"

#include "engine/base/format.h"
#include "rewards/inventory/TimeSkipArchetypeUtility.h"

CONTENT(BaseItemVariant, Id, Title, Description, Icon, CanBridgeUse)
CONTENT(TimeSkipItemVariant, BASE(BaseItemVariant), SkipAmountMin, _maxUsageCount)

int BaseItemVariant::CompareTo(const BaseItemVariant& other) const { return int(Archetype()) - int(other.Archetype()); }

std::string BaseItemVariant::ToString() const { return format("{} ({})", enumName(Archetype()), Id.ToString()); }

int TimeSkipItemVariant::CompareTo(const BaseItemVariant& other) const {
    if (const int byArchetype = BaseItemVariant::CompareTo(other)) return byArchetype;
    const float others = TimeSkipArchetypeUtility::GetSkipDurationMinutes(other);
    return (others > SkipAmountMin) - (others < SkipAmountMin);
}

void TimeSkipItemVariant::Loaded(const Json& json, FieldReader& reader) {
    if (!Id.IsValid()) reader.error(json, "an item needs an Id other than 0");
    if (SkipAmountMin > 0) return;
    reader.error(json["SkipAmountMin"], "SkipAmountMin must be above 0");
    SkipAmountMin = TimeSkipItemVariant().SkipAmountMin;
}
