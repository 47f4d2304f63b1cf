#pragma once
#include <optional>

#include "core/types/LevelObjectTypes.h"
#include "engine/base/scope.h"

class Crew;
class PetWumbleFactory;
class WorkerFactory;
class WorkerInstanceBase;
struct WorkerSettings;

// Merges two workers of the same level into one worker of the next level. The first worker is absorbed, and the second
// one gains a level. If the pet is one of the two, the pet stays.
class WorkerMergeResolutionHandler : public LivingObject {
public:
    WorkerMergeResolutionHandler();
    bool CanMergeWorkers(const WorkerInstanceBase& a, const WorkerInstanceBase& b) const;
    // `isPlayers` tells whether the player merged the workers, and not the game.
    bool TryMergeWorkers(int aId, WorkerTypes aType, int bId, WorkerTypes bType, bool isPlayers = false);

    // These functions look at the workers outside boxes, and at the pet while it is active. If there is none of them,
    // they return 0 and the largest int.

    int GetHighestActiveWorkerLevelIndex() const;
    int GetLowestActiveWorkerLevelIndex() const;

    // Returns the lowest level if only one worker has it.
    std::optional<int> LoneLowestLevelIndex() const;
    // Tells whether this level is more than LevelsUntilLeftBehind below that of new workers.
    bool IsLeftBehind(int levelIndex) const;

private:
    Inject<Crew> _crew;
    Inject<WorkerFactory> _workerFactory;
    Inject<PetWumbleFactory> _petWumbleFactory;
    const WorkerSettings& _settings;
};
