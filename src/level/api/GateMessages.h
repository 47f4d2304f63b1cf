#pragma once
#include "core/types/GridVector.h"

struct GateOpenedEvent {
    GridVector Pos;  // the gate's IdPos, which is its cell with the lowest column and row
    bool IsFinalGate = false;
    bool PlayTransition = false;  // false if the gate was already open in the save
    Vec3 WorldPos;
};
struct MoveAllBoxesToNextCheckPointEvent {};  // Sent after the workers' base has moved to a newly opened gate.
