#pragma once
#include "engine/base/scope.h"
#include "engine/base/task.h"

class ActiveCampaign;
class AddressableGroups;
class AudioService;
class CameraController;
class CohortingService;
class ConfigService;
class DateTime;
class IncomeGeneratorFactory;
class IPlayerDataService;
class LevelBuilder;
class LevelGridState;
class LevelSimulation;
class LevelStartRewards;
class LTEEnding;
class LTEReminderBadgeService;
class NetworkCheck;
class PlayerLevels;
class SDKLauncher;
class SystemUnlockingService;
class TimeService;
class TollmarkUIPanelService;
struct CampaignData;
struct LevelLayout;
struct LevelLayoutSet;

// Begins the level: builds it, gives it the save, and settles the time that the player was away. All services of the
// level live in its scope; LevelEnd ends it.
class MiningGameService : public Living, public Startable {
public:
    static void BuildScope(Scope& scope);
    MiningGameService();
    void Start() override { run(StartLevel()); }
    void end() override;

    static inline PerGame<bool> FirstTimeLoaded = false;  // a level has begun since the program's start

private:
    struct Entry {
        const LevelLayout& level;
        bool isFirst;         // into this level
        bool followsAnother;  // which has been completed
    };

    // In MiningGameStart.cpp.
    Task<> StartLevel();
    Task<> LoadContent();
    Entry BuildLevel();  // and gives it the save
    void BeginPlay(const Entry& entry);
    Task<> ShowLevel(Entry entry);
    LevelLayout& ChooseLevel(const LevelLayoutSet& levels);
    void EnterForTheFirstTime(const LevelLayout& layout);
    void ReportFirstStart();
    Task<> Nothing() { co_return; }

    // In MiningGameTimeAway.cpp.
    Task<bool> SettleTimeAway();  // whether the boost's catch-up has shown it
    Task<> CatchUp(DateTime lastSeen, double secondsAway);

    CampaignData& Campaign();

    Ref<CameraController> _cameraController;
    Inject<ActiveCampaign> _activeCampaign;
    Inject<AddressableGroups> _addressableGroups;
    Inject<AudioService> _audioService;
    Inject<CohortingService> _cohortingService;
    Inject<ConfigService> _configService;
    Inject<IPlayerDataService> _playerDataService;
    Inject<PlayerLevels> _playerLevels;
    Inject<IncomeGeneratorFactory> _incomeGeneratorFactory;
    Inject<LTEEnding> _eventEnding;
    Inject<LTEReminderBadgeService> _lteReminderBadgeService;
    Inject<LevelBuilder> _levelBuilder;
    Inject<LevelGridState> _levelGridState;
    Inject<LevelSimulation> _simulation;
    Inject<LevelStartRewards> _startRewards;
    Inject<NetworkCheck> _networkCheck;
    Inject<SDKLauncher> _sdkLauncher;
    Inject<SystemUnlockingService> _systemUnlockingService;
    Inject<TimeService> _timeService;
    Inject<TollmarkUIPanelService> _panelService;
};
