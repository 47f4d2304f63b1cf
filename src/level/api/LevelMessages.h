#pragma once
#include <string>

#include "core/types/GridVector.h"

struct LevelLoadedEvent {
    std::string LevelId, AreaId;
    bool IsLTE = false;
};
struct LevelCompletedEvent {};

// Asks whether an ability, a dare diri or a blossom already claims a cell. Sent with
// ask<RequestedPositionOfInterestEvent>(…).
struct RequestPositionOfInterestEvent {
    GridVector Pos;
};
struct RequestedPositionOfInterestEvent {
    int Priority = 0;
    std::string Source;  // who claims the cell
};
