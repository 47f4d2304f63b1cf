#pragma once
#include "core/time/DateTime.h"

// The server's time; the device's while the backend is out of reach.
DateTime ServerTimeNow();
