#pragma once
#include "core/types/GridVector.h"
#include "engine/base/living.h"

class MovableMarkerInstanceBase;

// Bombs that the player drags onto obstacles. There are none yet.
class DareDirisFactory : public Living {
public:
    MovableMarkerInstanceBase* TryGetDareDiriWithId(int) const { return nullptr; }
    MovableMarkerInstanceBase* TryGetDareDiriAtPosition(GridVector) const { return nullptr; }
    bool CanSpawnDareDiri() const { return false; }
    double GetDareDiriBonusBoxReplacementSpawnChance() const { return 0; }
    bool CanMergeDareDiris(int, int) const { return false; }
    bool CanTargetObstacleAtPos(GridVector, GridVector) const { return false; }
};
