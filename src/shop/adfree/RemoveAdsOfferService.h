#pragma once
#include <deque>
#include <string>

#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "engine/data/content.h"

class ActiveCampaign;
class ConfigService;
class GameStateService;
class IAdsService;
class IPlayerDataService;
class ITimeService;
class PlayerLevels;
class SalesTurn;
class StagedOfferService;
struct AccountData;
struct IAPStagedOffer;
struct RemoveAdsOfferAnsweredEvent;
struct StagedOfferUpdatedEvent;

// Decides when the popup that removes the ads comes unasked: at each level that an offer names, until it was answered
// there, at a start while the staged offer runs, and when that one changes its stage. It waits until the player is in
// the level, and idle.
class RemoveAdsOfferService : public Living {
public:
    RemoveAdsOfferService();

private:
    void GenerateAdOffersToShow();
    void CheckToShowAdFreePopups();
    void NoteAnswer(const RemoveAdsOfferAnsweredEvent& answered);
    void TestInitialAdsDisplay();
    void StagedOfferUpdatedCallback(const StagedOfferUpdatedEvent& update);
    void ShowRemoveAdsPopup();  // in place of one that waits
    Task<> ShowWhenIdle();
    bool TakeTurnToSell();
    bool CanOfferStage() const;
    AccountData& Account() const;

    Inject<ConfigService> _configService;
    Inject<IAdsService> _adsService;
    Inject<IPlayerDataService> _playerDataService;
    Inject<PlayerLevels> _playerLevels;
    Inject<ActiveCampaign> _activeCampaign;
    Inject<ITimeService> _timeService;
    Inject<GameStateService> _gameStateService;
    Inject<SalesTurn> _salesTurn;
    Inject<StagedOfferService> _stagedOfferService;
    const Asset<IAPStagedOffer>& _stagedOffer;  // none: nothing is offered in stages
    std::deque<std::string> _iapOffersToShow;   // of this level
    bool _canShowAdOffers = false;              // a level runs
    Task<> _forcedPopup;
};
