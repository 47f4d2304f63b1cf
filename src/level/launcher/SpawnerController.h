#pragma once
#include "core/config/ElementId.h"
#include "core/save/data/Record.h"
#include "core/types/GridVector.h"
#include "engine/base/scope.h"

class BonusBoxRewardLimits;
class CheckPointStatService;
class ConfigService;
class ICardInfo;
class IRewardGrantingService;
class ITimeService;
class LevelGridState;
class SpawnerFactory;
class SystemUnlockingService;
class TreatBoxService;
class WorkerFactory;
struct SpawnerData;
struct SpawnerSettings;

// Runs the box launcher. Spawns a boxed worker whenever the launcher's timer has run out and there is room.
class SpawnerController : public LivingObject {
public:
    SpawnerController();

    // While any owner holds a lock, neither timed workers nor bonus boxes spawn. Hired workers still do.
    void SetLock(ElementId owner, bool state);
    bool IsLocked() const { return !_locks.empty(); }

    // Returns the cell for the next box, or an empty optional if none can spawn now.
    std::optional<GridVector> CanSpawnBox(bool ignoreLimit = false, int skipCount = 0) const;
    // Excludes a cell from the results of CanSpawnBox, until this is called again.
    void KeepFree(std::optional<GridVector> cell) { _promisedCell = cell; }

    float GetTimerCycleInSeconds() const;                 // If this is 0 or less, the timer spawns no workers.
    float GetSecondsTillSpawnAreaCompletelyFull() const;  // Used for reminder notifications.
    void TimeSkip(double seconds);                        // Advances the launcher's timer.

private:
    void RegisterStateData();
    void Tick();
    int LaunchWorkers(int due);
    void UpdateSpawnerLevel();
    void CheckFreeSpawnerUIActive();

    Inject<ConfigService> _configService;
    Inject<ITimeService> _timeService;
    Inject<SystemUnlockingService> _systemUnlockingService;
    Inject<IRewardGrantingService> _rewardGrantingService;
    Inject<ICardInfo> _cardInfo;
    Inject<TreatBoxService> _treatBoxService;
    Inject<CheckPointStatService> _checkPointStatService;
    Inject<LevelGridState> _grid;
    Inject<WorkerFactory> _workerFactory;
    Inject<SpawnerFactory> _spawnerFactory;
    Inject<BonusBoxRewardLimits> _limits;
    const SpawnerSettings& _settings;

    Saved<SpawnerData> _stateData;
    std::vector<ElementId> _locks;
    std::optional<GridVector> _promisedCell;
};
