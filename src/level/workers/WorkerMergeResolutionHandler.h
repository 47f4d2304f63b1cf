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
    // What the king merges is no deed of the player.
    bool TryMergeWorkers(int aId, WorkerTypes aType, int bId, WorkerTypes bType, bool isPlayers = false);

    // Among workers and, while it is active, the pet; without any, 0 and the largest int.
    int GetHighestActiveWorkerLevelIndex() const;
    int GetLowestActiveWorkerLevelIndex() const;

    // The level of the lowest one if no other has it. One that is left behind never finds a partner by itself.
    std::optional<int> LoneLowestLevelIndex() const;
    bool IsLeftBehind(int levelIndex) const;

private:
    Inject<Crew> _crew;
    Inject<WorkerFactory> _workerFactory;
    Inject<PetWumbleFactory> _petWumbleFactory;
    const WorkerSettings& _settings;
};
