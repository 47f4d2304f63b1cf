#pragma once
#include "core/config/GenericMapping.h"
#include "engine/data/content.h"
#include "presentation/api/CameraMessages.h"

// How the camera shakes: how far and how often, and what a shake adds to its strength, from 0 to 1, that fades again.
// The world is never turned; the angles belong to the profile all the same.
struct CameraShakeSettings : AssetObject {
    float MaxAngularShake = 0, AngularShakeFrequency = 0;
    float MaxTranslationalShake = 0, TranslationalShakeFrequency = 0;
    float ShakeTraumaReduceRate = 0, ShakeStrength = 0;
};
using CameraShakeOverride = GenericMapping<CameraShakeTypes, Asset<CameraShakeSettings>>;
