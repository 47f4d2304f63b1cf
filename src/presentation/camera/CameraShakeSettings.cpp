#include "presentation/camera/CameraShakeSettings.h"

CONTENT(CameraShakeSettings, MaxAngularShake, AngularShakeFrequency, MaxTranslationalShake, TranslationalShakeFrequency,
        ShakeTraumaReduceRate, ShakeStrength)
