#pragma once
#include "app/api/StartupProgress.h"
#include "engine/base/scope.h"
#include "ui/panels/UIPanel.h"

class ActiveCampaign;
class AddressableGroupDownloader;
class AddressableImage;
class BannerTagUI;
class CampaignProgress;
class ConfigService;
class ErrorLogger;
class FillBar;
class IAPService;
class IConsentPlatform;
class Label;
class Panorama;
class TollmarkPlayfabService;
class UILocLabelTextMesh;
struct MiniGameSourceData;

// The loading screen, shown at startup and when switching between levels and mini-games. If the startup takes too long,
// it tells the player the likely cause.
class SplashScreen : public UIPanel, public StartupProgress {
public:
    static float LoadingProgress();  // from 0 to 1

protected:
    void OnInit() override;
    void OnTurnOn() override;
    void OnTurnOff() override;
    void Update() override;

    bool coldBoostLoadingScreen = false;  // whether the panel only shows the progress, and reports no problems
    Ref<AddressableImage> gradientTop, gradientMid, gradientBot;
    std::vector<Ref<SceneObject>> lteGroupToggle;  // shown only in an event
    Ref<Panorama> lteImage;
    Ref<BannerTagUI> _bannerTagUI;
    Ref<UILocLabelTextMesh> _lteDescription;
    Ref<FillBar> _loadingBar;
    Ref<UILocLabelTextMesh> _loadingProgressInfoText;  // text for the current loading step or the upcoming mini-game
    Ref<Label> _versionText;
    Ref<Label> _playfabText;  // the player's id, for support

private:
    Task<> ShowPlayerId();
    void SetCovering(bool covers);
    void ShowLookOfCampaign();
    std::string TextFor(const MiniGameSourceData& miniGame) const;
    void ShowStep();
    void ShowText();
    void WatchTheStart();

    int _shownStep = -1;
    std::string _miniGameText;  // localisation key of the mini-game's loading text; empty for a level
    double _errorTimer = 0;
    bool _someThingWentWrong = false;  // true once a popup has told the player that something went wrong

    Inject<ActiveCampaign> _activeCampaign;
    Inject<AddressableGroupDownloader> _groupDownloader;
    Inject<ConfigService> _configService;
    Inject<IConsentPlatform> _consentPlatform;
    Inject<ErrorLogger> _errorLogger;
    Inject<IAPService> _iapService;
    Inject<CampaignProgress> _campaignProgress;
    Inject<TollmarkPlayfabService> _tollmarkPlayfabService;
};
