#pragma once
#include <string>

#include "core/types/GridVector.h"

struct LevelLoadedEvent {
    std::string LevelId, AreaId;
    bool IsLTE = false;
};
struct LevelCompletedEvent {};

// Asks whether an ability, a dare diri (bomb) or a derizurodoru (blossom) has claimed a cell. Send this with
// ask<RequestedPositionOfInterestEvent>(…).
struct RequestPositionOfInterestEvent {
    GridVector Pos;
};
struct RequestedPositionOfInterestEvent {
    int Priority = 0;
    std::string Source;  // name of the system that claims the cell
};
