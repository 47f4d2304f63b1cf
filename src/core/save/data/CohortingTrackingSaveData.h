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

// Records the player's purchases, watched ads and event results, which determine the player's cohorts.
struct CohortingTrackingSaveData {
    std::optional<DateTime> FirstTimeInstallDate;
    float LifeTimeSpend = 0;
    std::optional<DateTime> LastPurchaseDate;
    int LifetimePurchaseCount = 0;
    std::vector<DateOfPurchase> AllPurchases;  // one entry per day
    std::vector<AdWatched> AdsWatched;         // one entry per day
    std::map<std::string, LastLTE> LTEInfo;    // by event id
    std::optional<DateTime> LastSeen;          // server time of the latest start
    int LastSeenDays = 0;                      // whole days between the latest two starts
    FIELDS("A", FirstTimeInstallDate, "C", LifeTimeSpend, "D", LastPurchaseDate, "E", LifetimePurchaseCount, "F",
           AllPurchases, "G", AdsWatched, "H", LTEInfo, "I", LastSeen, "J", LastSeenDays)

    // Imports a history from the backend: an object whose keys are the names of CohortingBackfillTypes, and whose
    // values are strings of JSON. Its purchases are added to those in the save, and its ads replace those in the save.
    // Values that cannot be read are logged and skipped, and the function then returns false. Throws an Error if
    // `backfillJson` is not such an object.
    bool ApplyBackFillData(std::string_view backfillJson);
};
