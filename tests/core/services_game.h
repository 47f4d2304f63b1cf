/*
 * Builds a test game on a data folder, with the save, clock, campaign and session services
 * registered in one scope. The constructor completes the scope, and the accessors then fetch the
 * services from it. A test that needs the player's data calls loadSave() first, since account()
 * reads through the save data chosen there.
 */
#pragma once
#include "backend/backend_game.h"
#include "backend/game/CloudSave.h"
#include "backend/game/TollmarkPlayfabService.h"
#include "core/application/ApplicationService.h"
#include "core/config/ActiveCampaign.h"
#include "core/config/ConfigService.h"
#include "core/save/CampaignProgress.h"
#include "core/save/PlayerCurrencies.h"
#include "core/save/PlayerDataService.h"
#include "core/time/TimeService.h"
#include "outside/DeviceClock.h"
#include "presentation/input/GameStateService.h"

// A game with the core services that the others depend on: save, clock, game states and settings.
struct ServicesGame : BackendGame {
    // Every registration has to come before scope.build(), which closes the list. The second type
    // on some lines is the interface of that service.
    explicit ServicesGame(const TemporaryFolder& data) : BackendGame(data) {
        scope.eager<ActiveCampaign>();
        scope.eager<ConfigService>();
        scope.eager<ApplicationService, IApplicationService>();
        scope.eager<PlayerDataService, IPlayerDataService>();
        scope.eager<PlayerCurrencies>();
        scope.eager<CampaignProgress>();
        scope.eager<TimeService, ITimeService>();
        scope.eager<TollmarkPlayfabService, IBackendSessionInfo>();
        scope.service<CloudSave, ICloudSave>();
        scope.eager<GameStateService>();
        scope.build();
    }
    PlayerDataService& player() { return scope.get<PlayerDataService>(); }
    PlayerCurrencies& purse() { return scope.get<PlayerCurrencies>(); }
    CampaignProgress& progress() { return scope.get<CampaignProgress>(); }
    TimeService& time() { return scope.get<TimeService>(); }
    int64_t deviceTicks() { return scope.get<DeviceClock>().UtcTicks(); }

    // Loads the save the same way as the program does at startup.
    AccountData& loadSave() {
        // The order matters: the local file is read first, and only then is a save chosen or a new
        // one made. A false result ends the test with an error here, before account() dereferences
        // the save data.
        wait(player().LoadLocalSaveFile());
        if (!wait(player().SetNewOrGetSaveDataIfNull())) throw Error("no save could be chosen");
        return account();
    }
    // The id is only stored as the next one until ActivateNext() makes it current, so both calls
    // are needed.
    void enter(std::string campaign) {  // switches the campaign, as loading a level does
        scope.get<ActiveCampaign>().SetNextId(std::move(campaign));
        scope.get<ActiveCampaign>().ActivateNext();
    }
    AccountData& account() { return *player().GetSaveData()->PlayerAccountData; }
};
