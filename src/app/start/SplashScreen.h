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

// Covers everything while the game starts or changes between levels and mini-games, and shows how far that is. When the
// start takes too long, it finds out why and tells the player.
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
    Ref<UILocLabelTextMesh> _loadingProgressInfoText;  // says what is being done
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
    std::string _miniGameText;  // announces the mini-game that is being loaded; empty for a level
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
