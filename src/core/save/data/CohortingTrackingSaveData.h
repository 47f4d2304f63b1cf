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

// What the player paid, watched and reached, from which the cohorts are made.
struct CohortingTrackingSaveData {
    std::optional<DateTime> FirstTimeInstallDate;
    float LifeTimeSpend = 0;
    std::optional<DateTime> LastPurchaseDate;
    int LifetimePurchaseCount = 0;
    std::vector<DateOfPurchase> AllPurchases;  // one entry a day
    std::vector<AdWatched> AdsWatched;         // one entry a day
    std::map<std::string, LastLTE> LTEInfo;    // by event
    std::optional<DateTime> LastSeen;          // the server's time at the last start
    int LastSeenDays = 0;                      // how many days that start came after the one before
    FIELDS("A", FirstTimeInstallDate, "C", LifeTimeSpend, "D", LastPurchaseDate, "E", LifetimePurchaseCount, "F",
           AllPurchases, "G", AdsWatched, "H", LTEInfo, "I", LastSeen, "J", LastSeenDays)

    // Takes over a history that the backend delivers: an object of texts by the names of CohortingBackfillTypes, which
    // hold JSON themselves. Purchases are added, ads replaced. What cannot be read is logged and keeps its value; then
    // the answer is false. Throws an Error when the whole text is something else.
    bool ApplyBackFillData(std::string_view backfillJson);
};
