#pragma once
#include "core/time/DateTime.h"
#include "core/types/LevelObjectTypes.h"
#include "engine/base/scope.h"
#include "level/api/IDecisionPointTimeProvider.h"

class CampaignProgress;
class IApplicationService;
class IJubbleBoneRaceService;
class ITimeService;
class IVizeDozidService;
class IWorkerInfoProviderBase;
class ObstacleFactory;
class ObstacleInstance;
struct TriggerTimeSkipEvent;

// Damages obstacles over time, and breaks them. Time skips and offline time are simulated in steps. A step ends when
// the damage rate changes, for example because an obstacle breaks or a helper leaves. So the result is about the same
// as in real time.
class ObstacleController : public LivingObject, public IDecisionPointTimeProvider {
public:
    ObstacleController();

    int64_t GetTicksUntilNextDecisionPoint() const override;  // Returns the time until the next obstacle breaks.
    // Returns the current time or, while offline time is being simulated, the time that the simulation has reached.
    DateTime TimeOfWork() const;

private:
    struct Unseen {
        bool isReal;   // true for offline time, false for a time skip
        bool isShown;  // whether the player sees the obstacles break
    };
    void UpdateObstacles();
    void TriggerTimeSkip(const TriggerTimeSkipEvent& skip);
    void ApplySkippedTime(TimeSkipMethodTypes method, int64_t skippedTicks);
    void WorkOff(int64_t from, int64_t to, Unseen how);
    int64_t TicksUntilNextBreak(int64_t atMost);
    int64_t LetHelpersLeave(int64_t at);
    void TakeTimeAway(int64_t ticks, bool playTransition);
    double SplashDamageTo(const ObstacleInstance& obstacle, double seconds) const;
    void Break(const std::vector<ObstacleInstance*>& obstacles, bool playTransition);
    void AnnounceTargets();
    int64_t WorkedUntilTicks() const;
    int64_t LastMomentOfWork() const;
    void MarkTimeAsWorked();

    Inject<Scope> _scope;
    Inject<IApplicationService> _applicationService;
    Inject<ITimeService> _timeService;
    Inject<CampaignProgress> _campaignProgress;
    Inject<IVizeDozidService> _vizeDozidService;
    Inject<IJubbleBoneRaceService> _jubbleBoneRaceService;
    Inject<ObstacleFactory> _obstacleFactory;
    std::vector<IWorkerInfoProviderBase*> _workerFamilies;
    std::vector<ObstacleInstance*> _obstaclesDestroyedThisFrame;
    int64_t _workedUntilTicks = 0;  // all damage up to this time has been applied
    std::optional<int64_t> _replayedTicks;
    bool _stopObstacleDestroying = false;
};
