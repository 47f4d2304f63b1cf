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

// Keeps the player's live offers while a level runs: it starts them by progress and by the calendar, and ends them.
// OffersUpdatedEvent follows every change, except that RemoveOffer and RemoveFinished leave it to their caller.
// OfferPopups shows the offers, and OfferSeller sells them.
class OffersService : public LivingObject, public IShopOffersInfo {
public:
    OffersService();

    bool Initialized() const { return _initialized; }  // false until offers are unlocked
    bool OffersLoaded() const { return _offersLoaded; }
    bool AreHeld() const { return !_holds.empty(); }  // see OfferScheduleHold

    ActiveOffers AllActiveOffers;
    std::vector<SharedOffer> OneTimeOffersPending;  // each stays until its popup was seen and has closed

    std::vector<SharedOffer> LiveOffers() const;  // a copy of both lists, as a loop over the offers may change them
    SharedOffer GetOfferInstance(std::string_view offerID) const;  // null when the offer is not live
    // Returns the saved offers of the main game, the event and the calendar, wherever the player is. The campaigns'
    // expired offers are among them, the latest first.
    std::vector<Saved<OfferSaveData>> AllRecords() const;
    std::vector<SharedOffer> OffersInShop() const;  // the other offers have a side button, or come in popups
    bool HasOffersInShop() const override;
    std::string GetNextOfferExpires() const override;

    // Starts an offer for another feature, unless it is live or was used before.
    void AddManualOffer(const OfferData& offerData, bool hasExpiration, int minsToExpire);
    void RemoveOfferByIDAndAllowToReactivate(const std::string& offerID, OfferTypes type);
    void AllowToTriggerAgain(const std::string& offerID);
    void SaveCampaignOfferUsed(const OfferData& offerData);
    void RemoveOffer(SharedOffer offer);  // does nothing for an offer that was removed before
    void RemoveFinished();
    void AnnounceAndSave(std::string source, bool endOfFrame = false);

    // These functions are for a player who lacks gems. They bring an offer that is a better deal than the gem pack.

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
    bool LacksCard(const OfferData& offerData) const;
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
    std::vector<SharedOffer> _resting;  // see AddNewOffer
    std::vector<int> _holds;            // the numbers of the holds that are taken
    bool _initialized = false, _offersLoaded = false;
};
