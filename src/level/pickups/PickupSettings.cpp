#include "level/pickups/PickupSettings.h"

CONTENT(GlobalLevelCurrencySettings, LevelCollectableCurrencyModelPrefab)
CONTENT(LevelCurrencySettings, AllLevelCurrencyVisuals)
CONTENT(GlobalTreatBoxSettings, LevelTreatBoxModelPrefab)
CONTENT(LevelTreatBoxSettings, AllTreatBoxVisuals)
