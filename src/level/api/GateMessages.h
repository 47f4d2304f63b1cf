#pragma once
#include "core/types/GridVector.h"

struct GateOpenedEvent {
    GridVector Pos;  // the gate's IdPos: its lowest cell
    bool IsFinalGate = false;
    bool PlayTransition = false;  // whether the player sees the gate open
    Vec3 WorldPos;
};
struct MoveAllBoxesToNextCheckPointEvent {};  // Sent when the workers' base has moved to a gate that opened.
