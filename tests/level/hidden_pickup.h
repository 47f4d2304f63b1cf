#pragma once
#include "core/types/GridVector.h"
#include "support/driver.h"

// Leaves elixir on a cell before which a worker stands, and taps the place to which it hops once it is down again:
// players aim there when they have seen it hop. Returns whether the tap took the elixir.
bool takesWhereItHopped(Driver& game, GridVector cell);
