#pragma once
#include <algorithm>

#include "core/save/data/DerizurodoruLevelData.h"
#include "level/derizurodorus/BlossomPlaceFinder.h"

class CampaignProgress;
class ConfigService;
class GameStateService;
class ITimeService;
class ObstacleController;
class ObstacleFactory;
class SystemUnlockingService;
struct ObstacleDestroyedEvent;

struct BlossomSummary : DerizurodoruInstance {
    std::string ToString() const;
};

// Manages derizurodorus: blossoms that grow on obstacles for a limited time, and grant a chest if the workers dig their
// way to them in time. Publishes events when a blossom spawns, expires, restarts or is removed. Blossoms are identified
// by their cell.
class DerizurodoruService : public LivingObject, public Startable {
public:
    DerizurodoruService();
    void Start() override;

    bool IsEnabled() const;
    int Count() const { return _levelData ? int(_levelData->Instances.size()) : 0; }
    GridVector operator[](int index) const { return _levelData->Instances.at(size_t(index))->Location; }
    std::optional<BlossomSummary> TryGetBlossomSummary(GridVector cell) const;
    // Returns the time left on the blossom's timer, which is negative once it has run out. Empty if the cell has no
    // blossom.
    std::optional<TimeSpan> TryGetRemainingTime(GridVector cell) const;

    bool IsClaimable(GridVector cell) const;  // Returns whether the blossom was reached in time.
    bool IsWilted(GridVector cell) const;

    bool IsPositionValidSpawn(GridVector cell) const;
    std::optional<BlossomSpawnData> TryGetSpawnOption();
    bool TrySpawnBlossom(const BlossomSpawnData& spawn);  // Does not check IsPositionValidSpawn.
    std::optional<TimeSpan> TryRestartBlossom(GridVector cell);
    void NoteOffered(GridVector cell);
    // Claims a blossom that is still in bloom. Removes a wilted one if `allowRemoval` is true; otherwise, offers to
    // revive it by watering. Returns whether the blossom was claimed or removed.
    bool TryCompleteBlossom(GridVector cell, bool allowRemoval);

private:
    using LevelSettingsData = DerizurodoruSettings::LevelSettingsData;
    void SetupInitialState();
    void ObstacleDestroyedCallback(const ObstacleDestroyedEvent& destroyed);
    void SpawnIfDue();
    void GenerateSpawnSettings();
    void Tick();
    void NoteReached(DerizurodoruInstance& blossom) const;
    void CheckForExpiredBlossoms(DateTime now);
    void LetNewcomersBloom();
    const LevelSettingsData* NeedLevelSettings() const;
    Saved<DerizurodoruInstance> Find(GridVector cell) const;
    bool AtBlossomLimit() const { return Count() >= _settings.MaxConcurrentBlossoms; }
    bool IsTargetAroundPosition(GridVector cell) const;

    Inject<ConfigService> _configService;
    Inject<SystemUnlockingService> _systemUnlockingService;
    Inject<CampaignProgress> _campaignProgress;
    Inject<ITimeService> _timeService;
    Inject<GameStateService> _gameState;
    Inject<IPathfinder> _pathfinder;
    Inject<IGridStateInfoProvider> _grid;
    Inject<ObstacleFactory> _obstacleFactory;
    Inject<ObstacleController> _work;
    const DerizurodoruSettings& _settings;
    BlossomPlaceFinder _placeFinder;
    Saved<DerizurodoruLevelData> _levelData;
    // Cells of blossoms that spawned during a time skip. Their timers start when the time skip is over.
    std::vector<GridVector> _newcomers;
};
