#include "level/api/ActivatableSettings.h"

CONTENT(ActivatableSettings, FactoryChestReward, CheckpointChestReward)
