#pragma once
#include "core/time/DateTime.h"
#include "core/types/LevelObjectTypes.h"
#include "engine/base/scope.h"
#include "level/api/IDecisionPointTimeProvider.h"

class IApplicationService;
class ITimeService;
class IVizeDozidService;
class IWorkerInfoProviderBase;
class IJubbleBoneRaceService;
class ObstacleFactory;
class ObstacleInstance;
class PlayerLevels;
struct TriggerTimeSkipEvent;

// Lets the obstacles lose health as time goes by, and break. Time that no frame saw is worked off in steps, each up to
// the next moment that changes the work: an obstacle breaks, or a helper leaves. So it comes to the same as watching.
class ObstacleController : public Living, public IDecisionPointTimeProvider {
public:
    ObstacleController();

    int64_t GetTicksUntilNextDecisionPoint() const override;  // until the next one breaks
    DateTime TimeOfWork() const;  // when what breaks now has broken: in the past while time away is worked off

private:
    struct Unseen {
        bool isReal;   // it has passed for everybody: helpers leave, and workers arrange themselves
        bool isShown;  // the player sees what breaks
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
    Inject<PlayerLevels> _levels;
    Inject<IVizeDozidService> _vizeDozidService;
    Inject<IJubbleBoneRaceService> _jubbleBoneRaceService;
    Inject<ObstacleFactory> _obstacleFactory;
    std::vector<IWorkerInfoProviderBase*> _workerFamilies;
    std::vector<ObstacleInstance*> _obstaclesDestroyedThisFrame;
    int64_t _workedUntilTicks = 0;  // up to then, the obstacles have lost what they had to
    std::optional<int64_t> _replayedTicks;
    bool _stopObstacleDestroying = false;
};
