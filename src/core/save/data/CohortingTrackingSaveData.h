#pragma once
#include <map>
#include <optional>

#include "core/time/DateTime.h"

struct DateOfPurchase {
    DateTime PurcahseDate;
    int Count = 0;
    float Cost = 0;
    FIELDS("A", PurcahseDate, "B", Count, "C", Cost)
};

struct AdWatched {
    DateTime WatchDate;
    int Count = 0;
    FIELDS("A", WatchDate, "B", Count)
};

struct LastLTE {
    int FlagsEarned = 0;
    int LeaderboardPosition = 0;
    FIELDS("A", FlagsEarned, "B", LeaderboardPosition)
};

// Records what the player has paid, watched and reached. The player's cohorts are found from this.
struct CohortingTrackingSaveData {
    std::optional<DateTime> FirstTimeInstallDate;
    float LifeTimeSpend = 0;
    std::optional<DateTime> LastPurchaseDate;
    int LifetimePurchaseCount = 0;
    std::vector<DateOfPurchase> AllPurchases;  // one entry a day
    std::vector<AdWatched> AdsWatched;         // one entry a day
    std::map<std::string, LastLTE> LTEInfo;    // the keys are the ids of events
    std::optional<DateTime> LastSeen;          // the server's time at the last start
    int LastSeenDays = 0;                      // days between the last two starts
    FIELDS("A", FirstTimeInstallDate, "C", LifeTimeSpend, "D", LastPurchaseDate, "E", LifetimePurchaseCount, "F",
           AllPurchases, "G", AdsWatched, "H", LTEInfo, "I", LastSeen, "J", LastSeenDays)

    // Takes over a history from the backend: an object with the names of CohortingBackfillTypes as keys and JSON texts
    // as values. Its purchases are added to those in the save, and its ads replace those in the save. A value that
    // cannot be read is logged and skipped, and the function then returns false. Throws an Error when `backfillJson` is
    // no such object.
    bool ApplyBackFillData(std::string_view backfillJson);
};
