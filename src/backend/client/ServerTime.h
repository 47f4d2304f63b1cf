#pragma once
#include "core/time/DateTime.h"

// Returns the server time or, while the player is not logged in to the backend, the game clock's time.
DateTime ServerTimeNow();
