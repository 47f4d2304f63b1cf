#pragma once
#include "engine/base/scope.h"

class IPlayerDataService;
class ITimeService;
struct AnalyticsSaveDataStruct;
struct LTEAnalyticsUpdatedEvent;

// Counts in the save what the player does in a stage, and how many limited-time events they have seen and entered. It
// needs no consent, as nothing leaves the game from here.
class StageStatisticsTracker : public LivingObject {
public:
    StageStatisticsTracker();

private:
    // Subscribes a function that takes a message and the record of the campaign that is being played.
    template <class Message>
    void Count(void (*count)(const Message&, AnalyticsSaveDataStruct&));
    AnalyticsSaveDataStruct* Record() const;  // null before the save is there
    void UpdateLTEAnalyticsData(const LTEAnalyticsUpdatedEvent& update);

    Inject<IPlayerDataService> _playerDataService;
    Inject<ITimeService> _timeService;
};
