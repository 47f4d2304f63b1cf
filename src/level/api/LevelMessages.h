#pragma once
#include <string>

#include "core/types/GridVector.h"

struct LevelLoadedEvent {
    std::string LevelId, AreaId;
    bool IsLTE = false;
};
struct LevelCompletedEvent {};

// Asks whether somebody has a thing at a place, with ask<RequestedPositionOfInterestEvent>(…).
struct RequestPositionOfInterestEvent {
    GridVector Pos;
};
struct RequestedPositionOfInterestEvent {
    int Priority = 0;
    std::string Source;  // whose thing it is
};
