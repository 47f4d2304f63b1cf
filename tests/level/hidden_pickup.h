#pragma once
#include "core/types/GridVector.h"
#include "support/driver.h"

// Spawns elixir on a cell that is hidden behind a worker. Hidden pickups hop every few seconds. Waits until the elixir
// has hopped and landed again, then taps where it was in mid-air, like a player who reacts a little late. Returns
// whether the tap collected the elixir.
bool takesWhereItHopped(Driver& game, GridVector cell);
