#pragma once
#include "core/config/GenericMapping.h"
#include "engine/data/content.h"
#include "presentation/api/CameraMessages.h"

// Says how far and how often the camera shakes. Each shake adds ShakeStrength to the present strength, which is at most
// 1 and fades again. The angles are not used: the world is never turned.
struct CameraShakeSettings : AssetObject {
    float MaxAngularShake = 0, AngularShakeFrequency = 0;
    float MaxTranslationalShake = 0, TranslationalShakeFrequency = 0;
    float ShakeTraumaReduceRate = 0, ShakeStrength = 0;
};
using CameraShakeOverride = GenericMapping<CameraShakeTypes, Asset<CameraShakeSettings>>;
