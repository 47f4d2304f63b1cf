// Offers that come by the date. They belong to the account, and rest while the player is in an event.
#include <algorithm>
#include <iterator>
#include <utility>

#include "backend/cohorting/CohortingService.h"
#include "core/save/IPlayerDataService.h"
#include "core/text/DateText.h"
#include "core/time/ITimeService.h"
#include "engine/base/log.h"
#include "shop/offers/OffersService.h"

static constexpr int DebugCalendarSlots = 20;

// Of several variants for all others, the calendar takes the last, and the weekly rotation the first.
const CohortedScheduleOffers* OffersService::GetCohortedScheduleOffers(const OfferCohorts& cohorts) const {
    const CohortedScheduleOffers* forAll = nullptr;
    for (const CohortedScheduleOffers& variant : _globalSettings.CohortedScheduleOffersList) {
        if (IsInAnyCohort(variant.profiles, cohorts)) return &variant;
        if (variant.profiles.empty()) forAll = &variant;
    }
    if (!forAll) logError("Could not find any cohorted schedule offers");
    return forAll;
}

void OffersService::LoadOfferCalendar() {
    BuildCalendar();
    InitScheduleOffers();
}

void OffersService::BuildCalendar() {
    const DateTime now = _timeService->Now();
    const std::vector<OfferCalendarData>& authored = _globalSettings.AllScheduledOffers;
    std::vector<CalendarEntry> entries;
    for (size_t i = 0; i < authored.size(); ++i) {
        if (DateTime start; TryConvertDateTime(authored[i].startTime, start))
            entries.push_back({i, start, authored[i].repeatEveryHours});
    }
    _calendarDates = UnrollCalendar(entries, now);

    OrderedCalendar.clear();
    const CohortedScheduleOffers* variant = GetCohortedScheduleOffers(_cohortingService->CurrentCohortProfile);
    if (!variant) return;
    const auto& available = variant->AvailableScheduledOffers;
    for (const CalendarEntry& date : _calendarDates.Dates) {
        const OfferCalendarData& entry = authored[date.Index];
        const DateTime end = date.Start + TimeSpan::FromHours(entry.duration);
        if (end < now) continue;
        const auto own = std::ranges::find(available, entry.OfferID, &CohortedAvailableScheduleOffer::ScheduledOfferID);
        const std::string id = own == available.end() ? entry.OfferID : own->Offer.name();
        OrderedCalendar.push_back({date.Start, end, KeepBegunChain(id, date.Start), entry.duration * 60});
    }
}

// A player who changes cohorts in the middle of a chain keeps the one that the slot began with.
std::string OffersService::KeepBegunChain(std::string offerID, DateTime start) const {
    const auto isChain = [](const OfferData* offer) {
        return offer && offer->OfferType == OfferTypes::ChainOffer &&
               (offer->OfferVisualTypes == OfferVisualTypes::NormalChain ||
                offer->OfferVisualTypes == OfferVisualTypes::VerticalChain);
    };
    for (const auto& record : _scheduledOfferSaveData->ActiveScheduledOffers) {
        const OfferData *begun = TryGetOfferData(record->OfferID), *named = TryGetOfferData(offerID);
        if (record->OfferStartDate == start && isChain(begun) && isChain(named) &&
            begun->OfferVisualTypes == named->OfferVisualTypes)
            offerID = record->OfferID;
    }
    return offerID;
}

const std::string& OffersService::CalendarIDOf(const OfferSaveData& record) const {
    return std::ranges::count(_allWeeklyOfferIDs, record.OfferID) ? _globalSettings.WeeklyCalendarID : record.OfferID;
}

void OffersService::InitScheduleOffers() {
    if (_playerDataService->IsInLTE()) return;
    Records<OfferSaveData>& records = _scheduledOfferSaveData->ActiveScheduledOffers;
    std::erase_if(records, [&](const auto& record) {
        return std::ranges::none_of(OrderedCalendar, [&](const OfferCalendarInfo& slot) {
            return slot.OfferID == CalendarIDOf(*record) && slot.StartTime == record->OfferStartDate;
        });
    });
    if (GetAllActiveScheduledOffer().empty()) return;
    for (const auto& record : std::vector<Saved<OfferSaveData>>(records.begin(), records.end())) {
        if (const OfferData* offer = TryGetOfferData(record->OfferID)) {
            AddNewOffer(true, *offer, record);
            continue;
        }
        std::erase_if(records, [&](const auto& each) { return each == record; });
        logError("Offer not found: {}", record->OfferID);
    }
    std::erase_if(_scheduledOfferSaveData->CompletedScheduledOffers, [&](const CompletedOfferSaveData& completed) {
        return completed.OfferEndDate < _timeService->Now();
    });
    AnnounceAndSave("InitScheduleOffers", true);
}

std::vector<OfferCalendarInfo> OffersService::GetAllActiveScheduledOffer() const {
    std::vector<OfferCalendarInfo> open;
    std::ranges::copy_if(OrderedCalendar, std::back_inserter(open),
                         [&](const OfferCalendarInfo& slot) { return slot.IsOpen(_timeService->Now()); });
    return open;
}

bool OffersService::UpdateScheduleOffers() {
    if (_playerDataService->IsInLTE()) return false;
    const DateTime now = _timeService->Now();
    if (!_calendarDates.Covers(now)) BuildCalendar();
    bool anyStarted = false;
    for (size_t i = 0; i < OrderedCalendar.size(); ++i) {
        if (OrderedCalendar[i].IsOpen(now) && TryStartSlot(OrderedCalendar[i])) anyStarted = true;
    }
    return anyStarted;
}

bool OffersService::TryStartSlot(const OfferCalendarInfo& slot) {
    ScheduledOfferSaveData& saved = *_scheduledOfferSaveData;
    const auto isLive = [&](const auto& record) {
        return record->OfferID == slot.OfferID || CalendarIDOf(*record) == slot.OfferID;
    };
    const auto isDone = [&](const CompletedOfferSaveData& completed) {
        return completed.OfferID == slot.OfferID && completed.OfferEndDate == slot.EndTime;
    };
    if (std::ranges::any_of(saved.ActiveScheduledOffers, isLive)) return false;
    if (std::ranges::any_of(saved.CompletedScheduledOffers, isDone)) return false;

    // The rotation moves on also when the level is too low, until it comes to an offer that the player may have.
    const bool isWeekly = slot.OfferID == _globalSettings.WeeklyCalendarID;
    const OfferData* offer = isWeekly ? TakeNextWeeklyOffer() : TryGetOfferData(slot.OfferID);
    if (!offer && !isWeekly)
        logError("A Calendar Offer that just tried to be triggered doesn't exist {}", slot.OfferID);
    if (!offer || Level() < offer->RequiredStage) return false;

    Record<OfferSaveData> record = CreateOfferSaveData(*offer, slot.StartTime, slot.DurationInMins);
    const Saved<OfferSaveData> kept = record;
    if (!offer->IsOneTimePopup) saved.ActiveScheduledOffers.push_back(std::move(record));
    AddNewOffer(true, *offer, kept);
    return true;
}

const OfferData* OffersService::TakeNextWeeklyOffer() {
    if (!_cohortedScheduleOffers || _cohortedScheduleOffers->DefaultWeeklyRotatingOffers.empty()) return nullptr;
    const OfferList& rotation = _cohortedScheduleOffers->DefaultWeeklyRotatingOffers;
    int& next = _scheduledOfferSaveData->WeeklyOfferIndex;
    const size_t index = size_t(std::max(next, 0)) % rotation.size();  // the rotation may have become shorter
    next = int((index + 1) % rotation.size());
    return rotation[index].get();
}

void OffersService::ResetToDebugCalendar(const OffersDebugCalendarData& request) {
    if (!_initialized) return;
    for (const SharedOffer& offer : std::vector(AllActiveOffers.begin(), AllActiveOffers.end())) {
        if (offer->IsScheduledOffer) RemoveOffer(offer);
    }
    std::vector<std::string> ids{_globalSettings.WeeklyCalendarID};
    if (_cohortedScheduleOffers) {
        for (const auto& available : _cohortedScheduleOffers->AvailableScheduledOffers)
            ids.push_back(available.Offer.name());
    }
    const size_t first = size_t(std::ranges::find(ids, request.OfferID) - ids.begin()) % ids.size();
    if (const auto weekly = std::ranges::find(_allWeeklyOfferIDs, request.WeeklyStartingOfferID);
        weekly != _allWeeklyOfferIDs.end())
        _scheduledOfferSaveData->WeeklyOfferIndex = int(weekly - _allWeeklyOfferIDs.begin());

    _calendarDates = {};  // which covers all times
    OrderedCalendar.clear();
    const int minutes = std::max(request.lteDurationInMins, 1);
    DateTime start = request.StartDate;
    for (size_t i = 0; i < DebugCalendarSlots; ++i) {
        const DateTime end = start + TimeSpan::FromMinutes(float(minutes));  // as precise as the saved minutes
        OrderedCalendar.push_back({std::exchange(start, end), end, ids[(first + i) % ids.size()], minutes});
    }
    InitScheduleOffers();
}

void OffersService::ForceShowNextWeeklyOffer() {
    const SharedOffer weekly = AllActiveOffers.Find(OfferTypes::WeeklyOffers);
    const OfferData* next = weekly ? TakeNextWeeklyOffer() : nullptr;
    if (!next) return;
    weekly->OfferData = next;
    weekly->SaveData->OfferID = next->name();
    weekly->SaveData->SubOfferSaveData.assign(next->AllIAPData.size(), {});
    AnnounceAndSave("ShowNextWeeklyOffer");
}
