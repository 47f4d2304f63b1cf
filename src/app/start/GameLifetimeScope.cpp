#include "app/start/GameLifetimeScope.h"

#include "account/gifts/GiftService.h"
#include "account/reminders/PushNotificationService.h"
#include "account/survey/AppReviewService.h"
#include "account/survey/SurveyService.h"
#include "ads/watching/TollmarkAdsService.h"
#include "analytics/AnalyticsInstaller.h"
#include "analytics/api/SDKLauncher.h"
#include "analytics/launch/TollmarkLaunchAllExternalTools.h"
#include "app/feedback/AudioEventsInterpreter.h"
#include "app/links/DeepLinkService.h"
#include "app/start/ClockCorrection.h"
#include "app/start/GameController.h"
#include "app/start/GameSettings.h"
#include "app/start/OperatorOrderCheck.h"
#include "app/start/RemoteUpdateNotifier.h"
#include "backend/cohorting/CohortingService.h"
#include "backend/game/CloudSave.h"
#include "backend/game/TollmarkPlayfabService.h"
#include "backend/remoteconfig/RemoteConfigService.h"
#include "collections/achievements/GooglePlayLevelUpService.h"
#include "core/application/AndroidBackButtonService.h"
#include "core/application/ApplicationService.h"
#include "core/application/LoadingTimeTracking.h"
#include "core/application/ServiceUtilities.h"
#include "core/config/ActiveCampaign.h"
#include "core/config/CampaignSettings.h"
#include "core/config/ConfigService.h"
#include "core/config/GlobalElementRegister.h"
#include "core/save/CampaignProgress.h"
#include "core/save/PlayerCurrencies.h"
#include "core/save/PlayerDataService.h"
#include "core/time/TimeService.h"
#include "core/util/NetworkCheck.h"
#include "debug/DebugInitializer.h"
#include "debug/DebugService.h"
#include "debug/autoplayer/SimulatorService.h"
#include "debug/autoplayer/TollmarkAutoPlayerService.h"
#include "debug/console/DebugOptionRegistry.h"
#include "engine/base/need.h"
#include "engine/platform/options.h"
#include "engine/scene/prefab.h"
#include "events/api/LTESettings.h"
#include "events/battlepass/BattlePassThemeSettings.h"
#include "events/lte/LTEEnding.h"
#include "hud/FlyOutController.h"
#include "presentation/audio/AudioService.h"
#include "presentation/camera/CameraController.h"
#include "presentation/camera/CameraInput.h"
#include "presentation/effects/particles/PfxSettings.h"
#include "presentation/haptics/HapticsService.h"
#include "presentation/input/GameStateService.h"
#include "presentation/input/InputService.h"
#include "rewards/chests/UnseenRewards.h"
#include "rewards/ui/screen/ChestRenderTextureController.h"
#include "shop/adfree/RemoveAdsPopupScheduler.h"
#include "shop/purchases/IAPService.h"
#include "shop/staged/StagedOfferService.h"
#include "ui/NewsScheduler.h"
#include "ui/TollmarkUIPanelService.h"
#include "ui/rigs/PetWumbleRewardRenderTextureController.h"
#include "ui/settings/UISettings.h"

// Called first, because other services look up their settings when they are created.
static void RegisterSettings(Scope& scope) {
    scope.service<ActiveCampaign>();
    scope.service<ConfigService>();
    auto& config = scope.get<ConfigService>();
    const Asset<GameSettings> settings("settings/app/GameSettings");
    config.AddGlobalScriptables({settings->GlobalSettings.begin(), settings->GlobalSettings.end()});
    // Skip a campaign whose file is broken; the error has already been logged.
    if (CampaignSettings* main = settings->MainCampaignSettings.get())
        config.AddDynamicScriptables(main->GetAllScriptables(), ConfigService::DEFAULT_ID);
    for (const Asset<CampaignSettings>& campaign : settings->AllLteCampaignSettings) {
        if (campaign && campaign->LTESettings)
            config.AddDynamicScriptables(campaign->GetAllScriptables(), campaign->LTESettings->LTEID);
    }
    for (const Asset<BattlePassThemeSettings>& theme : settings->AllBattlePassThemeSettings) {
        if (theme) config.AddDynamicScriptables({theme}, theme->BattlePassThemeId);
    }
    scope.existing(config.GetGlobalConfig<PfxSettings>());
}

static void RegisterCamera(Scope& scope) {
    SceneObject& rig = spawn("views/CameraRig", scope);
    rig.setActive(false);  // GameController activates the camera later.
    scope.existing<CameraController>(need(rig.get<CameraController>()));
    scope.existing<CameraInput, ICameraInputProvider>(need(rig.get<CameraInput>()));
}

// Registers the rigs that render characters and chests into textures, for use in panels.
static void RegisterRigs(Scope& scope) {
    const auto& settings = scope.get<ConfigService>().GetGlobalConfig<UISettings>();
    SceneObject& characters = spawn(settings.PetWumbleRewardRenderTextureControllerTemplate.Address, scope);
    scope.existing(need(characters.get<PetWumbleRewardRenderTextureController>()));
    scope.existing(need(spawn(settings.ChestRenderTextureTemplate.Address, scope).get<ChestRenderTextureController>()));
}

// Eager services are created in this order, except that a service's dependencies are created before it.
static void RegisterSingletons(Scope& scope) {
    scope.eager<GlobalElementRegister>();
    scope.eager<ApplicationService, IApplicationService>();
    scope.eager<AudioService>();
    scope.eager<AudioEventsInterpreter>();
    scope.eager<HapticsService>();
    scope.eager<TollmarkUIPanelService, UIPanelService>();
    scope.eager<DebugOptionRegistry>();
    scope.eager<DebugInitializer>();
    scope.eager<DebugService>();
    scope.eager<PlayerDataService, IPlayerDataService>();
    scope.eager<PlayerCurrencies>();
    scope.eager<CampaignProgress>();
    scope.eager<TimeService, ITimeService>();
    InstallPurchases(scope);
    scope.eager<TollmarkAdsService, IAdsService>();
    scope.eager<AndroidBackButtonService>();
    scope.eager<RemoteConfigService>();
    scope.eager<OperatorOrderCheck>();
    scope.eager<TollmarkPlayfabService, IBackendSessionInfo, IRemoteFeatureLocks>();
    scope.service<CloudSave, ICloudSave>();
    scope.eager<InputService>();
    scope.eager<GameStateService>();
    scope.eager<NewsScheduler>();
    scope.eager<RemoteUpdateNotifier>();
    scope.eager<ClockCorrection>();
    scope.eager<CohortingService>();
    scope.eager<DeepLinkService>();
    InstallAnalytics(scope);
    scope.eager<AppReviewService>();
    scope.eager<GiftService>();
    scope.eager<GooglePlayLevelUpService>();
    scope.eager<StagedOfferService>();
    scope.eager<LTEEnding>();
    InstallLauncher(scope);
    InstallAutoPlayer(scope);
    scope.eager<PushNotificationService>();
    scope.service<SurveyService>();
    scope.service<UnseenRewards>();
    scope.service<NetworkCheck>();
    scope.service<SDKLauncher>();
}

void GameLifetimeScope::Configure(Scope& scope) {
    LoadingTimeTracking::AllowLoadingTracking = true;
    LoadingTimeTracking::AddLoadingTime("Configure");
    LoadingTimeTracking::AddLoadingTime("RegisterSettings");
    RegisterSettings(scope);
    LoadingTimeTracking::AddLoadingTime("InstantiateAndRegisterComponents");
    RegisterCamera(scope);
    RegisterRigs(scope);
    scope.existing(need(spawn("widgets/hud/FlyOuts", scope).get<FlyOutController>()));
    LoadingTimeTracking::AddLoadingTime("RegisterSingletons");
    RegisterSingletons(scope);
    LoadingTimeTracking::AddLoadingTime("RegisterEntryPoint");
    scope.eager<RemoveAdsPopupScheduler>();
    scope.eager<GameController>();
    if (const auto* options = scope.find<ProgramOptions>(); options && options->simulate)
        scope.eager<SimulatorService>();
    ServiceUtilities::SetupRootProvider(scope);
}
