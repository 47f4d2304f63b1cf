#pragma once
#include <string>

#include "core/time/DateTime.h"
#include "engine/base/scope.h"
#include "engine/data/content.h"

class ActiveCampaign;
class ConfigService;
class Doorkeeper;
class GameStateService;
class IAdsService;
class IPlayerDataService;
class ITimeService;
class PlayerLevels;
class StagedOfferService;
struct AccountData;
struct IAPStagedOffer;
struct StagedOfferUpdatedEvent;

// Decides when the popup that removes the ads comes unasked: at each level that an offer names, until it was seen
// there, at a start while the staged offer runs, and when that one changes its stage.
class RemoveAdsOfferService : public Living {
public:
    RemoveAdsOfferService();
    void NoteSeen(const std::string& offerId);  // that has come unasked; empty for no certain offer

private:
    std::string NextOfferOfLevel() const;  // that was not seen; else empty
    DateTime NextTime() const;             // after some peace from offers of this kind
    void AnnounceOfferOfLevel();
    void ShowOfferOfLevel();
    void TestInitialAdsDisplay();
    void StagedOfferUpdatedCallback(const StagedOfferUpdatedEvent& update);
    void AnnounceStage();
    void ShowStage();
    bool CanOfferStage() const;
    AccountData& Account() const;

    Inject<ConfigService> _configService;
    Inject<IAdsService> _adsService;
    Inject<IPlayerDataService> _playerDataService;
    Inject<PlayerLevels> _playerLevels;
    Inject<ActiveCampaign> _activeCampaign;
    Inject<ITimeService> _timeService;
    Inject<GameStateService> _gameStateService;
    Inject<Doorkeeper> _doorkeeper;
    Inject<StagedOfferService> _stagedOfferService;
    const Asset<IAPStagedOffer>& _stagedOffer;  // none: nothing is offered in stages
};
