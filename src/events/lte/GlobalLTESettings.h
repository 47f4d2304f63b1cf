#pragma once
#include "engine/data/content.h"

// For all limited-time events.
struct GlobalLTESettings : AssetObject {
    bool AllowAutoReEnteringLTEs = false;  // whoever played an event that still runs goes on there after a restart
};
