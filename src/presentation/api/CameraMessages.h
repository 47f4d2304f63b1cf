#pragma once
#include <optional>

#include "core/types/GridVector.h"

// These messages move the world's camera.

struct SetCameraMaxScrollDistEvent {  // sent when a level begins
    float FurthestWorldObjectPosZ = 0;
    int BasePositionZ = 0;  // the row at which the camera begins; 0 or less: its initial place
};

struct MoveCameraToPosEvent {
    GridVector Pos;
    bool Snap = false;
    bool Center = false;  // shows the cell in the middle of the picture; else near the lower end, above the buttons
};

struct MoveCameraToBaseEvent {  // moves the camera to the crew's row, where it also stands when a level begins
    int BasePositionZ = 0;
};

// Shows the row FromRow, and then moves the camera back to where it stands now. When a level begins, that is the base.
// Meanwhile the level can be touched, but not scrolled.
struct PanCameraBackEvent {
    float FromRow = 0;  // the row that is in the middle of the picture before the move
    double Delay = 0;   // seconds for which that row is seen before the move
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
