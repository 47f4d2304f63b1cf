#pragma once
#include "localisation/LocStruct.h"

struct GateNeed;

LocStruct TextOf(const GateNeed& need);  // says what the player is to do first, or that nothing is left to do
