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

// Decides when the popup that sells the game without ads opens by itself: in each level that an offer names, until the
// player has seen it there; and for the staged offer, when a level begins or the offer changes its stage.
class RemoveAdsOfferService : public Living {
public:
    RemoveAdsOfferService();
    // Call this when the player has seen the popup after it opened by itself. `offerId` is empty if the popup named no
    // offer.
    void NoteSeen(const std::string& offerId);

private:
    std::string NextOfferOfLevel() const;  // an offer for this level that the player has not seen yet; else empty
    DateTime NextTime() const;             // when the pause after the last such popup ends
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
    const Asset<IAPStagedOffer>& _stagedOffer;  // may be none; then nothing is offered in stages
};
