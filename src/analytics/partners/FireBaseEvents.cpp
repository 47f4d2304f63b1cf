#include "analytics/api/FireBaseEvents.h"

#include <utility>

#include "analytics/Guarded.h"
#include "analytics/api/AdAnalyticEvent.h"
#include "analytics/api/LTEAnalyticsUpdatedEvent.h"
#include "analytics/launch/Startups.h"
#include "core/application/ZendeskContextRecorder.h"
#include "core/util/Newest.h"
#include "outside/CrashReporter.h"
#include "outside/PartnerAnalytics.h"

FireBaseEvents::FireBaseEvents() {
    on([this](const FirebaseAdEvent& paid) { FireFirebaseAdEvent(paid.EventName, paid.Ad); });
    on([this](const LTEStartedAnalyticEvent&) { FireFirebaseEvent("LTE_Started"); });
    on([this](const LTEClaimedAnalyticEvent&) { FireFirebaseEvent("LTE_Claimed"); });
}

void FireBaseEvents::FireFirebaseEvent(const std::string& eventName) {
    if (CrashlyticsStartup::SetupComplete && Guarded(eventName, [&] { _partnerAnalytics->LogEvent(eventName); }))
        logInfo("Firebase Analytics Fired: {}", eventName);
}

void FireBaseEvents::FireFirebaseAdEvent(const std::string& eventName, const AdInfo& ad) {
    if (!CrashlyticsStartup::SetupComplete) return;
    Guarded(eventName, [&] {
        _partnerAnalytics->LogEvent(eventName,
                                    AdRevenueParameters(ad.NetworkName, ad.AdUnitIdentifier, ad.AdFormat, ad.Revenue));
    });
}

void FireBaseEvents::LogBreadCrumb(std::string message) {
    ZendeskContextRecorder::AddContext(message);
    AddAsNewest(*_waiting, {std::move(message)});
}

void FireBaseEvents::LogException(std::string message) { AddAsNewest(*_waiting, {std::move(message), true}); }

// LogFailure and Tick must not log at level Error. While the game starts, ErrorLogger forwards such errors to
// LogException, so a failure would be reported twice or in an endless loop.
void FireBaseEvents::LogFailure(std::string message, SourceLocation location) {
    logLine(LogLevel::Exception, message, location);
    LogException(std::move(message));
}

void FireBaseEvents::Tick() {
    if (_waiting->empty() || !CrashlyticsStartup::SetupComplete) return;
    for (const Entry& entry : std::exchange(*_waiting, {})) {
        try {
            entry.IsException ? _crashReporter->LogException(entry.Message)
                              : _crashReporter->LogBreadCrumb(entry.Message);
        } catch (const std::exception& error) {
            logException(error, "FireBaseEvents");
        }
    }
}
