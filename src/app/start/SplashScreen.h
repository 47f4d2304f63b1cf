#pragma once
#include "engine/base/scope.h"
#include "ui/panels/UIPanel.h"

class AddressableGroups;
class ErrorLogger;
class FillBar;
class IAPService;
class Label;
class TollmarkPlayfabService;
class UILocLabelTextMesh;

// Covers everything while the game starts or changes between levels and mini-games, and shows how far that is. When the
// start takes too long, it finds out why and tells the player.
class SplashScreen : public UIPanel {
public:
    static inline PerGame<int> CurrentLoadingStep = 0;  // of LastLoadingStep
    static constexpr int LastLoadingStep = 12;
    static float LoadingProgress();  // from 0 to 1

protected:
    void OnInit() override;
    void OnTurnOn() override;
    void Update() override;

    Ref<FillBar> _loadingBar;
    Ref<UILocLabelTextMesh> _loadingProgressInfoText;  // what is being done
    Ref<Label> _versionText;
    Ref<Label> _playfabText;  // the player's id, for support

private:
    Task<> ShowPlayerId();
    void ShowStep();
    void WatchTheStart();

    int _shownStep = -1;
    double _errorTimer = 0;
    bool _someThingWentWrong = false;  // and the player knows it

    Inject<AddressableGroups> _addressableGroups;
    Inject<ErrorLogger> _errorLogger;
    Inject<IAPService> _iapService;
    Inject<TollmarkPlayfabService> _tollmarkPlayfabService;
};
