#pragma once
#include <optional>

#include "localisation/LocStruct.h"

// Why the last gate of this level does not open, however free it lies: an event's levels are left only with all their
// flags, and nothing comes after the last level. Whoever shows or opens that gate asks.
std::optional<LocStruct> NoWayOn();
bool IsLastLevel();  // of its campaign
