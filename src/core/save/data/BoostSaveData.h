#pragma once
#include "core/time/DateTime.h"
#include "core/types/OfferTypes.h"

// Times are in ticks of the game clock.
struct TimeRange {
    int64_t Start = 0, Duration = 0;
    int64_t End() const { return LimitTicks(__int128(Start) + Duration); }
    FIELDS("ST", Start, "DT", Duration)
};

struct IncomeBoost {
    IncomeBoostTypes BoostType = IncomeBoostTypes::None;
    double IncomeMultiplier = 1;
    TimeRange Time;
    FIELDS("TY", BoostType, "IM", IncomeMultiplier, "TI", Time)
};

struct VizeDozidSaveData {
    bool KingActive = false;
    DateTime KingExpireTime;
    DateTime LastGranted;  // when the king was last granted time
    int ObstaclesDestroyed = 0;
    bool ShowRefreshPopup = false;
    int FreeVisits = 0;      // while this is above 0, the king's next visit is free
    int WaitingMinutes = 0;  // visit time won for the main campaign during an event; starts when the player returns
    FIELDS("A", KingActive, "B", KingExpireTime, "C", ObstaclesDestroyed, "D", ShowRefreshPopup, "E", FreeVisits, "F",
           LastGranted, "G", WaitingMinutes)
};
