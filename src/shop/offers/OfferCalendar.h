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

// One slot of the calendar; it is open from its start until just before its end.
struct OfferCalendarInfo {
    DateTime StartTime, EndTime;
    std::string OfferID;  // the id of the offer, or the WeeklyCalendarID
    int DurationInMins = 0;
    const OfferData* Offer = nullptr;  // null for the weekly rotation
    bool IsOpen(DateTime now) const { return StartTime <= now && now < EndTime; }
};

// A calendar with short slots, for testers. If the preferences contain such a calendar, it replaces the real one.
struct OffersDebugCalendarData {
    static constexpr const char* PreferenceKey = "Debug_OfferCalendar_";
    DateTime StartDate;
    std::string OfferID, WeeklyStartingOfferID;  // the offers with which the slots and the weekly rotation begin
    int lteDurationInMins = 0;                   // the length of each slot
    FIELDS(StartDate, OfferID, WeeklyStartingOfferID, lteDurationInMins)
};

// Says which offers the calendar brings to this player now. It remembers in the save what each slot has brought, so
// that no slot brings its offer twice.
class OfferCalendar : public LivingObject {
public:
    OfferCalendar();

    struct Begun {
        const OfferData* Offer;
        Saved<OfferSaveData> Record;
    };

    void Load();  // loads the testers' calendar if there is one, otherwise the real calendar
    void ResetToDebugCalendar(const OffersDebugCalendarData& request);

    // Returns the current slots and later ones. Slots that have ended lately may still be among them.
    const std::vector<OfferCalendarInfo>& Slots() const { return _slots; }
    // Returns the offer that a slot will bring, as far as that is known now; null when the player cannot have it yet.
    const OfferData* OfferIn(const OfferCalendarInfo& slot) const;
    // Returns the offers that the calendar's ids mean for this player; null when the settings have none.
    const CohortedScheduleOffers* Variant() const { return _variant; }

    std::vector<Begun> Restore();    // returns the saved offers whose slots are open
    std::vector<Begun> BeginOpen();  // starts the offers that are due, and returns them
    void End(OfferSaveData& record);
    const OfferCalendarInfo* OpenSlotOf(const OfferSaveData& record);  // null when the offer's slot is not open now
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
    Records<OfferSaveData>::iterator KeptFor(const OfferCalendarInfo& slot) const;  // in ExpiredScheduledOffers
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
