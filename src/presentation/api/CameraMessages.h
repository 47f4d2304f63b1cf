#pragma once
#include <optional>

#include "core/types/GridVector.h"

// What others ask of the world's camera.

struct SetCameraMaxScrollDistEvent {  // when a level begins
    float FurthestWorldObjectPosZ = 0;
    int BasePositionZ = 0;  // the row to begin at; 0 or less: where the camera stands anyway
};

struct MoveCameraToPosEvent {
    GridVector Pos;
    bool Snap = false;
    bool Center = false;  // in the middle of the picture; else near its lower end, above the buttons
};

struct MoveCameraToBaseEvent {  // where the crew is, as the level began
    int BasePositionZ = 0;
};

struct DescendToBaseEvent {  // from somewhere above it; all can be touched meanwhile, but not scrolled
    float FromRow = 0;       // which is then in the middle of the picture
    double Delay = 0;        // so long it stays there first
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
