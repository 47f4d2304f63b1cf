#include "presentation/effects/particles/PfxSettings.h"

CONTENT(PfxSettings, DurationMapping)

float PfxSettings::GetDuration(const AssetReference& effect) const {
    if (DurationMapping.empty()) return 0;
    const AssetPlace* place = AssetPlace::of(effect.Address);  // the address of a file may be written in several ways
    for (const PfxDurationMapping& mapping : DurationMapping) {
        if (AssetPlace::of(mapping.Key.Address) == place) return mapping.Duration;
    }
    return 0;
}
