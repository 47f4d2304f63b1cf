#pragma once
#include "presentation/assets/AssetReference.h"

// The model and movement settings of a kind of marker, such as workers or bombs.
struct MovableMarkerSettingsBase : AssetObject {
    AssetReference ModelPrefab;
    float DragLerpSpeed = 0.1f;           // fraction of the distance to the finger covered in 1/60 s
    float LerpAnimationDuration = 0.15f;  // duration of a move between cells, in seconds
};
