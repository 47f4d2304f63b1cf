#pragma once
#include "core/config/GenericMapping.h"
#include "engine/data/content.h"
#include "presentation/api/CameraMessages.h"

// Amplitude and frequency of a camera shake. Each shake adds ShakeStrength to the current strength, which is capped at
// 1 and decays over time. The angular values are not used.
struct CameraShakeSettings : AssetObject {
    float MaxAngularShake = 0, AngularShakeFrequency = 0;
    float MaxTranslationalShake = 0, TranslationalShakeFrequency = 0;
    float ShakeTraumaReduceRate = 0, ShakeStrength = 0;
};
using CameraShakeOverride = GenericMapping<CameraShakeTypes, Asset<CameraShakeSettings>>;
