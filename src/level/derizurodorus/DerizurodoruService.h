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

// Keeps the records of derizurodorus: blossoms that grow on obstacles for a while, and pay a chest if the player digs
// up to them in time. This class announces when a blossom comes, wilts, blooms again or goes. Each blossom is known by
// its cell.
class DerizurodoruService : public LivingObject, public Startable {
public:
    DerizurodoruService();
    void Start() override;

    bool IsEnabled() const;
    int Count() const { return _levelData ? int(_levelData->Instances.size()) : 0; }
    GridVector operator[](int index) const { return _levelData->Instances.at(size_t(index))->Location; }
    std::optional<BlossomSummary> TryGetBlossomSummary(GridVector cell) const;
    std::optional<TimeSpan> TryGetRemainingTime(GridVector cell) const;  // Returns less than 0 if the time is over.

    bool IsClaimable(GridVector cell) const;  // Tells whether the blossom was reached in time.
    bool IsWilted(GridVector cell) const;

    bool IsPositionValidSpawn(GridVector cell) const;
    std::optional<BlossomSpawnData> TryGetSpawnOption();
    bool TrySpawnBlossom(const BlossomSpawnData& spawn);  // Does not check IsPositionValidSpawn.
    std::optional<TimeSpan> TryRestartBlossom(GridVector cell);
    void NoteOffered(GridVector cell);
    // Claims a blossom that still blooms. A wilted blossom is removed if `allowRemoval` is true. Otherwise the player
    // gets the offer to let it bloom again.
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
    // Blossoms that came while a time skip was shown; they begin to bloom when it is over.
    std::vector<GridVector> _newcomers;
};
