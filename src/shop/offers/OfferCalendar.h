#pragma once
#include "core/application/FromLevel.h"
#include "core/save/data/OfferSaveData.h"
#include "core/time/RepeatingCalendar.h"
#include "engine/base/scope.h"
#include "shop/offers/OfferSettings.h"

class CohortingService;
class ConfigService;
class IPlayerDataService;
class ITimeService;
class OfferChains;
class PlayerLevels;
class Preferences;
class XsollaService;

// One slot of the calendar; it is open from its start until just before its end.
struct OfferCalendarInfo {
    DateTime StartTime, EndTime;
    std::string OfferID;  // or the WeeklyCalendarID
    int DurationInMins = 0;
    const OfferData* Offer = nullptr;  // none for the weekly rotation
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

// Says which offers the date brings to this player. It remembers in the save what each slot has brought, so that none
// brings its offer twice.
class OfferCalendar : public Living {
public:
    OfferCalendar();

    struct Begun {
        const OfferData* Offer;
        Saved<OfferSaveData> Record;
    };

    void Load();  // the testers' calendar, if there is one, else the real one
    void ResetToDebugCalendar(const OffersDebugCalendarData& request);

    // The slots that had not ended when the calendar was last unrolled.
    const std::vector<OfferCalendarInfo>& Slots() const { return _slots; }
    // What a slot will bring, as far as that is known now; null for nothing that the player may have yet.
    const OfferData* OfferIn(const OfferCalendarInfo& slot) const;
    const CohortedScheduleOffers* Variant() const { return _variant; }  // for this player; null for a broken file

    std::vector<Begun> Restore();    // from the save, as far as their slots are still there
    std::vector<Begun> BeginOpen();  // those of open slots that have not brought theirs
    void End(OfferSaveData& record);
    bool HasSlotOf(const OfferSaveData& record);  // else it came while the clock was ahead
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
    std::optional<Begun> TakeBack(const OfferCalendarInfo& slot);
    std::optional<size_t> NextWeekly(size_t ahead) const;

    Inject<CohortingService> _cohortingService;
    Inject<ConfigService> _configService;
    Inject<IPlayerDataService> _playerDataService;
    Inject<OfferChains> _chains;
    Inject<PlayerLevels> _playerLevels;
    Inject<ITimeService> _timeService;
    Inject<Preferences> _preferences;
    FromLevel<XsollaService> _webShop;
    const GlobalOfferSettings& _settings;
    const CohortedScheduleOffers* _variant;
    std::vector<std::string> _weeklyOfferIDs;
    UnrolledCalendar _dates;
    std::vector<OfferCalendarInfo> _slots;
};
