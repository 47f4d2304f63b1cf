#pragma once
#include <map>

#include "collections/achievements/GooglePlayLevelUpServiceSettings.h"
#include "collections/achievements/PlayGamesLevelUpBackend.h"
#include "core/application/InjectFromLevel.h"
#include "core/save/data/Record.h"
#include "engine/base/task.h"

class AchievementBanner;
class ConfigService;
class IPlayerDataService;
class ObstacleFactory;
class SystemUnlockingService;
struct AllCardSaveData;
struct LevelLoadedEvent;
struct ObstacleDestroyedEvent;
struct PlatformAchievement;
struct WorkersMergedEvent;
struct WorkerSpawnedEvent;

// Reports achievement progress and stat events to the games platform, and shows a banner for each unlocked achievement.
// The progress is stored by the platform, not in the save.
class GooglePlayLevelUpService : public LivingObject {
public:
    GooglePlayLevelUpService();

    const GooglePlayLevelUpServiceSettings& Settings() const { return _settings; }
    // The number of completed steps, as last calculated from the save or loaded from the platform.
    int& CurrentStep(const LevelUpAchievement& achievement) { return _currentSteps[achievement.achievementID]; }
    void Validate(const LevelUpAchievement& achievement, const PlatformAchievement& remote);
    AchievementBanner* Banner() const { return _banner.get(); }  // null until an achievement is unlocked

private:
    void Register();
    Task<> InitializeAsync();
    void ShowBanner(const PlatformAchievement& unlocked);

    void OnLevelLoaded(const LevelLoadedEvent& level);
    void OnWorkerSpawned(const WorkerSpawnedEvent& worker);
    void OnWorkersMerged(const WorkersMergedEvent& merge);
    void OnObstacleDestroyed(const ObstacleDestroyedEvent& obstacle);
    void CountCards();
    void CountWumbles();
    void CountOutfits();

    void Increment(AchievementKinds kind);
    void SetCount(AchievementKinds kind, int64_t count);
    bool Reports(StatEventKinds kind) const;

    Inject<Scope> _scope;
    Inject<ConfigService> _configService;
    Inject<IGamesPlatform> _platform;
    Inject<IPlayerDataService> _playerDataService;
    InjectFromLevel<ObstacleFactory> _obstacleFactory;
    InjectFromLevel<SystemUnlockingService> _systemUnlockingService;
    const GooglePlayLevelUpServiceSettings& _settings;
    PlayGamesLevelUpBackend _backend;
    std::map<std::string, int> _currentSteps;  // completed steps by achievement ID
    Saved<AllCardSaveData> _cards;             // the saved cards of the current campaign
    Ref<AchievementBanner> _banner;
};
