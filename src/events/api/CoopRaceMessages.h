#pragma once
#include <string>

#include "core/text/LocID.h"
#include "engine/math/math.h"
#include "hud/api/FlyoutTypes.h"

// These messages are about points in the co-operative race. Points earned in the level fly to the race's HUD button.
// The race's popup counts up to the group's total.

struct CoopRaceObstacleDestroyedEvent {
    FlyoutTypes FlyoutType = FlyoutTypes::CoopRace;
    Vec3 Position;
    std::string Message;
    LocID Loc;
    int amount = 0;
};
struct CoopRaceStructureDestroyedEvent {  // a structure is an obstacle that covers several cells
    FlyoutTypes FlyoutType = FlyoutTypes::CoopRace;
    Vec3 Position;
    std::string Message;
    int amount = 0;
    LocID Loc;
};
struct CoopRaceObstacleFlyoutCollectedEvent {};

struct CoopRaceFillBarTickEvent {
    int Score = 0;
};
struct CoopRaceGroupRewardAvailableEvent {};
struct CoopRaceGroupClaimResultEvent {};

struct CoopRaceSimulationUpdatedEvent {};      // the scores may have changed, or the rewards were claimed
struct CoopRaceSimulatedTimerUpdatedEvent {};  // the scores were updated by the regular timer, not by a broken obstacle
struct UIShowCoopRacePopupEvent {};
