#pragma once
#include "core/types/GridVector.h"

struct GateOpenedEvent {
    GridVector Pos;  // its lowest cell
    bool IsFinalGate = false;
    bool PlayTransition = false;  // the player sees it open
    Vec3 WorldPos;
};
struct MoveAllBoxesToNextCheckPointEvent {};  // the base has moved on
