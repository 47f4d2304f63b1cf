#pragma once
#include "engine/math/ease.h"

// Says how the icons of a fly-out move: they grow one after another, fan out and fly to their target. Times are
// seconds, radii are canvas units. At each step, every further icon waits longer than the one before, by the step's
// DelayOffset.
struct FlyoutTweenSettings {
    float startingRadius = 20;
    float fanOutScaleDuration = 0.12f, fanOutScaleDelayOffset = 0.05f;
    Ease fanOutScaleEase = Ease::OutBack;
    float fanOutDelayDuration = 0;  // a pause before the icons fan out
    float fanOutRadius = 110, fanOutDuration = 0.25f, fanOutDelayOffset = 0;
    Ease fanOutEase = Ease::OutQuad;
    float flyToDelay = 0.25f, flyToDelayOffset = 0, flyToDuration = 0.5f;  // the delay begins when the icons fan out
    Ease flyToEase = Ease::InQuad;
    FIELDS(startingRadius, fanOutScaleDuration, fanOutScaleDelayOffset, fanOutScaleEase, fanOutDelayDuration,
           fanOutRadius, fanOutDuration, fanOutDelayOffset, fanOutEase, flyToDelay, flyToDelayOffset, flyToDuration,
           flyToEase)
};
