#pragma once
#include "app/level/LevelSetup.h"

class ActiveCampaign;
class CameraController;
class IPlayerDataService;
class LevelGridState;
class LevelSimulatorAdapter;
class LTEEnding;
class NetworkCheck;
class OfflineProgressService;
class SDKLauncher;
class TimeService;
class TollmarkUIPanelService;

// Begins the level, step by step: LevelSetup builds it, then it is shown, and OfflineProgressService settles the time
// since the last play. LevelCompletion ends it.
class MiningGameService : public LivingObject, public Startable {
public:
    static void BuildScope(Scope& scope);  // adds all services of the level; see MiningGameScope.cpp
    MiningGameService();
    void Start() override { run(StartLevel()); }
    void end() override;

    static inline PerGame<bool> FirstTimeLoaded = false;  // whether a level has begun since the program's start

private:
    Task<> StartLevel();
    void BeginPlay(const LevelSetup::Entry& entry);
    Task<> ShowLevel(LevelSetup::Entry entry);
    void ReportFirstStart();
    Task<> Nothing() { co_return; }

    Ref<CameraController> _cameraController;
    Inject<ActiveCampaign> _activeCampaign;
    Inject<IPlayerDataService> _playerDataService;
    Inject<LTEEnding> _eventEnding;
    Inject<LevelGridState> _levelGridState;
    Inject<LevelSetup> _setup;
    Inject<LevelSimulatorAdapter> _simulatorAdapter;
    Inject<OfflineProgressService> _offlineProgress;
    Inject<NetworkCheck> _networkCheck;
    Inject<SDKLauncher> _sdkLauncher;
    Inject<TimeService> _timeService;
    Inject<TollmarkUIPanelService> _panelService;
};
