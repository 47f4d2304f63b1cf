#pragma once
#include "engine/scope.h"
#include "engine/task.h"

class CameraController;
class ICrashReport;
class IPlayerDataService;
class NetworkCheck;
class TimeService;
class TollmarkUIPanelService;

// Runs the level. Until there are levels, it shows a quarry in which nothing changes.
class MiningGameService : public Living, public Startable {
public:
    static void BuildScope(Scope& scope);
    void Start() override { run(StartLevel()); }

private:
    Task<> StartLevel();

    Inject<Scope> _scope;
    Inject<CameraController> _cameraController;
    Inject<ICrashReport> _crashReport;
    Inject<IPlayerDataService> _playerDataService;
    Inject<NetworkCheck> _networkCheck;
    Inject<TimeService> _timeService;
    Inject<TollmarkUIPanelService> _panelService;
};
