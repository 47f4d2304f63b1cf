#pragma once
#include <map>

#include "core/time/DateTime.h"
#include "core/types/CurrencyTypes.h"
#include "core/types/LevelObjectTypes.h"

// Analytics totals that accumulate over many sessions. The main campaign and each event have their own.

struct WorkerAnalyticsTracking {
    int64_t spawned = 0, mergeEvents = 0;
    double goldUsed = 0;
    FIELDS(spawned, mergeEvents, goldUsed)
};

struct DareDirisAnalyticsTracking {
    int64_t spawned = 0, mergeEvents = 0, used = 0;
    FIELDS(spawned, mergeEvents, used)
};

struct FactoryAnalyticsTracking {
    double goldUsed = 0, goldEarned = 0;
    FIELDS(goldUsed, goldEarned)
};

// The totals of the current level.
struct StageAnalyticsTracking {
    std::map<CurrencyTypes, double> totalGenerated, totalClaimed;
    WorkerAnalyticsTracking workers;
    DareDirisAnalyticsTracking dareDiris;
    FactoryAnalyticsTracking factories;
    FIELDS(totalGenerated, totalClaimed, workers, dareDiris, factories)
};

struct PushNotificationsTrackingStruct {
    std::map<std::string, int> NotificationToSeenCount, NotificationToClickThroughCount;
    FIELDS(NotificationToSeenCount, NotificationToClickThroughCount)
};

struct SurveyTrackingStruct {
    std::string CompletedSurveyID;
    FIELDS(CompletedSurveyID)
};

struct WorkerProgressionAnalyticsTracking {
    int maxLevel = 0;  // the highest level index at which a normal worker has spawned; merging does not count
    FIELDS(maxLevel)

    void TrySetMaxLevel(WorkerTypes workerType, int workerLevel) {
        if (workerType == WorkerTypes::Normal && workerLevel > maxLevel) maxLevel = workerLevel;
    }
};

// The most recently entered level, and when the player first entered it, in ticks.
struct RollingStartAnalyticsTrackingStruct {
    std::string lastEventEntered;
    int64_t entryDateTime = 0;
    FIELDS(lastEventEntered, entryDateTime)

    void TryUpdate(std::string_view id, int64_t dateTime) {
        if (id == lastEventEntered) return;
        lastEventEntered = id;
        entryDateTime = dateTime;
    }
};

// Counts the events that the player has entered or "seen". An event counts as seen if it is the current or next one
// when a level loads.
struct LTEAnalyticsTrackingStruct {
    DateTime lastEventDateEntered, lastEventDateSeen;
    int totalEventsEntered = 0, totalEventsSeen = 0;
    FIELDS(lastEventDateEntered, lastEventDateSeen, totalEventsEntered, totalEventsSeen)

    void UpdateLastEventSeen(DateTime eventDate) { count(eventDate, lastEventDateSeen, totalEventsSeen); }
    void UpdateLastEventEntered(DateTime eventDate) { count(eventDate, lastEventDateEntered, totalEventsEntered); }

private:
    static void count(DateTime eventDate, DateTime& last, int& total) {
        if (eventDate == last) return;
        last = eventDate;
        ++total;
    }
};

struct AnalyticsSaveDataStruct {
    StageAnalyticsTracking AnalyticsTrackForStage;
    PushNotificationsTrackingStruct PushNotificationsTracking;
    SurveyTrackingStruct SurveyTracking;
    WorkerProgressionAnalyticsTracking WorkerProgression;
    RollingStartAnalyticsTrackingStruct RollingStartAnalyticsTracking;
    LTEAnalyticsTrackingStruct lteAnalyticsTracking;
    FIELDS("B", AnalyticsTrackForStage, "C", PushNotificationsTracking, "D", SurveyTracking, "E", WorkerProgression,
           "G", RollingStartAnalyticsTracking, "H", lteAnalyticsTracking)
};
