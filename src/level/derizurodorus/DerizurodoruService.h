#pragma once
#include <algorithm>

#include "core/save/data/DerizurodoruLevelData.h"
#include "level/derizurodorus/BlossomPlaces.h"

class ConfigService;
class GameStateService;
class ITimeService;
class ObstacleController;
class ObstacleFactory;
class PlayerLevels;
class SystemUnlockingService;
struct ObstacleDestroyedEvent;

struct BlossomSummary : DerizurodoruInstance {
    std::string ToString() const;
};

// The derizurodorus of the level: blossoms that grow on obstacles for a while, and pay a chest to who digs up to them
// in time. It keeps their records, and says when one comes, wilts, blooms again and goes. Each is known by its cell.
class DerizurodoruService : public Living, public Startable {
public:
    DerizurodoruService();
    void Start() override;

    bool IsEnabled() const;
    int Count() const { return _levelData ? int(_levelData->Instances.size()) : 0; }
    GridVector operator[](int index) const { return _levelData->Instances.at(size_t(index))->Location; }
    std::optional<BlossomSummary> TryGetBlossomSummary(GridVector cell) const;
    std::optional<TimeSpan> TryGetRemainingTime(GridVector cell) const;  // below 0 when it is over

    bool IsClaimable(GridVector cell) const;  // reached in time
    bool IsWilted(GridVector cell) const;

    bool IsPositionValidSpawn(GridVector cell) const;
    std::optional<BlossomSpawnData> TryGetSpawnOption();
    bool TrySpawnBlossom(const BlossomSpawnData& spawn);  // on any obstacle
    std::optional<TimeSpan> TryRestartBlossom(GridVector cell);
    void NoteOffered(GridVector cell);
    // Claims one that blooms. One that has wilted is given up if that is allowed, and else offered again.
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
    Inject<PlayerLevels> _playerLevels;
    Inject<ITimeService> _timeService;
    Inject<GameStateService> _gameState;
    Inject<IPathfinder> _pathfinder;
    Inject<IGridStateInfoProvider> _grid;
    Inject<ObstacleFactory> _obstacleFactory;
    Inject<ObstacleController> _work;
    const DerizurodoruSettings& _settings;
    BlossomPlaces _places;
    Saved<DerizurodoruLevelData> _levelData;
    std::vector<GridVector> _newcomers;  // came while a time skip was shown, and begin to bloom when that is over
};
