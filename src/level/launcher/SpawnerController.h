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

// Runs the box launcher. Its timer gives a boxed worker whenever a cycle is over and a cell is free.
class SpawnerController : public LivingObject {
public:
    SpawnerController();

    // While anybody holds a lock, the timer gives no worker, and no bonus box comes. Hired workers still come.
    void SetLock(ElementId owner, bool state);
    bool IsLocked() const { return !_locks.empty(); }

    // Returns the cell for the next box, if a box may come now.
    std::optional<GridVector> CanSpawnBox(bool ignoreLimit = false, int skipCount = 0) const;
    void KeepFree(std::optional<GridVector> cell) { _promisedCell = cell; }  // Lets no box come to this cell.

    float GetTimerCycleInSeconds() const;                 // If this is 0 or less, no worker comes.
    float GetSecondsTillSpawnAreaCompletelyFull() const;  // Used by reminders.
    void TimeSkip(double seconds);  // Counts this time as if it had passed on the launcher's timer.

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
