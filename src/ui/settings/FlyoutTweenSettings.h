#pragma once
#include "engine/math/ease.h"

// The animation of a fly-out's icons: they scale up, fan out and fly to their target. Times are in seconds, radii in
// canvas units. In each step, the icon at index n waits for an additional n * DelayOffset.
struct FlyoutTweenSettings {
    float startingRadius = 20;
    float fanOutScaleDuration = 0.12f, fanOutScaleDelayOffset = 0.05f;
    Ease fanOutScaleEase = Ease::OutBack;
    float fanOutDelayDuration = 0;  // a pause before the icons fan out
    float fanOutRadius = 110, fanOutDuration = 0.25f, fanOutDelayOffset = 0;
    Ease fanOutEase = Ease::OutQuad;
    // The delay counts from the start of the fan-out.
    float flyToDelay = 0.25f, flyToDelayOffset = 0, flyToDuration = 0.5f;
    Ease flyToEase = Ease::InQuad;
    FIELDS(startingRadius, fanOutScaleDuration, fanOutScaleDelayOffset, fanOutScaleEase, fanOutDelayDuration,
           fanOutRadius, fanOutDuration, fanOutDelayOffset, fanOutEase, flyToDelay, flyToDelayOffset, flyToDuration,
           flyToEase)
};
