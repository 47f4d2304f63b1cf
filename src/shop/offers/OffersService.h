#pragma once
#include <map>

#include "core/time/RepeatingCalendar.h"
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "shop/api/IOffersService.h"
#include "shop/offers/OfferInstance.h"
#include "shop/offers/OfferSettings.h"

class CohortingService;
class ConfigService;
class GameStateService;
class GlobalElementRegister;
class IAPService;
class IGridStateInfoProvider;
class IIncomeGeneratorInfoProvider;
class Preferences;
class SystemUnlockingService;
class XsollaService;
struct ActivationFromUiEvent;

// One slot of the calendar; it is open from its start until just before its end.
struct OfferCalendarInfo {
    DateTime StartTime, EndTime;
    std::string OfferID;
    int DurationInMins = 0;
    bool IsOpen(DateTime now) const { return StartTime <= now && now < EndTime; }
};

// A calendar of short slots for testers. It holds in place of the real one while it is among the preferences.
struct OffersDebugCalendarData {
    static constexpr const char* PreferenceKey = "Debug_OfferCalendar_";
    DateTime StartDate;
    std::string OfferID, WeeklyStartingOfferID;  // the first of the slots, and of the weekly rotation
    int lteDurationInMins = 0;                   // of each slot
    FIELDS(StartDate, OfferID, WeeklyStartingOfferID, lteDurationInMins)
};

// Keeps the player's live offers while a level runs: it starts them by progress and by the calendar, ends them, opens
// their popups when the player is free, and sells them. OffersUpdatedEvent follows every change.
class OffersService : public Living, public IOffersService {
public:
    OffersService();

    bool Initialized() const { return _initialized; }  // not before offers are unlocked
    bool OffersLoaded() const { return _offersLoaded; }
    const struct GlobalOfferSettings& GlobalOfferSettings() const { return _globalSettings; }

    ActiveOffers AllActiveOffers;
    SharedOffer ActivelyShownOffer;  // set by its popup; meanwhile no offer starts by the calendar, ends or pops up

    const OfferData* TryGetOfferData(std::string_view offerID) const;
    SharedOffer GetOfferInstance(std::string_view offerID) const;  // also one that waits for its only showing
    bool HasActiveOffers() const override { return !AllActiveOffers.empty(); }
    std::string GetNextOfferExpires() const override;

    // For other features' own offers. One that is live or used is not added.
    void AddManualOffer(const OfferData& offerData, bool hasExpiration, int minsToExpire);
    void RemoveOfferByIDAndAllowToReactivate(const std::string& offerID, OfferTypes type);
    void SaveCampaignOfferUsed(const OfferData& offerData);
    void RemoveOffer(SharedOffer offer);  // nothing happens for one that has ended

    // For a player who lacks gems: a better deal in place of a gem pack.
    SharedOffer TryGetActiveGemOffer(const IAPData& linkedGemIAP) const;
    void TryTriggerNewGemBridgeOffer(const IAPData& linkedGemIAP);

    // The calendar: the slots that had not ended when it was last unrolled.
    std::vector<OfferCalendarInfo> OrderedCalendar;
    std::vector<OfferCalendarInfo> GetAllActiveScheduledOffer() const;

    // Sells one sub-offer in its own way. The purchase runs here, so it survives the view that asked for it.
    struct Purchase {
        SharedOffer Offer;
        int Index = 0;
        Vec3 SourcePosition;     // where its rewards fly from
        std::string CostAmount;  // the price as the view shows it
        std::string SourceID;    // the screen, for analytics
        Callback<> OnPurchased;
    };
    void BuyIAP(const Purchase& purchase);
    static void ShowOfferPopup(const OfferInstance& offer, LocID overrideTitle = {}, LocID overrideSubTitle = {});

    // For testers.
    void ResetToDebugCalendar(const OffersDebugCalendarData& request);
    void ForceShowNextWeeklyOffer();
    void ForceShowNextPopup() { _offersToShowTimer = 60; }

private:
    void InitOffers();
    void InitCampaignOffers();
    void OnTimerUpdated();
    int Level() const;
    void AnnounceAndSave(std::string source, bool endOfFrame = false);
    static Record<OfferSaveData> CreateOfferSaveData(const OfferData& offerData, DateTime startDate,
                                                     std::optional<int> minsToExpire = {});
    void AddNewOffer(bool isScheduledOffer, const OfferData& offerData, const Saved<OfferSaveData>& saveData);
    void StartCampaignOffer(const OfferData& offerData, std::optional<int> minsToExpire = {});
    bool IsLiveOrUsed(const std::string& offerID) const;
    void AllowToTriggerAgain(const std::string& offerID);
    void CheckNewCampaignOfferTriggered(const std::string& factoryID);
    void CheckOfferTriggeredFromFactories(const ActivationFromUiEvent& activation);
    void ForceStageOffer(const std::string& offerID);
    bool UpdateActiveOffers();

    // OffersServiceCalendar.cpp
    void LoadOfferCalendar();
    void BuildCalendar();
    const CohortedScheduleOffers* GetCohortedScheduleOffers(const OfferCohorts& cohorts) const;
    std::string KeepBegunChain(std::string offerID, DateTime start) const;
    void InitScheduleOffers();
    bool UpdateScheduleOffers();
    bool TryStartSlot(const OfferCalendarInfo& slot);
    const OfferData* TakeNextWeeklyOffer();
    const std::string& CalendarIDOf(const OfferSaveData& record) const;

    // OffersServiceSales.cpp
    bool TryShowNewPopup();
    void TryShowLastChancePopup();
    Task<> BuyInStore(Purchase purchase);
    bool CheckAffordable(const Purchase& purchase);
    void PurchaseConfirmed();
    void GrantAndCount(const Purchase& purchase);
    void OfferPurchased(SharedOffer offer, int index);
    void PendingPurchaseGiven(const std::string& iapID);
    void OnXsollaPurchased(const std::string& productID);

    Inject<CohortingService> _cohortingService;
    Inject<ConfigService> _configService;
    Inject<GameStateService> _gameStateService;
    Inject<GlobalElementRegister> _elements;
    Inject<IAPService> _iapService;
    Inject<IPlayerDataService> _playerDataService;
    Inject<ITimeService> _timeService;
    Inject<Preferences> _preferences;
    Inject<SystemUnlockingService> _systemUnlockingService;
    FromLevel<IGridStateInfoProvider> _grid;
    FromLevel<IIncomeGeneratorInfoProvider> _incomeGenerators;
    FromLevel<XsollaService> _xsollaService;

    const struct GlobalOfferSettings& _globalSettings;
    const OfferSettings& _offerSettings;
    std::map<std::string, const OfferData*, std::less<>> _allOfferData;
    const CohortedScheduleOffers* _cohortedScheduleOffers;  // may be null
    std::vector<std::string> _allWeeklyOfferIDs;
    UnrolledCalendar _calendarDates;

    Saved<CampaignOffersSaveData> _campaignOffersSaveData;
    Saved<ScheduledOfferSaveData> _scheduledOfferSaveData;
    std::vector<SharedOffer> _allOneTimeOffersPending;
    std::optional<Purchase> _awaitingConfirmation;
    double _offersToShowTimer = 0;  // seconds in which the player was free and a popup waited
    bool _initialized = false, _offersLoaded = false;
};
