#pragma once
#include <string>

#include "core/time/DateTime.h"
#include "engine/base/scope.h"
#include "engine/data/content.h"

class ActiveCampaign;
class CampaignProgress;
class ConfigService;
class GameStateService;
class IAdsService;
class IPlayerDataService;
class ITimeService;
class NewsScheduler;
class StagedOfferService;
struct AccountData;
struct IAPStagedOffer;
struct StagedOfferUpdatedEvent;

// Lets the popup that sells the game without ads open by itself. An offer can open the popup in each level that the
// offer names, until the player has seen it there. The staged offer can open it when a level begins, and when
// StagedOfferService reminds the player of the offer.
class RemoveAdsPopupScheduler : public LivingObject {
public:
    RemoveAdsPopupScheduler();
    // Call this when the player has seen the popup after it opened by itself. `offerId` is empty if the popup showed no
    // offer of a level.
    void NoteSeen(const std::string& offerId);

private:
    std::string NextOfferOfLevel() const;  // an offer for this level that the player has not seen yet; else empty
    DateTime NextTime() const;             // when the pause after the last popup ends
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
    Inject<CampaignProgress> _campaignProgress;
    Inject<ActiveCampaign> _activeCampaign;
    Inject<ITimeService> _timeService;
    Inject<GameStateService> _gameStateService;
    Inject<NewsScheduler> _newsScheduler;
    Inject<StagedOfferService> _stagedOfferService;
    const Asset<IAPStagedOffer>& _stagedOffer;  // empty if there is no staged offer
    bool _owesStage = false;                    // whether the player has not seen the popup since AnnounceStage
};
