#include "core/save/data/LevelState.h"

#include <climits>

#include "core/util/Random.h"

int LevelState::NewSeed() { return GameRandom->Range(1, INT_MAX); }

template const Type& typeOf<LevelState>();
