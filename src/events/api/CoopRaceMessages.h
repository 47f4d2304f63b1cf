#pragma once
#include <string>

#include "core/text/LocID.h"
#include "engine/math/math.h"
#include "hud/api/FlyoutTypes.h"

// Messages about points of the co-operative race: the player earns them in the level, they fly to the race's button,
// and its popup counts them.

struct CoopRaceObstacleDestroyedEvent {
    FlyoutTypes FlyoutType = FlyoutTypes::CoopRace;
    Vec3 Position;
    std::string Message;
    LocID Loc;
    int amount = 0;
};
struct CoopRaceStructureDestroyedEvent {  // an obstacle of several cells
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
struct CoopRaceSimulatedTimerUpdatedEvent {};  // the scores were updated by the clock, not by a broken obstacle
struct UIShowCoopRacePopupEvent {};
