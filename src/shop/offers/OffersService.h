#pragma once
#include "engine/base/scope.h"
#include "shop/api/IShopOffersInfo.h"
#include "shop/offers/OfferInstance.h"
#include "shop/offers/OfferSettings.h"

class ActiveCampaign;
class CampaignProgress;
class CardService;
class CohortingService;
class ConfigService;
class IGridStateInfoProvider;
class IIncomeGeneratorInfoProvider;
class IPlayerDataService;
class OfferCalendar;
class SystemUnlockingService;
struct ActivationFromUiEvent;
struct OffersDebugCalendarData;

// Owns the player's live offers while a level runs. Starts them based on progress and the calendar, and ends them.
// Changes publish OffersUpdatedEvent, but RemoveOffer and RemoveFinished leave that to the caller. OfferPopups opens
// the offers' popups, and OfferSeller sells the offers.
class OffersService : public LivingObject, public IShopOffersInfo {
public:
    OffersService();

    bool Initialized() const { return _initialized; }  // false until offers are unlocked
    bool OffersLoaded() const { return _offersLoaded; }
    bool AreHeld() const { return !_holds.empty(); }  // see OfferScheduleHold

    ActiveOffers AllActiveOffers;
    std::vector<SharedOffer> OneTimeOffersPending;  // removed once their popup has been seen and closed

    std::vector<SharedOffer> LiveOffers() const;                   // a copy, so offers can be removed during iteration
    SharedOffer GetOfferInstance(std::string_view offerID) const;  // null when the offer is not live
    // Returns the save records of offers in the main campaign, the calendar and the event, no matter which campaign is
    // being played. Includes expired campaign offers, most recent first.
    std::vector<Saved<OfferSaveData>> AllRecords() const;
    std::vector<SharedOffer> OffersInShop() const;  // other offers appear as side buttons or in popups
    bool HasOffersInShop() const override;
    std::string GetNextOfferExpires() const override;

    // Starts an offer on behalf of another feature, unless it is already live or was used before.
    void AddManualOffer(const OfferData& offerData, bool hasExpiration, int minsToExpire);
    void RemoveOfferByIDAndAllowToReactivate(const std::string& offerID, OfferTypes type);
    void AllowToTriggerAgain(const std::string& offerID);
    void SaveCampaignOfferUsed(const OfferData& offerData);
    void RemoveOffer(SharedOffer offer);  // no-op if the offer was already removed
    void RemoveFinished();
    void AnnounceAndSave(std::string source, bool endOfFrame = false);

    // These functions manage the special offer for a player who is short of gems. It is shown next to a gem pack.

    SharedOffer TryGetActiveGemOffer(const IAPData& linkedGemIAP) const;
    void TryTriggerNewGemBridgeOffer(const IAPData& linkedGemIAP);

    // These functions are for testers.

    void ResetToDebugCalendar(const OffersDebugCalendarData& request);
    void ForceShowNextWeeklyOffer();

private:
    bool IsInShop(const SharedOffer& offer) const;
    void InitOffers();
    void InitCampaignOffers();
    void TakeBackExpired();
    void InitScheduleOffers();
    void OnTimerUpdated();
    int Level() const;
    bool LacksReward(const OfferData& offerData) const;
    void AddNewOffer(bool isScheduledOffer, const OfferData& offerData, const Saved<OfferSaveData>& saveData);
    void StartCampaignOffer(const OfferData& offerData, std::optional<int> minsToExpire = {});
    bool IsLiveOrUsed(const std::string& offerID) const;
    void CheckNewCampaignOfferTriggered(const std::string& factoryID);
    void CheckOfferTriggeredFromFactories(const ActivationFromUiEvent& activation);
    void ForceStageOffer(const std::string& offerID);
    bool UpdateScheduleOffers();
    bool UpdateActiveOffers();

    Inject<CardService> _cardService;
    Inject<CohortingService> _cohortingService;
    Inject<ConfigService> _configService;
    Inject<IPlayerDataService> _playerDataService;
    Inject<CampaignProgress> _campaignProgress;
    Inject<ActiveCampaign> _activeCampaign;
    Inject<ITimeService> _timeService;
    Inject<OfferCalendar> _calendar;
    Inject<SystemUnlockingService> _systemUnlockingService;
    InjectFromLevel<IGridStateInfoProvider> _grid;
    InjectFromLevel<IIncomeGeneratorInfoProvider> _incomeGenerators;

    const OfferSettings& _offerSettings;
    const GlobalOfferSettings& _globalSettings;
    Saved<CampaignOffersSaveData> _campaignOffersSaveData;
    std::vector<SharedOffer> _resting;  // offers that are hidden because they lack a reward
    std::vector<int> _holds;            // ids of the active OfferScheduleHolds
    bool _initialized = false, _offersLoaded = false;
};
