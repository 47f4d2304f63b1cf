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

// Starts the level: LevelSetup builds it, then it is shown, and OfflineProgressService applies the offline progress.
// LevelCompletion ends the level.
class MiningGameService : public LivingObject, public Startable {
public:
    static void BuildScope(Scope& scope);  // registers the level's services; see MiningGameScope.cpp
    MiningGameService();
    void Start() override { run(StartLevel()); }
    void end() override;

    // whether a level has been started since the program was launched
    static inline PerGame<bool> FirstTimeLoaded = false;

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
