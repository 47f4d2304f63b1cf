#include "app/minigame/MiniGameService.h"

#include "abilities/framework/DummyAbilityService.h"
#include "analytics/api/FireBaseEvents.h"
#include "app/api/GameModeMessages.h"
#include "collections/outfits/PetOutfitsService.h"
#include "collections/wumbles/MetaWumbleService.h"
#include "core/save/CampaignProgress.h"
#include "core/save/IPlayerDataService.h"
#include "core/time/GameStateMessages.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "debug/DebugInitializer.h"
#include "debug/autoplayer/AutoPlayerInMiniGame.h"
#include "engine/base/error.h"
#include "engine/base/log.h"
#include "engine/scene/prefab.h"
#include "minigames/MiniGameManager.h"
#include "rewards/RewardsInstaller.h"
#include "rewards/granting/RewardGrantingService.h"
#include "tutorial/FTUEService.h"

void MiniGameService::BuildScope(Scope& scope, const MiniGameSourceData& miniGame) {
    scope.service<MiniGameSourceData>();
    scope.get<MiniGameSourceData>() = miniGame;

    scope.eager<SystemUnlockingService>();
    scope.eager<MetaWumbleService, IMetaWumbleInfo>();
    InstallRewards(scope);
    scope.eager<PetOutfitsService, IPetOutfits>();
    scope.eager<RewardGrantingService, IRewardGrantingService>();
    scope.eager<DummyAbilityService, IAbilityService>();
    scope.eager<FTUEService, IFTUEService>();
    scope.eager<MiniGameService>();
    scope.eager<AutoPlayerInMiniGame>();
    scope.eager<MiniGameDebugInitializer>();
}

Task<> MiniGameService::StartOrMoveOn() {
    try {
        co_await StartAsync();
    } catch (const std::exception& error) {
        logError("The mini-game after {} cannot start: {}", _miniGameSourceData->MiniGameSourceMap, error.what());
        if (_miniGameSourceData->EndsLevel) _campaignProgress->MarkCurrentLevelCompleted();
        publish(LoadMiningGameEvent());
    }
}

Task<> MiniGameService::StartAsync() {
    const Asset<BaseMiniGameSettings>& settings = _miniGameSourceData->BaseMiniGameSettings;
    FireBaseEvents::LogBreadCrumb("Custom: Enter_MiniGame_" + settings.name());
    if (!settings) throw Error("none is named");
    auto* manager = spawn(settings->MiniGameManager, *_scope).get<MiniGameManager>();
    if (!manager) throw Error("'{}' has no MiniGameManager", settings->MiniGameManager);
    _scope->existing(*manager);

    _playerDataService->LoadLevelData();
    manager->SetGameSettings(*_miniGameSourceData);
    co_await manager->LoadMiniGame();
    const bool isRunner = manager->MiniGameType() == MiniGameTypes::RevUvoduzu;
    publish(UpdateGameStateEvent{.GameState = isRunner ? GameStateTypes::MiniGame_RevUvoduzu
                                                       : GameStateTypes::MiniGame_JubbleDrop});
}
