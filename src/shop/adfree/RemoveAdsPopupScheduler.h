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

// Opens the "remove ads" popup automatically. For an AdFreeOffer, it opens once in each of the offer's LevelsToShow.
// For the staged offer, it opens when a level starts or a reminder is due.
class RemoveAdsPopupScheduler : public LivingObject {
public:
    RemoveAdsPopupScheduler();
    // Call this when the player has seen a popup that opened automatically. `offerId` is the level-specific offer that
    // it showed, or empty.
    void NoteSeen(const std::string& offerId);

private:
    std::string NextOfferOfLevel() const;  // the id of an unseen offer for this level, or empty
    DateTime NextTime() const;             // when the popup's cooldown ends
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
    bool _owesStage = false;                    // whether the staged offer's popup is due
};
