#include "presentation/effects/particles/PfxSettings.h"

CONTENT(PfxSettings, DurationMapping)

float PfxSettings::GetDuration(const AssetReference& effect) const {
    if (DurationMapping.empty()) return 0;
    const AssetEntry* entry = AssetEntry::of(effect.Address);  // the address of a file may be written in several ways
    for (const PfxDurationMapping& mapping : DurationMapping) {
        if (AssetEntry::of(mapping.Key.Address) == entry) return mapping.Duration;
    }
    return 0;
}
