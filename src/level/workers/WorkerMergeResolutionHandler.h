#pragma once
#include <optional>

#include "core/types/LevelObjectTypes.h"
#include "engine/base/scope.h"

class Crew;
class PetWumbleFactory;
class WorkerFactory;
class WorkerInstanceBase;
struct WorkerSettings;

// Merges two workers of the same level: one is removed, and the other levels up. If one of them is the pet, the pet is
// the one that levels up.
class WorkerMergeResolutionHandler : public LivingObject {
public:
    WorkerMergeResolutionHandler();
    bool CanMergeWorkers(const WorkerInstanceBase& a, const WorkerInstanceBase& b) const;
    // Removes worker `a` and levels up worker `b`, or the other way round if `a` is the pet. Returns false if they
    // cannot merge. `isPlayers` is true for merges made by the player, not by the game.
    bool TryMergeWorkers(int aId, WorkerTypes aType, int bId, WorkerTypes bType, bool isPlayers = false);

    // These functions cover the workers outside boxes, and the pet while it is active. If there are none, the highest
    // level is 0 and the lowest is INT_MAX.

    int GetHighestActiveWorkerLevelIndex() const;
    int GetLowestActiveWorkerLevelIndex() const;

    // Returns the lowest level among the workers if exactly one worker has it, otherwise nothing.
    std::optional<int> LoneLowestLevelIndex() const;
    // Returns whether this level is more than LevelsUntilLeftBehind below that of newly bought workers.
    bool IsLeftBehind(int levelIndex) const;

private:
    Inject<Crew> _crew;
    Inject<WorkerFactory> _workerFactory;
    Inject<PetWumbleFactory> _petWumbleFactory;
    const WorkerSettings& _settings;
};
