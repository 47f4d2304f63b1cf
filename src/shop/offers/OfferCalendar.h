#pragma once
#include "core/application/InjectFromLevel.h"
#include "core/save/data/OfferSaveData.h"
#include "core/time/RepeatingCalendar.h"
#include "engine/base/scope.h"
#include "shop/offers/OfferSettings.h"

class CampaignProgress;
class CohortingService;
class ConfigService;
class IPlayerDataService;
class ITimeService;
class Preferences;
class StartedOfferChains;
class XsollaService;

// A time slot in the offer calendar. It includes StartTime, but not EndTime.
struct OfferCalendarInfo {
    DateTime StartTime, EndTime;
    std::string OfferID;  // the id of the offer, or the WeeklyCalendarID
    int DurationInMins = 0;
    const OfferData* Offer = nullptr;  // null for the weekly rotation
    bool IsOpen(DateTime now) const { return StartTime <= now && now < EndTime; }
};

// A debug calendar with slots of equal length. If the preferences contain one, it replaces the real calendar.
struct OffersDebugCalendarData {
    static constexpr const char* PreferenceKey = "Debug_OfferCalendar_";
    DateTime StartDate;
    std::string OfferID, WeeklyStartingOfferID;  // the first offers of the calendar and of the weekly rotation
    int lteDurationInMins = 0;                   // length of each slot
    FIELDS(StartDate, OfferID, WeeklyStartingOfferID, lteDurationInMins)
};

// Decides which scheduled offers the player gets. Saves which slots were used, so that no slot starts its offer
// twice.
class OfferCalendar : public LivingObject {
public:
    OfferCalendar();

    struct Begun {
        const OfferData* Offer;
        Saved<OfferSaveData> Record;
    };

    void Load();  // loads the debug calendar if there is one, otherwise the real one
    void ResetToDebugCalendar(const OffersDebugCalendarData& request);

    // Returns current and upcoming slots. Recently ended slots may still be included.
    const std::vector<OfferCalendarInfo>& Slots() const { return _slots; }
    // Returns the offer that the slot is expected to start, or null if none is available to the player.
    const OfferData* OfferIn(const OfferCalendarInfo& slot) const;
    // Returns the scheduled offers for the player's cohorts, or null if the settings have none.
    const CohortedScheduleOffers* Variant() const { return _variant; }

    std::vector<Begun> Restore();    // restores saved offers whose slots are open; the others expire
    std::vector<Begun> BeginOpen();  // starts and returns the offers that are due
    void End(OfferSaveData& record);
    const OfferCalendarInfo* OpenSlotOf(const OfferSaveData& record);  // null if the offer's slot is not open
    const OfferData* TakeNextWeeklyOffer();

private:
    void ChooseVariant();
    void Unroll();
    void AddSlot(DateTime start, DateTime end, const std::string& offerID, int minutes);
    ScheduledOfferSaveData& Saves() const;
    int Level() const;
    const std::string& CalendarIDOf(const OfferSaveData& record) const;
    bool IsLive(const OfferCalendarInfo& slot) const;
    bool IsDone(const OfferCalendarInfo& slot) const;
    void PutAway(OfferSaveData& record);
    // Returns the slot's entry in ExpiredScheduledOffers, or end().
    Records<OfferSaveData>::iterator KeptFor(const OfferCalendarInfo& slot) const;
    std::optional<Begun> TakeBack(const OfferCalendarInfo& slot);
    std::optional<size_t> NextWeekly(size_t ahead) const;

    Inject<CohortingService> _cohortingService;
    Inject<ConfigService> _configService;
    Inject<IPlayerDataService> _playerDataService;
    Inject<StartedOfferChains> _chains;
    Inject<CampaignProgress> _campaignProgress;
    Inject<ITimeService> _timeService;
    Inject<Preferences> _preferences;
    InjectFromLevel<XsollaService> _webShop;
    const GlobalOfferSettings& _settings;
    const CohortedScheduleOffers* _variant;
    std::vector<std::string> _weeklyOfferIDs;
    UnrolledCalendar _dates;
    std::vector<OfferCalendarInfo> _slots;
};
