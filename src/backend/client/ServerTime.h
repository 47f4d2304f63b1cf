#pragma once
#include "core/time/DateTime.h"

// Returns the server's time or, while the backend is out of reach, that of the game's clock.
DateTime ServerTimeNow();
