#pragma once
#include <optional>

#include "localisation/LocStruct.h"

// The levels of an event are left, and its last one is done, only with all their flags. While some are missing, this
// says how many have been found.
std::optional<LocStruct> MissingFlags();
