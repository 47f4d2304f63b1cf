#include "shop/offers/OfferCalendar.h"

#include <algorithm>
#include <utility>

#include "backend/cohorting/CohortingService.h"
#include "core/config/ConfigService.h"
#include "core/save/CampaignProgress.h"
#include "core/save/IPlayerDataService.h"
#include "core/text/DateText.h"
#include "core/time/ITimeService.h"
#include "core/util/Newest.h"
#include "engine/base/log.h"
#include "engine/storage/preferences.h"
#include "shop/offers/OfferInstance.h"
#include "shop/offers/StartedOfferChains.h"
#include "shop/web/XsollaService.h"

static constexpr int DebugCalendarSlots = 20;

OfferCalendar::OfferCalendar() : _settings(_configService->GetGlobalConfig<GlobalOfferSettings>()) { ChooseVariant(); }

void OfferCalendar::ChooseVariant() {
    _variant = _settings.GetCohortedScheduleOffers(_cohortingService->CurrentCohortProfile);
    _weeklyOfferIDs.clear();
    if (!_variant) return;
    for (const Asset<OfferData>& weekly : _variant->DefaultWeeklyRotatingOffers)
        _weeklyOfferIDs.push_back(weekly.name());
}

ScheduledOfferSaveData& OfferCalendar::Saves() const { return *_playerDataService->Section<ScheduledOfferSaveData>(); }

// Returns the main campaign's level even during an event, because the calendar belongs to the account.
int OfferCalendar::Level() const { return _campaignProgress->CurrentMainLevelIndex() + 1; }

void OfferCalendar::Load() {
    OffersDebugCalendarData debugCalendar;
    if (const char* key = OffersDebugCalendarData::PreferenceKey;
        _preferences->has(key) && fromJson(debugCalendar, _preferences->getText(key), {key, false}))
        ResetToDebugCalendar(debugCalendar);
    else
        Unroll();
}

void OfferCalendar::Unroll() {
    ChooseVariant();
    const DateTime now = _timeService->Now();
    const std::vector<OfferCalendarData>& authored = _settings.AllScheduledOffers;
    std::vector<CalendarEntry> entries;
    for (size_t i = 0; i < authored.size(); ++i) {
        if (DateTime start; TryConvertDateTime(authored[i].startTime, start))
            entries.push_back({i, start, authored[i].repeatEveryHours});
    }
    _dates = UnrollCalendar(entries, now);

    _slots.clear();
    if (!_variant) return;
    const auto& available = _variant->AvailableScheduledOffers;
    for (const CalendarEntry& date : _dates.Dates) {
        const OfferCalendarData& entry = authored[date.Index];
        const DateTime end = date.Start + TimeSpan::FromHours(entry.duration);
        if (end < now) continue;
        const auto own = std::ranges::find(available, entry.OfferID, &CohortedAvailableScheduleOffer::ScheduledOfferID);
        const std::string id = own == available.end() ? entry.OfferID : own->Offer.name();
        AddSlot(date.Start, end, _chains->StartedChainOr(id, date.Start), entry.duration * 60);
    }
}

void OfferCalendar::AddSlot(DateTime start, DateTime end, const std::string& offerID, int minutes) {
    const bool isWeekly = offerID == _settings.WeeklyCalendarID;
    const OfferData* offer = isWeekly ? nullptr : OfferData::Find(offerID).get();
    if (!offer && !isWeekly) return logError("The calendar's offer {} does not exist", offerID);
    _slots.push_back({start, end, offerID, minutes, offer});
}

void OfferCalendar::ResetToDebugCalendar(const OffersDebugCalendarData& request) {
    std::vector<std::string> ids{_settings.WeeklyCalendarID};
    if (_variant) {
        for (const auto& available : _variant->AvailableScheduledOffers) ids.push_back(available.Offer.name());
    }
    const size_t first = size_t(std::ranges::find(ids, request.OfferID) - ids.begin()) % ids.size();
    if (const auto weekly = std::ranges::find(_weeklyOfferIDs, request.WeeklyStartingOfferID);
        weekly != _weeklyOfferIDs.end())
        Saves().WeeklyOfferIndex = int(weekly - _weeklyOfferIDs.begin());

    _dates = {};  // an empty calendar is never out of date, so Unroll does not replace the debug slots
    _slots.clear();
    const int minutes = std::max(request.lteDurationInMins, 1);
    DateTime start = request.StartDate;
    for (size_t i = 0; i < DebugCalendarSlots; ++i) {
        // Convert to float, to round like the saved MinsToExpire.
        const DateTime end = start + TimeSpan::FromMinutes(float(minutes));
        AddSlot(std::exchange(start, end), end, ids[(first + i) % ids.size()], minutes);
    }
}

const OfferData* OfferCalendar::OfferIn(const OfferCalendarInfo& slot) const {
    if (slot.Offer) return Level() >= slot.Offer->RequiredStage ? slot.Offer : nullptr;
    const auto none = Saves().ExpiredScheduledOffers.end();
    if (const auto kept = KeptFor(slot); kept != none) return OfferData::Find((*kept)->OfferID).get();
    const auto comesBefore = [&, now = _timeService->Now()](const OfferCalendarInfo& other) {
        return other.OfferID == slot.OfferID && now < other.StartTime && other.StartTime < slot.StartTime &&
               KeptFor(other) == none;
    };
    const std::optional<size_t> place = NextWeekly(size_t(std::ranges::count_if(_slots, comesBefore)));
    return place ? _variant->DefaultWeeklyRotatingOffers[*place].get() : nullptr;
}

// Returns the index of the weekly offer that is `ahead` places after the next one, wrapping around. Skips offers that
// require a higher level, and web shop offers while the web shop is unavailable.
std::optional<size_t> OfferCalendar::NextWeekly(size_t ahead) const {
    std::vector<size_t> places;
    for (size_t i = 0; i < _weeklyOfferIDs.size(); ++i) {
        const size_t place = (size_t(std::max(Saves().WeeklyOfferIndex, 0)) + i) % _weeklyOfferIDs.size();
        const Asset<OfferData>& offer = _variant->DefaultWeeklyRotatingOffers[place];
        if (!offer || Level() < offer->RequiredStage) continue;
        if (!offer->isXsollaIAP || (_webShop && _webShop->IsAvailable())) places.push_back(place);
    }
    return places.empty() ? std::nullopt : std::optional(places[ahead % places.size()]);
}

const OfferData* OfferCalendar::TakeNextWeeklyOffer() {
    const std::optional<size_t> place = NextWeekly(0);
    if (!place) return nullptr;
    Saves().WeeklyOfferIndex = int((*place + 1) % _weeklyOfferIDs.size());
    return _variant->DefaultWeeklyRotatingOffers[*place].get();
}

const std::string& OfferCalendar::CalendarIDOf(const OfferSaveData& record) const {
    return std::ranges::count(_weeklyOfferIDs, record.OfferID) ? _settings.WeeklyCalendarID : record.OfferID;
}

static bool IsFrom(const OfferCalendarInfo& slot, const std::string& calendarID, const OfferSaveData& record) {
    return slot.OfferID == calendarID && slot.StartTime == record.OfferStartDate;
}

const OfferCalendarInfo* OfferCalendar::OpenSlotOf(const OfferSaveData& record) {
    const DateTime now = _timeService->Now();
    if (!_dates.Covers(now)) Unroll();
    const auto found = std::ranges::find_if(_slots, [&](const OfferCalendarInfo& slot) {
        return slot.IsOpen(now) && IsFrom(slot, CalendarIDOf(record), record);
    });
    return found == _slots.end() ? nullptr : &*found;
}

std::vector<OfferCalendar::Begun> OfferCalendar::Restore() {
    ScheduledOfferSaveData& saves = Saves();
    std::vector<Begun> restored;
    std::erase_if(saves.ActiveScheduledOffers, [&](const auto& record) {
        const OfferCalendarInfo* slot = OpenSlotOf(*record);
        if (!slot) {
            PutAway(*record);
            return true;
        }
        record->MinsToExpire = float(slot->DurationInMins);  // the duration may have changed since the offer started
        const OfferData* offer = OfferData::Find(record->OfferID).get();
        if (offer)
            restored.push_back({offer, record});
        else
            logError("Offer not found: {}", record->OfferID);
        return !offer;
    });
    return restored;
}

std::vector<OfferCalendar::Begun> OfferCalendar::BeginOpen() {
    const DateTime now = _timeService->Now();
    if (!_dates.Covers(now)) Unroll();
    std::vector<Begun> begun;
    for (const OfferCalendarInfo& slot : _slots) {
        if (!slot.IsOpen(now) || IsLive(slot)) continue;
        if (const std::optional<Begun> again = TakeBack(slot)) begun.push_back(*again);
        if (IsLive(slot) || IsDone(slot)) continue;
        const OfferData* offer = slot.Offer ? OfferIn(slot) : TakeNextWeeklyOffer();
        if (!offer) continue;
        auto& record = Saves().ActiveScheduledOffers.emplace_back(
            OfferInstance::NewRecord(*offer, slot.StartTime, slot.DurationInMins));
        begun.push_back({offer, record});
    }
    return begun;
}

bool OfferCalendar::IsLive(const OfferCalendarInfo& slot) const {
    return std::ranges::any_of(Saves().ActiveScheduledOffers, [&](const auto& record) {
        return record->OfferID == slot.OfferID || CalendarIDOf(*record) == slot.OfferID;
    });
}

static bool IsFrom(const OfferCalendarInfo& slot, const CompletedOfferSaveData& completed) {
    return completed.OfferID == slot.OfferID &&
           (completed.OfferStartDate == slot.StartTime || completed.OfferEndDate == slot.EndTime);
}

bool OfferCalendar::IsDone(const OfferCalendarInfo& slot) const {
    return std::ranges::any_of(Saves().CompletedScheduledOffers,
                               [&](const CompletedOfferSaveData& completed) { return IsFrom(slot, completed); });
}

void OfferCalendar::End(OfferSaveData& record) {
    const DateTime now = _timeService->Now(), end = record.OfferStartDate + TimeSpan::FromMinutes(record.MinsToExpire);
    AddAsNewest(Saves().CompletedScheduledOffers, {CalendarIDOf(record), end, record.OfferStartDate}, EndedOffersKept);
    if (record.OfferStartDate <= now && now < end)
        _chains->End(record);  // ended early, for example because it sold out: do not archive it
    else
        PutAway(record);
    std::erase_if(Saves().ActiveScheduledOffers, [&](const auto& each) { return each.get() == &record; });
}

// Archives the record of an offer whose slot is not open. The slot may reopen, after a clock correction or if operators
// extend it, and a payment for the offer may arrive late.
void OfferCalendar::PutAway(OfferSaveData& record) {
    _chains->End(record);
    AddAsNewest(Saves().ExpiredScheduledOffers, Record<OfferSaveData>(OfferSaveData(record)), EndedOffersKept);
}

Records<OfferSaveData>::iterator OfferCalendar::KeptFor(const OfferCalendarInfo& slot) const {
    return std::ranges::find_if(Saves().ExpiredScheduledOffers,
                                [&](const auto& record) { return IsFrom(slot, CalendarIDOf(*record), *record); });
}

// Restores the slot's expired offer, if there is one. Earlier purchases still count towards its limits.
std::optional<OfferCalendar::Begun> OfferCalendar::TakeBack(const OfferCalendarInfo& slot) {
    ScheduledOfferSaveData& saves = Saves();
    const auto found = KeptFor(slot);
    const OfferData* offer =
        found == saves.ExpiredScheduledOffers.end() ? nullptr : OfferData::Find((*found)->OfferID).get();
    if (!offer) return {};
    std::erase_if(saves.CompletedScheduledOffers, [&](const auto& completed) { return IsFrom(slot, completed); });
    auto& record = saves.ActiveScheduledOffers.emplace_back(std::move(*found));
    saves.ExpiredScheduledOffers.erase(found);
    record->MinsToExpire = float(slot.DurationInMins);  // the slot may have been extended
    return Begun{offer, record};
}
