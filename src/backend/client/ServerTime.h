#pragma once
#include "core/time/DateTime.h"

// The server's time; the game's clock while the backend is out of reach.
DateTime ServerTimeNow();
