#include "minigames/MiniGameService.h"

#include "app/api/GameModeMessages.h"
#include "outside/CrashReport.h"

void MiniGameService::BuildScope(Scope& scope, const MiniGameSourceData& miniGame) {
    const auto* settings = miniGame.BaseMiniGameSettings.get();
    scope.get<ICrashReport>().LogBreadCrumb("Custom: Enter_MiniGame_" + (settings ? settings->name() : ""));
    scope.eager<MiniGameService>();
}

void MiniGameService::Start() { publish(LoadMiningGameEvent()); }
