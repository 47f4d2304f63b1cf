#pragma once
#include "level/ObstacleGridObject.h"

struct ObstacleDestroyedEvent {
    GridVector idPos;
    const ObstacleGridObject* instance = nullptr;
    std::vector<GridVector> occupyingPositions;
    bool PlayTransition = false;  // the player sees it break
    bool IsLoad = false;
    bool IsFinalGate = false;
};
