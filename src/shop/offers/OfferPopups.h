#pragma once
#include "core/text/LocID.h"
#include "engine/base/scope.h"

class ConfigService;
class GameStateService;
class ITimeService;
class OfferInstance;
class OffersService;
class SalesTurn;
struct GlobalOfferSettings;

// Opens the popups of offers by themselves while the player is free: of each new one after its delay, and of some once
// more before they end.
class OfferPopups : public Living {
public:
    OfferPopups();

    static void ShowOfferPopup(const OfferInstance& offer, LocID overrideTitle = {}, LocID overrideSubTitle = {});
    void ForceShowNextPopup() { _offersToShowTimer = 60; }  // for testers

private:
    void OnTimerUpdated();
    bool TryShowNewPopup();
    void TryShowLastChancePopup();

    Inject<ConfigService> _configService;
    Inject<GameStateService> _gameStateService;
    Inject<SalesTurn> _salesTurn;
    Inject<ITimeService> _timeService;
    Inject<OffersService> _offersService;
    const GlobalOfferSettings& _settings;
    double _offersToShowTimer = 0;  // seconds in which the player was free and a popup waited
};
