#pragma once
#include <optional>

#include "core/types/GridVector.h"

struct SetCameraMaxScrollDistEvent {  // sent when a level starts
    float FurthestWorldObjectPosZ = 0;
    int BasePositionZ = 0;  // the base row, where the camera starts; if 0 or less, it starts at its default position
};

struct MoveCameraToPosEvent {
    GridVector Pos;
    bool Snap = false;
    bool Center = false;  // whether the row is centred on screen; otherwise it is near the bottom, above the buttons
};

struct MoveCameraToBaseEvent {  // moves the camera to the base row, as at the start of a level
    int BasePositionZ = 0;
};

// Jumps to FromRow, then pans back to where the camera was. At the start of a level, that is the base. Until the pan
// ends, the player can touch the level but not scroll.
struct PanCameraBackEvent {
    float FromRow = 0;  // the row in the middle of the screen before the pan
    double Delay = 0;   // seconds to stay on that row before the pan
    double Seconds = 0;
};

struct MoveCameraToMaxScrollEvent {
    bool Instant = false;
};

ENUM(CameraShakeTypes, CheckPointCleared, FactoryCleared, FinalGateCleared)

struct CameraShakeEvent {
    std::optional<CameraShakeTypes> OverrideCameraShakeType;
    float AdditionalShakeAmount = 0;
};
struct CameraShakeEndedEvent {};
