#pragma once
#include "engine/base/scope.h"

class IPlayerDataService;
class ITimeService;
struct AnalyticsSaveDataStruct;
struct LTEAnalyticsUpdatedEvent;

// Records statistics in the save: the player's actions in the current stage, and how many limited-time events they have
// seen and entered. This needs no analytics consent, because nothing is sent from here.
class StageStatisticsTracker : public LivingObject {
public:
    StageStatisticsTracker();

private:
    // Subscribes `count`, which receives each message and the current campaign's record.
    template <class Message>
    void Count(void (*count)(const Message&, AnalyticsSaveDataStruct&));
    AnalyticsSaveDataStruct* Record() const;  // null until the save is loaded
    void UpdateLTEAnalyticsData(const LTEAnalyticsUpdatedEvent& update);

    Inject<IPlayerDataService> _playerDataService;
    Inject<ITimeService> _timeService;
};
