#pragma once
#include <string>

#include "core/text/LocID.h"
#include "engine/math/math.h"
#include "hud/api/FlyoutTypes.h"

// Points of the co-operative race: earned in the level, flown to its button, counted in its popup.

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

struct CoopRaceSimulationUpdatedEvent {};      // scores, or the claim, may have changed
struct CoopRaceSimulatedTimerUpdatedEvent {};  // after an update that the clock has brought
struct UIShowCoopRacePopupEvent {};
