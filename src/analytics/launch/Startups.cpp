#include "analytics/launch/Startups.h"

#include <algorithm>

#include "engine/base/error.h"
#include "engine/base/log.h"
#include "engine/base/scoped_flag.h"
#include "engine/storage/http_task.h"
#include "engine/storage/preferences.h"
#include "outside/AdMediation.h"
#include "outside/Analytics.h"
#include "outside/DeviceId.h"
#include "outside/partners/LocalPartners.h"

Task<> CmpStartup::UpdateConsentManagement(std::optional<CmpDebugSettings> debugSettings, double patience) {
    if (!ArePrivacyOptionsRequired()) co_return logInfo("[CmpStartup]: The privacy options form is not required.");
    if (_showingForm)
        co_return logWarning("[CmpStartup]: Cannot UpdateConsentManagement when the form is already being shown.");
    logInfo("[CmpStartup]: Updating consent information.");
    const ScopedFlag showing(_showingForm);
    logInfo("[CmpStartup]: Waiting for form to close.");
    if (const auto error = co_await Await(_platform->Update(std::move(debugSettings)), patience)) {
        logError("[CmpStartup]: Consent error received in OnConsentInfoUpdated: [{}] {}", error->ErrorCode,
                 error->Message);
    } else {
        logInfo("[CmpStartup]: Loading & showing consent form if required.");
        if (const auto formError = co_await Await(_platform->LoadAndShowConsentFormIfRequired(), patience))
            logError("[CmpStartup]: Consent Form Error: [{}] {}", formError->ErrorCode, formError->Message);
        else
            logInfo("[CmpStartup]: Form has been dismissed without error.");
    }
    logInfo("[CmpStartup]: Process completed.");
    logInfo("[CmpStartup]: Finished waiting for form to close.");
}

// Waits up to `patience` seconds for the platform's response. There is no timeout while the consent form is shown.
Task<std::optional<ConsentError>> CmpStartup::Await(Task<std::optional<ConsentError>> call, double patience) {
    WaitForSeconds deadline = Deadline(patience);
    const auto isOver = [&] { return !call.running() || (deadline.over() && !_platform->IsFormShown()); };
    if (!isOver()) co_await until(isOver);
    if (call.running()) co_return ConsentError{.Message = "There was no answer"};
    try {
        co_return call.result();
    } catch (const std::exception& error) {
        co_return ConsentError{.Message = error.what()};
    }
}

void AdjustStartup::Init(const std::string& appToken) {
    const auto tell = callback([this](const AdjustAttribution& changed) { AttributionChangedDelegate(changed); });
    _attribution->Start({.AppToken = appToken, .OnAttributionChanged = tell});
}

std::optional<std::string> AdjustStartup::TryGetAdjustId() {
    _attribution->RequestDeviceId(callback([this](const std::string& id) { _adId = id; }));
    if (_adId.find_first_not_of(" \t\r\n") == _adId.npos) return std::nullopt;
    return _adId;
}

Task<> CrashlyticsStartup::Init(bool reportUncaughtExceptionsAsFatal) {
    const DependencyStatus status = co_await _partnerAnalytics->CheckAndFixDependencies();
    if (status != DependencyStatus::Available)
        throw Error("Could not resolve all Firebase dependencies: {}", enumName(status));
    _partnerAnalytics->SetReportUncaughtExceptionsAsFatal(reportUncaughtExceptionsAsFatal);
    SetupComplete = true;
}

Task<> AnalyticsStartup::Init(bool consentGiven, std::string environment) {
    constexpr const char* userIdKey = "DDSDK_USER_ID";
    _trackingIds->ExternalUserId =
        _preferences->has(userIdKey) ? _preferences->getText(userIdKey) : GetAndroidAdvertiserId();
    co_await _trackingIds->Initialise(std::move(environment));
    if (consentGiven) _analytics->StartDataCollection();
}

std::string AnalyticsStartup::GetAndroidAdvertiserId() const {
    try {
        return _trackingIds->AdvertisingId();
    } catch (const std::exception& error) {
        logInfo("Failed to get advertising ID: {}", error.what());
        return "";
    }
}

void MaxSdkStartup::Init(Callback<> onInitialized, const StoredMaxSdkConfig& config, const std::string& userId) {
    _mediation->OnSdkInitializedEvent.add(onInitialized);
    _mediation->SetSdkKey(config.SdkKey);
    _mediation->SetUserId(userId);
    _mediation->InitializeSdk();
}

void QonversionStartup::Init(const StoredQonversionConfig& config, LaunchEnvironment environment,
                             std::optional<bool> kidsModeOverride) {
    try {
        _purchaseAnalytics->Start({.ProjectKey = config.ProjectKey,
                                   .Mode = config.LaunchMode,
                                   .IsSandbox = environment == LaunchEnvironment::Development,
                                   .IsKidsMode = kidsModeOverride.value_or(config.KidsModeDefault)});
    } catch (const std::exception& error) {
        logError("[QonversionStartup] Error initializing Qonversion: {}", error.what());
    }
}

Task<bool> DebugAdID::SearchDebugUser(std::string address) {
    if (_isKnown) co_return IsDebugUser;
    HttpResponse response = co_await fetch(_server->Client(), {.url = address, .timeLimit = 10});
    Json list;
    if (response.ok() && !response.body.empty()) Json::parse(response.body, list, response.error);
    _isKnown = response.ok();
    // Log only the number of IDs: a device ID gives access to the player's account.
    if (_isKnown)
        logInfo("[Ad ID] {} identifiers", list["identifiers"].size());
    else
        logError("[Debug Lookup] failed to lookup identifier with error {}", response.error);
    IsDebugUser = _isKnown && std::ranges::count(list["identifiers"].items(), Json(_deviceId->Text()));
    OnDebugIdUpdated();
    co_return IsDebugUser;
}
