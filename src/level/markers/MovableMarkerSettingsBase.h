#pragma once
#include "presentation/assets/AssetReference.h"

// How a kind of marker follows the finger.
struct MovableMarkerSettingsBase : AssetObject {
    AssetReference ModelPrefab;
    float DragLerpSpeed = 0.1f;           // share of the way to the finger that the marker covers in 1/60 s
    float LerpAnimationDuration = 0.15f;  // seconds that the marker takes from one cell to another
};
