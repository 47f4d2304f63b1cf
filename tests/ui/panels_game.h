#pragma once
#include "account/reminders/PushNotificationService.h"
#include "account/survey/SurveyService.h"
#include "ads/without_ads.h"
#include "app/api/AppPanelIds.h"
#include "backend/cohorting/CohortingService.h"
#include "core/application/AndroidBackButtonService.h"
#include "core/application/ErrorLogger.h"
#include "core/config/CampaignSettings.h"
#include "core/services_game.h"
#include "core/time/GameStateMessages.h"
#include "engine/scene/prefab.h"
#include "engine/storage/content_downloader.h"
#include "engine/storage/http.h"
#include "events/lte/LTEEnding.h"
#include "hud/FlyOutController.h"
#include "hud/api/HudPanelIds.h"
#include "presentation/assets/AddressableGroupDownloader.h"
#include "presentation/camera/CameraController.h"
#include "presentation/haptics/HapticsService.h"
#include "rewards/chests/UnseenRewards.h"
#include "rewards/ui/screen/ChestRenderTextureController.h"
#include "shop/adfree/RemoveAdsPopupScheduler.h"
#include "shop/purchases/IAPService.h"
#include "shop/staged/StagedOfferService.h"
#include "ui/NewsScheduler.h"
#include "ui/TollmarkUIPanelService.h"
#include "ui/panels/UIPanelSettings.h"
#include "ui/settings/UISettings.h"

// A game with its real panels and the services that they need. Starts with the splash screen; playLevel() switches to
// the level.
struct PanelsGame : testing::Test {
    TemporaryFolder data;
    LogRecorder log;
    ServicesGame game{data};
    Scope& scope = game.scope;
    HttpClient http;
    ContentDownloader content{http, data.path() + "/content"};
    TollmarkUIPanelService& panels = start();

    TollmarkUIPanelService& start() {
        auto& config = scope.get<ConfigService>();
        config.AddGlobalScriptables(
            {Asset<UIPanelSettings>("settings/ui/UIPanelSettings"), Asset<UISettings>("settings/ui/UISettings"),
             Asset<AssetObject>("settings/shop/Purchases"), Asset<AssetObject>("settings/shop/StagedOffers"),
             Asset<AssetObject>("settings/backend/CohortSettings")});
        config.AddDynamicScriptables(Asset<CampaignSettings>("settings/app/MainCampaign")->GetAllScriptables(),
                                     ConfigService::DEFAULT_ID);
        scope.existing<CameraController>(*spawn("views/CameraRig", scope).get<CameraController>());
        scope.existing(*spawn("widgets/hud/FlyOuts", scope).get<FlyOutController>());
        scope.existing(*spawn("views/ChestRig", scope).get<ChestRenderTextureController>());
        scope.existing(content);
        scope.service<AddressableGroupDownloader>();
        scope.service<ErrorLogger>();
        InstallPurchases(scope);
        scope.service<CohortingService>();
        scope.service<LTEEnding>();
        scope.service<StagedOfferService>();
        scope.service<UnseenRewards>();
        scope.service<HapticsService>();
        scope.existing(http);
        scope.service<PushNotificationService>();
        scope.service<SurveyService>();
        scope.service<NoAds, IAdsService>();
        scope.service<AndroidBackButtonService>();
        scope.service<NewsScheduler>();
        scope.service<RemoveAdsPopupScheduler>();
        scope.service<TollmarkUIPanelService, UIPanelService>();
        return scope.get<TollmarkUIPanelService>();
    }
    void playLevel() {
        game.time().StartTickOnUpdate();
        publish(UpdateGameStateEvent{.GameState = GameStateTypes::MainGameplay});
        panels.Hide(TollmarkPanelIds::SPLASH_SCREEN);
        panels.Show(TollmarkPanelIds::HUD);
        game.game.run(0.5);
    }
};
