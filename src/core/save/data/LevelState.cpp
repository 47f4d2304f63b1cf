#include "core/save/data/LevelState.h"

#include <climits>

#include "core/save/data/AbilityLevelData.h"
#include "core/save/data/BattlePassSaveData.h"
#include "core/save/data/DerizurodoruLevelData.h"
#include "core/save/data/IncomeGeneratorData.h"
#include "core/save/data/LevelStateData.h"
#include "core/save/data/ObstacleSetData.h"
#include "core/save/data/PickupData.h"
#include "core/save/data/RaceSaveData.h"
#include "core/save/data/SerializedRewardData.h"
#include "core/save/data/SpawnerData.h"
#include "core/save/data/WorkforceData.h"
#include "core/util/Random.h"

LevelState::LevelState() = default;

int LevelState::NewSeed() { return GameRandom->Range(1, INT_MAX); }

template const Type& typeOf<LevelState>();
