#pragma once
#include "presentation/assets/AssetReference.h"

struct GlobalMiningGameSettings : AssetObject {
    AssetReference LevelKit;  // what every level has
};
