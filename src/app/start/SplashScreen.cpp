#include "app/start/SplashScreen.h"

#include <cmath>

#include "account/api/AccountPanelIds.h"
#include "app/api/GameModeMessages.h"
#include "backend/client/ServerService.h"
#include "backend/game/TollmarkPlayfabService.h"
#include "core/GameVersion.h"
#include "core/application/ErrorLogger.h"
#include "core/config/ActiveCampaign.h"
#include "core/config/ConfigService.h"
#include "core/save/CampaignProgress.h"
#include "core/time/GameStateMessages.h"
#include "core/util/NetworkCheck.h"
#include "engine/base/need.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/group.h"
#include "engine/canvas/label.h"
#include "engine/scene/prefab.h"
#include "events/api/LTESettings.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "outside/ConsentPlatform.h"
#include "presentation/assets/AddressableGroupDownloader.h"
#include "presentation/visuals/UIPopupsSettings.h"
#include "shop/purchases/IAPService.h"
#include "ui/api/SystemPopupMessages.h"
#include "ui/api/UiPanelIds.h"
#include "ui/panels/UIPanelService.h"
#include "ui/settings/UIScreensSettings.h"
#include "ui/widgets/AddressableImage.h"
#include "ui/widgets/FillBar.h"
#include "ui/widgets/ThemedHeadings.h"

CONTENT(SplashScreen, BASE(UIPanel), _loadingBar, _loadingProgressInfoText, _versionText, _playfabText,
        coldBoostLoadingScreen, gradientTop, gradientMid, gradientBot, lteGroupToggle, lteImage, _bannerTagUI,
        _lteDescription)

static constexpr int DownloadingStep = 10;                   // the step that shows the download percentage
static constexpr double errorAfter = 60, slowAfter = 120;    // seconds of waiting once all content has loaded
static constexpr Timing changeOfMode{2.3, Ease::InOutSine};  // fills the bar in about the time that switching takes

float SplashScreen::LoadingProgress() { return clamp(float(CurrentLoadingStep) / LastLoadingStep, 0.f, 1.f); }

void SplashScreen::OnInit() {
    _versionText->setText(GameVersion::VersionString());
    _playfabText->setText("");
    _errorLogger->SendErrorsToCrashlytics = true;
    run(ShowPlayerId());
    on([this](const LoadMiniGameEvent& message) { _miniGameText = TextFor(message.miniGameSourceData); });
    on([this](const LoadMiningGameEvent&) { _miniGameText = ""; });
}

std::string SplashScreen::TextFor(const MiniGameSourceData& miniGame) const {
    if (miniGame.Deaths > 0) return "MiniGame_OnceMore";
    const bool runs = MiniGameToBePlayed(miniGame.BaseMiniGameSettings, *_configService) == MiniGameTypes::RevUvoduzu;
    return runs ? "Loading_Runner" : "Loading_Board";
}

Task<> SplashScreen::ShowPlayerId() {
    co_await until([this] { return _tollmarkPlayfabService->IsInitialized && ServerService::HasUser(); });
    _playfabText->setText(ServerService::User().UserData.UserMasterId);
}

void SplashScreen::OnTurnOn() {
    SetCovering(true);
    _errorTimer = 0;
    _someThingWentWrong = false;
    publish(UpdateGameStateEvent{.GameState = GameStateTypes::SplashScreen});
    ShowLookOfCampaign();
    if (_shownStep != CurrentLoadingStep) return;
    // Switching between levels and mini-games has no loading steps, so the bar just fills over a fixed time.
    _loadingBar->SetAmount(0);
    _loadingBar->FillTo(1, changeOfMode);
    ShowText();
}

void SplashScreen::OnTurnOff() {
    _errorLogger->SendErrorsToCrashlytics = false;
    SetCovering(false);
}

// While the splash screen fades out, the game behind it is already drawn and takes touches.
void SplashScreen::SetCovering(bool covers) {
    Canvas& canvas = need(object().get<Canvas>());
    canvas.setCoversAll(covers);
    canvas.setTakesPresses(covers);
    if (covers) need(object().get<CanvasGroup>()).setAlpha(1);
}

void SplashScreen::ShowLookOfCampaign() {
    const std::string& campaign = _activeCampaign->NextId();
    // If the event is over, the main campaign is loaded instead.
    const bool isEvent = campaign != ConfigService::DEFAULT_ID && !_campaignProgress->IsEventOver();
    for (const Ref<SceneObject>& part : lteGroupToggle) part->setActive(isEvent);
    if (!isEvent) return;  // the elements below are hidden

    const auto paint = [](AddressableImage& gradient, const std::string& sprite, Color colour) {
        gradient.SetSprite(sprite);
        gradient.setColor(colour);
    };
    const auto& look = _configService->GetDynamicConfigOrEmpty<UIScreensSettings>(campaign);
    paint(*gradientTop, look.SplashScreen_GradientColor_Top_SpriteID, look.SplashScreen_GradientColor_Top);
    paint(*gradientMid, look.SplashScreen_GradientColor_Mid_SpriteID, look.SplashScreen_GradientColor_Mid);
    paint(*gradientBot, look.SplashScreen_GradientColor_Bot_SpriteID, look.SplashScreen_GradientColor_Bot);
    lteImage->setSprite(_configService->GetDynamicConfigOrEmpty<UIPopupsSettings>(campaign).SplashScreenSpriteId);
    _bannerTagUI->Refresh(campaign);
    if (const auto* event = _configService->GetDynamicConfig<LTESettings>(campaign)) {
        _bannerTagUI->SetBannerText(event->DisplayName);
        _lteDescription->Set(event->DescriptionName);
    }
}

void SplashScreen::Update() {
    if (_shownStep != CurrentLoadingStep || CurrentLoadingStep == DownloadingStep) ShowStep();
    if (!coldBoostLoadingScreen && !_someThingWentWrong && _groupDownloader->AllLoaded()) WatchTheStart();
}

void SplashScreen::ShowStep() {
    _shownStep = CurrentLoadingStep;
    _loadingBar->FillTo(LoadingProgress());
    ShowText();
}

void SplashScreen::ShowText() {
    if (!_miniGameText.empty()) return _loadingProgressInfoText->Set(LocID(_miniGameText));
    const float percent = std::ceil(_groupDownloader->DownloadProgressTotal() * 100);
    _loadingProgressInfoText->Set(
        {LocID(format("Loading_Step_zpiigoku_{:02}", _shownStep + 1)), {format("{:.0f}", percent)}});
}

void SplashScreen::WatchTheStart() {
    using namespace TollmarkPanelIds;
    const auto isShown = [this](PanelID id) { return PanelService().PanelIsActive(id); };
    if (isShown(POPUP_FORCE_UPDATE) || isShown(POPUP_TRY_AGAIN) || _consentPlatform->IsFormShown()) {
        _errorTimer = 0;  // the player can already see why loading has stopped
        return;
    }
    _errorTimer += Game::current().frameTime();
    if (_errorTimer < errorAfter) return;
    const bool hasNoBackend = !_tollmarkPlayfabService->IsInitialized && !_tollmarkPlayfabService->UnknownErrorPoppedUp;
    _someThingWentWrong = true;
    if (_groupDownloader->CanNotAccessAddressables() || hasNoBackend || !_iapService->StoreAvailable()) {
        publish(InternetNotReachableEvent());
    } else if (_errorLogger->HasErrorLogs()) {
        publish(UIShowErrorPopupEvent());
    } else if (_errorTimer >= slowAfter) {
        publish(SlowInternetEvent());
    } else {
        _someThingWentWrong = false;
    }
}
