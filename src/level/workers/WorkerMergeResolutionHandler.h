#pragma once
#include <optional>

#include "core/types/LevelObjectTypes.h"
#include "engine/base/scope.h"

class Crew;
class PetWumbleFactory;
class WorkerFactory;
class WorkerInstanceBase;
struct WorkerSettings;

// Two workers of one level merge to one of the next: the first is absorbed, the second rises. Where the pet takes part,
// it is the one that stays.
class WorkerMergeResolutionHandler : public Living {
public:
    WorkerMergeResolutionHandler();
    bool CanMergeWorkers(const WorkerInstanceBase& a, const WorkerInstanceBase& b) const;
    // `isPlayers` says that the player merged them: only then the save counts as played.
    bool TryMergeWorkers(int aId, WorkerTypes aType, int bId, WorkerTypes bType, bool isPlayers = false);

    // These look at the workers outside boxes and, while it is active, at the pet. Without any of them, they return 0
    // and the largest int.
    int GetHighestActiveWorkerLevelIndex() const;
    int GetLowestActiveWorkerLevelIndex() const;

    // Returns the lowest level, if only one worker has it. A worker who is left behind finds no partner among new ones.
    std::optional<int> LoneLowestLevelIndex() const;
    bool IsLeftBehind(int levelIndex) const;

private:
    Inject<Crew> _crew;
    Inject<WorkerFactory> _workerFactory;
    Inject<PetWumbleFactory> _petWumbleFactory;
    const WorkerSettings& _settings;
};
