#pragma once
#include <memory>

#include "core/save/data/Record.h"
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "presentation/api/InputBlocks.h"

class ActiveCampaign;
class AddressableGroupDownloader;
class AudioService;
class CameraController;
class CohortingService;
class ConfigService;
class DebugInitializer;
class IAPService;
class LTEEnding;
class NetworkCheck;
class PlayerDataService;
class Preferences;
class RemoteConfigService;
class TimeService;
class TollmarkLaunchAllExternalTools;
class TollmarkPlayfabService;
class TollmarkUIPanelService;
struct BackendLostEvent;
struct LoadMiniGameEvent;
struct LoadMiningGameEvent;
struct MiniGameSourceData;

// Runs the startup sequence, and owns the scope of the current level or mini-game.
class GameController : public LivingObject, public Startable {
public:
    void Start() override { run(StartAsync()); }

private:
    Task<> StartAsync();
    Task<> StartAudio();
    Task<> EnableCamera();
    Task<> LoadSave();
    Task<bool> ReachBackend();
    void GoOnWithoutBackend(const BackendLostEvent&);
    Task<> TakeDeliveries();
    Task<> AskToTryAgain(const char* reason, bool (*isSolved)(const GameController& self));
    void CheckForPlayerAccountLinking();
    void ReEnterRunningEvent();

    Task<> LoadMiningGame(const LoadMiningGameEvent&);
    Task<> LoadMiniGame(const LoadMiniGameEvent& message);
    Task<> SwitchMode(std::optional<MiniGameSourceData> miniGame);
    Task<> DestroyCurrentScope();
    void StartMode(const std::optional<MiniGameSourceData>& miniGame);  // starts the level if `miniGame` is empty

    std::unique_ptr<Scope> _activeGameScope;
    bool _isSwitching = false;
    InputBlockerHolder _touchBlock;  // blocks touches while neither a level nor a mini-game runs

    Inject<Scope> _scope;
    Inject<ActiveCampaign> _activeCampaign;
    Inject<AddressableGroupDownloader> _groupDownloader;
    Inject<AudioService> _audioService;
    Inject<CameraController> _cameraController;
    Inject<CohortingService> _cohortingService;
    Inject<ConfigService> _configService;
    Inject<DebugInitializer> _debugInitializer;
    Inject<IAPService> _iapService;
    Inject<LTEEnding> _eventEnding;
    Inject<NetworkCheck> _networkCheck;
    Inject<PlayerDataService> _playerDataService;
    Inject<Preferences> _preferences;
    Inject<RemoteConfigService> _remoteConfigService;
    Inject<TimeService> _timeService;
    Inject<TollmarkLaunchAllExternalTools> _launcher;
    Inject<TollmarkPlayfabService> _tollmarkPlayfabService;
    Inject<TollmarkUIPanelService> _panelService;
};
