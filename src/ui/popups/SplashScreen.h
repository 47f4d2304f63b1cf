#pragma once
#include "engine/scope.h"
#include "ui/panels/UIPanel.h"

class AddressableGroups;
class ErrorLogger;
class IAPService;
class Label;
class TollmarkPlayfabService;

// Covers everything while the game starts or changes between levels and mini-games; a LoadingBar in it shows how far
// that is. When it takes too long, the splash screen finds out why and tells the player.
class SplashScreen : public UIPanel {
public:
    static inline PerGame<int> CurrentLoadingStep = 0;  // of LastLoadingStep
    static constexpr int LastLoadingStep = 12;
    static float LoadingProgress();  // from 0 to 1

protected:
    void OnInit() override;
    void OnTurnOn() override;
    void Update() override;

    Ref<Label> _versionText;
    Ref<Label> _playfabText;  // the player's id, for support

private:
    Task<> ShowPlayerId();
    void WatchTheStart();

    double _errorTimer = 0;
    bool _someThingWentWrong = false;  // and the player knows it

    Inject<AddressableGroups> _addressableGroups;
    Inject<ErrorLogger> _errorLogger;
    Inject<IAPService> _iapService;
    Inject<TollmarkPlayfabService> _tollmarkPlayfabService;
};
