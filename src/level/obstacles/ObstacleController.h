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

// Lets the obstacles lose health as time goes by, and break. Time skips, and time that the player was away, are worked
// off in steps. Each step ends when something changes the work, such as an obstacle that breaks or a helper who leaves.
// So the result is about the same as if the player had watched.
class ObstacleController : public LivingObject, public IDecisionPointTimeProvider {
public:
    ObstacleController();

    int64_t GetTicksUntilNextDecisionPoint() const override;  // Returns the time until the next obstacle breaks.
    // Returns the moment at which the present damage is done. While time away is worked off, that moment lies in the
    // past.
    DateTime TimeOfWork() const;

private:
    struct Unseen {
        bool isReal;   // true for time that the player was away, false for a time skip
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
    int64_t _workedUntilTicks = 0;  // all damage up to this moment has been done
    std::optional<int64_t> _replayedTicks;
    bool _stopObstacleDestroying = false;
};
