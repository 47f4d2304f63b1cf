#include "presentation/effects/particles/PfxSettings.h"

CONTENT(PfxSettings, DurationMapping)

float PfxSettings::GetDuration(const AssetReference& effect) const {
    if (DurationMapping.empty()) return 0;
    const AssetEntry* entry = AssetEntry::of(effect.Address);  // the same file can be addressed in several ways
    for (const PfxDurationMapping& mapping : DurationMapping) {
        if (AssetEntry::of(mapping.Key.Address) == entry) return mapping.Duration;
    }
    return 0;
}
