#pragma once
#include <map>

#include "core/time/DateTime.h"
#include "core/types/CurrencyTypes.h"
#include "core/types/LevelObjectTypes.h"

// The totals that analytics counts over many sessions: once for the main campaign and once for each event.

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

// The totals of the current stage.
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
    int maxLevel = 0;  // the highest level that a normal worker has reached
    FIELDS(maxLevel)

    void TrySetMaxLevel(WorkerTypes workerType, int workerLevel) {
        if (workerType == WorkerTypes::Normal && workerLevel > maxLevel) maxLevel = workerLevel;
    }
};

// The level that was entered last, and when it was first entered, in ticks.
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

// Counts the different events that the player has seen and entered.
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
