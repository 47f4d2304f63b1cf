#pragma once
#include "core/config/IDynamicConfig.h"
#include "core/types/RewardTypes.h"
#include "engine/data/content.h"

// The chests awarded for activating a building and for opening a checkpoint.
struct ActivatableSettings : AssetObject, IDynamicConfig {
    ChestTypes FactoryChestReward = ChestTypes::Wooden;
    ChestTypes CheckpointChestReward = ChestTypes::Wooden;
};
