#pragma once
#include "engine/base/scope.h"
#include "engine/base/task.h"

class CampaignProgress;
class IPlayerDataService;
struct MiniGameSourceData;

// Creates a mini-game's services and its MiniGameManager, then starts the mini-game. If that fails, the mini-game is
// skipped.
class MiniGameService : public LivingObject, public Startable {
public:
    static void BuildScope(Scope& scope, const MiniGameSourceData& miniGame);
    void Start() override { run(StartOrMoveOn()); }

private:
    Task<> StartOrMoveOn();
    Task<> StartAsync();

    Inject<Scope> _scope;
    Inject<IPlayerDataService> _playerDataService;
    Inject<CampaignProgress> _campaignProgress;
    Inject<MiniGameSourceData> _miniGameSourceData;
};
