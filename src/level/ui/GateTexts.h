#pragma once
#include "localisation/LocStruct.h"

struct GateNeed;

// Returns a text that says why the gate stays closed, or an empty text if it can open.
LocStruct TextOf(const GateNeed& need);
