#pragma once
#include "localisation/LocStruct.h"

struct GateNeed;

// Returns a text that explains why the gate cannot be opened yet, or an empty text if it can.
LocStruct TextOf(const GateNeed& need);
