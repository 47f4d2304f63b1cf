#include "analytics/TollmarkAnalyticsService.h"

#include <utility>

#include "analytics/Guarded.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/data/DebugPassword.h"
#include "core/util/Newest.h"
#include "core/util/SavePreferences.h"
#include "outside/Analytics.h"
#include "outside/PartnerAnalytics.h"

TollmarkAnalyticsService::TollmarkAnalyticsService() {
    on(&TollmarkAnalyticsService::Event_AnalyticsRequested);
    if (DataTrackingConsentStatus() == ConsentState::ConsentGiven) {
        _dataTrackingStatus = DataTrackingStatusTypes::UninitialisedExceptEngineAnalytics;
        ApplyConsent(ConsentState::ConsentGiven);
        _isAbleToSendAnalytics = true;
    }
    run(SendEarlyEvents());
}

ConsentState TollmarkAnalyticsService::DataTrackingConsentStatus() const {
    return ConsentState(_preferences->getInt(DataConsentKey));
}

void TollmarkAnalyticsService::ResolveAnalyticConsentState(ConsentState consent) {
    ApplyConsent(consent);
    _isAbleToSendAnalytics = consent == ConsentState::ConsentGiven;
    _preferences->setInt(DataConsentKey, int(consent));
    SavePreferences(*_preferences);
}

void TollmarkAnalyticsService::ApplyConsent(ConsentState consent) {
    using enum ConsentState;
    using enum DataTrackingStatusTypes;
    const DataTrackingStatusTypes before = _dataTrackingStatus;
    const auto denyPartner = [this] {
        Guarded("Stop Firebase Analytics Data Collection", [this] { _partnerAnalytics->SetConsent(false); });
    };
    if (before == TrackingStarted) Guarded("Flush Engine Analytics", [this] { _analytics->Flush(); });

    if (consent == ConsentGiven && before != TrackingStarted) {
        _dataTrackingStatus = TrackingStarted;
        if (before != UninitialisedExceptEngineAnalytics)
            Guarded("Start Engine Analytics Data Collection", [this] { _analytics->StartDataCollection(); });
        Guarded("Start Firebase Analytics Data Collection", [this] { _partnerAnalytics->SetConsent(true); });
    } else if (consent == ConsentDeclined || consent == ConsentDeclinedFromBeginning) {
        if (before == Uninitialised || before == TrackingStopped) return;
        _dataTrackingStatus = TrackingStopped;
        Guarded("Stop Engine Analytics Data Collection", [this] { _analytics->StopDataCollection(); });
        denyPartner();
    } else if (consent == DataDeletionRequested && before != TrackingDeleteRequested) {
        // Delete the data even if nothing was collected in this session: earlier sessions may have collected some.
        _dataTrackingStatus = TrackingDeleteRequested;
        Guarded("Delete Engine Analytics Collected Data", [this] { _analytics->RequestDataDeletion(); });
        Guarded("Delete Firebase Analytics Collected Data", [this] { _partnerAnalytics->ResetAnalyticsData(); });
        if (before == TrackingStarted) denyPartner();  // otherwise the partner would keep collecting
    }
}

void TollmarkAnalyticsService::Event_AnalyticsRequested(const AnalyticEvent& event) {
    if (!_playerDataService->GetSaveData() || !_early.empty()) return AddAsNewest(_early, event);
    const std::string& name = event.AnalyticEventName;
    if (name == "initialiseBegin" || name == "initialiseComplete" ||
        !_playerDataService->Section<DebugPassword>()->DebugEnabled(false))
        FireEvent(name, event.AnalyticParams);
}

Task<> TollmarkAnalyticsService::SendEarlyEvents() {
    co_await _playerDataService->WaitForSaveData();
    for (const AnalyticEvent& event : std::exchange(_early, {})) Event_AnalyticsRequested(event);
}

// Adds the parameters to the record as numbers and strings, the only types that IAnalytics accepts. Lists and objects
// become JSON strings.
static void AddFlattened(Json& record, const Json& parameters) {
    for (const auto& [key, value] : parameters.members()) {
        if (value.isNull()) continue;
        if (value.kind() == Json::Kind::Bool)
            record.set(key, value.asBool() ? "1" : "0");
        else
            record.set(key, value.isList() || value.isObject() ? Json(value.write()) : value);
    }
}

// Returns whether the record may be larger than `limit` bytes. The estimate is never too low, and is faster than
// serialising the record to measure it.
static bool MayExceed(const Json& record, size_t limit) {
    constexpr size_t longestEscape = 6, longestNumber = 32;
    size_t bytes = 0;
    for (const auto& [key, value] : record.members())
        bytes += key.size() + value.asText().size() * longestEscape + longestNumber;
    return bytes > limit;
}

void TollmarkAnalyticsService::FireEvent(const std::string& eventName, const Json& parameters) {
    constexpr size_t mostBytes = 4'000'000;
    if (!_isAbleToSendAnalytics) return;
    Guarded(eventName, [&] {
        Json defaults, record = Json::object();
        OnFillDefaultParameters(eventName, defaults);
        AddFlattened(record, parameters);
        AddFlattened(record, defaults);
        if (const size_t size = MayExceed(record, mostBytes) ? GetEventSizeBytes(record) : 0; size > mostBytes) {
            logError("Analytic Event [{}] size of {} exceeds {} character limit.\n{}", eventName, size, mostBytes,
                     record.write());
        }
        _analytics->RecordEvent(eventName, std::move(record));
    });
}

size_t TollmarkAnalyticsService::GetEventSizeBytes(const Json& record) {
    size_t bytes = 0;
    for (const auto& [key, value] : record.members()) bytes += key.size() + value.write().size();
    return bytes;
}
