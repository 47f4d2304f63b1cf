#pragma once
#include "engine/scope.h"
#include "engine/task.h"

class AddressableGroups;
class AudioService;
class CameraController;
class CohortingService;
class ConfigService;
class DateTime;
class ICrashReport;
class IPlayerDataService;
class IncomeGeneratorFactory;
class LevelBuilder;
class LevelGridState;
class NetworkCheck;
class SDKLauncher;
class SystemUnlockingService;
class TimeService;
class TollmarkUIPanelService;
struct CampaignData;
struct GateOpenedEvent;
struct LevelLayout;
struct LevelLayoutSet;

// Runs the level: builds it, gives it the save, settles the time that the player was away, and ends it when its last
// gate opens. All services of the level live in its scope.
class MiningGameService : public Living, public Startable {
public:
    static void BuildScope(Scope& scope);
    MiningGameService();
    void Start() override { run(StartLevel()); }
    void end() override;

    static inline PerGame<bool> FirstTimeLoaded = false;  // a level has begun since the program's start

private:
    // In MiningGameStart.cpp.
    Task<> StartLevel();
    Task<> LoadContent();
    LevelLayout& ChooseLevel(const LevelLayoutSet& levels);
    void UpdateLTEProgressionIndex(const LevelLayoutSet& levels, int levelIndex);
    void EnterForTheFirstTime(const LevelLayout& layout);
    void ReportFirstStart();
    Task<> Nothing() { co_return; }

    // In MiningGameTimeAway.cpp.
    Task<bool> SettleTimeAway();  // whether the boost's catch-up has shown it
    Task<> CatchUp(DateTime lastSeen, double secondsAway);

    // In MiningGameExit.cpp.
    void OnGateOpened(const GateOpenedEvent& gate);
    void ExitLevel();
    void CompleteLevel();

    CampaignData& Campaign();

    bool _levelStarted = false;  // until its end is celebrated
    Ref<CameraController> _cameraController;
    Inject<Scope> _scope;
    Inject<AddressableGroups> _addressableGroups;
    Inject<AudioService> _audioService;
    Inject<CohortingService> _cohortingService;
    Inject<ConfigService> _configService;
    Inject<ICrashReport> _crashReport;
    Inject<IPlayerDataService> _playerDataService;
    Inject<IncomeGeneratorFactory> _incomeGeneratorFactory;
    Inject<LevelBuilder> _levelBuilder;
    Inject<LevelGridState> _levelGridState;
    Inject<NetworkCheck> _networkCheck;
    Inject<SDKLauncher> _sdkLauncher;
    Inject<SystemUnlockingService> _systemUnlockingService;
    Inject<TimeService> _timeService;
    Inject<TollmarkUIPanelService> _panelService;
};
