#pragma once
#include <string>

#include "core/shared/CurrencyTypes.h"

// Currency on its way to the bar at the top.

struct UICurrencySpawnedEvent {
    CurrencyTypes CurrencyType = CurrencyTypes::Gold;
};
struct FlyoutSpriteReachedDestinationEvent {
    std::string id;
    CurrencyTypes CurrencyType = CurrencyTypes::Gold;
};
