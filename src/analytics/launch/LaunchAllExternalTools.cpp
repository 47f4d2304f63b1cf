#include "analytics/launch/LaunchAllExternalTools.h"

#include <algorithm>
#include <charconv>

#include "core/time/DateTime.h"
#include "engine/base/error.h"
#include "engine/base/log.h"
#include "engine/storage/preferences.h"
#include "outside/AdMediation.h"
#include "outside/DeviceClock.h"
#include "outside/PartnerAnalytics.h"
#include "outside/TrackingIds.h"

LaunchAllExternalTools::LaunchAllExternalTools() {
    on(_debugAdID.OnDebugIdUpdated, [this] { DebugUserUpdate(IsDebugUser = _debugAdID.IsDebugUser); });
    on(_adjust.AttributionChangedDelegate, [this](const struct AdjustAttribution& attribution) {
        AdjustAttribution = attribution;
        OnAdjustAttributionUpdated(attribution);
    });
}

void LaunchAllExternalTools::Start() {
    FirstLaunchTime();
    if (!Settings->launchOnStart) return;
    SetOptions({});
    run(CustomAutomaticMethod(GenerateSteps()));
}

// Returns when the game was first launched, in Unix milliseconds. If no valid time is stored, stores and returns the
// current time.
int64_t LaunchAllExternalTools::FirstLaunchTime() {
    constexpr const char* key = "FirstLaunchTimeStamp";
    const std::string stored = _preferences->getText(key);
    int64_t time = 0;
    const auto [end, problem] = std::from_chars(stored.data(), stored.data() + stored.size(), time);
    if (problem == std::errc() && end == stored.data() + stored.size()) return time;
    time = (_clock->UtcTicks() - DateTime::FromUnixSeconds(0).Ticks()) / 10'000;
    _preferences->setText(key, std::to_string(time));
    return time;
}

void LaunchAllExternalTools::SetOptions(LaunchOptions options) {
    if (!options.reportUncaughtExceptionsAsFatal)
        options.reportUncaughtExceptionsAsFatal = _options.reportUncaughtExceptionsAsFatal;
    _options = std::move(options);
}

// These functions select launch steps, or run several of them.

std::vector<LaunchStep> LaunchAllExternalTools::GenerateSteps() const {
    using enum LaunchStep;
    std::vector<LaunchStep> steps;
    const auto has = [&](LaunchStep step) { return std::ranges::count(steps, step); };
    for (const LaunchStep step : Settings->stepOrder) {
        const std::string name = enumName(step);
        if (step == Adjust && Settings->adjustConfig && Settings->adjustConfig->AutoStart) continue;
        if (has(step)) {
            logError("Step {} exists in launch order more than once! Skipping second time.", name);
            continue;
        }
        if (step != DebugUser && step != Att && !has(Att)) {
            logWarning("ATT step has been forced into queue as it is required for the current step {}.", name);
            steps.push_back(Att);
        }
        if ((step == MaxSdk || step == Qonversion) && !has(UpdateIds)) {
            logWarning("Update IDs step has been forced into the queue as it is required for the current step {}.",
                       name);
            steps.push_back(UpdateIds);
        }
        if (step == UpdateIds && !(has(Adjust) && has(Firebase) && has(Analytics))) {
            logWarning(
                "Update IDs step depends on Adjust, Analytics, and Firebase! If these have not been initialized "
                "manually you may encounter issues with IDs not being displayed correctly.");
        }
        steps.push_back(step);
    }
    return steps;
}

Task<> LaunchAllExternalTools::CustomAutomaticMethod(std::vector<LaunchStep> steps) {
    for (const LaunchStep step : steps) co_await RunStep(step);
}

Task<> LaunchAllExternalTools::SlowAutomaticLaunch(LaunchOptions options) {
    using enum LaunchStep;
    options.cmpDebugSettings.reset();
    SetOptions(std::move(options));
    std::vector steps{DebugUser, Att, Cmp, Adjust, Firebase, Analytics, UpdateIds, MaxSdk, Qonversion, Facebook};
    if (!std::ranges::count(Settings->stepOrder, Analytics)) std::erase(steps, Analytics);
    return CustomAutomaticMethod(std::move(steps));
}

std::optional<LaunchStep> LaunchAllExternalTools::GetNextStep() {
    if (_stepIterator >= Settings->stepOrder.size()) return std::nullopt;
    return Settings->stepOrder[_stepIterator++];
}

// These functions carry out the individual launch steps. If a step fails, the launch continues with the next one.

Task<> LaunchAllExternalTools::RunStep(LaunchStep step) {
    if (step == LaunchStep::Att || step == LaunchStep::Facebook) co_return;  // not available on this platform
    OnLaunchStepStarted(step);
    try {
        co_await Perform(step);
    } catch (const std::exception& error) {
        _hasFirebaseFailed |= step == LaunchStep::Firebase;
        if (OnLaunchStepError.empty()) logException(error);
        co_return OnLaunchStepError(step, error.what());
    }
    OnLaunchStepFinished(step);
}

Task<> LaunchAllExternalTools::Perform(LaunchStep step) {
    switch (step) {
        case LaunchStep::DebugUser: run(_debugAdID.SearchDebugUser(Settings->debugIdConfigLocation)); break;
        case LaunchStep::Cmp:
            logInfo("Waiting until cmpTask has completed.");
            co_await _cmp.UpdateConsentManagement(_options.cmpDebugSettings, Patience());
            logInfo("Finished waiting until cmpTask has completed.");
            break;
        case LaunchStep::Adjust: StartAdjust(); break;
        case LaunchStep::Firebase: co_await StartFirebase(); break;
        case LaunchStep::Analytics: co_await StartAnalytics(); break;
        case LaunchStep::UpdateIds: co_await UpdateIds(); break;
        case LaunchStep::MaxSdk:
            _maxSdk.Init(callback(&LaunchAllExternalTools::OnMaxSdkInitialized), *Settings->maxConfig,
                         FirebaseId + "__" + AnalyticsId);
            break;
        case LaunchStep::Qonversion:
            co_await nextFrame();
            StartQonversion();
            break;
        default: throw Error("There is no launch step {}", enumName(step));
    }
}

// Waits until a service has started. Throws if the service fails to start or times out.
Task<> LaunchAllExternalTools::Finish(Task<> start) {
    WaitForSeconds deadline = Deadline(Patience());
    co_await until([&] { return !start.running() || deadline.over(); });
    if (start.running()) throw Error("There was no answer in {} s", Patience());
    start.result();
}

void LaunchAllExternalTools::StartAdjust() {
    if (!Settings->adjustConfig->AutoStart) return _adjust.Init(Settings->adjustConfig->AppToken);
    logWarning(
        "Adjust symbol is defined, but Adjust is configured to auto-start. It is recommended to check that this is the "
        "desired behaviour.");
}

Task<> LaunchAllExternalTools::StartFirebase() {
    const int64_t time = FirstLaunchTime();
    _partnerAnalytics->SetUserProperty("custom_first_open_a", std::to_string(time));
    _partnerAnalytics->SetUserProperty("custom_first_open_b", std::to_string(time));
    _partnerAnalytics->SetUserProperty("custom_random_number", std::to_string(std::abs(time % 100)));
    co_await realSeconds(0.25);
    co_await nextFrame();
    co_await Finish(_crashlytics.Init(
        _options.reportUncaughtExceptionsAsFatal.value_or(Settings->crashlyticsReportUncaughtExceptionsAsFatal)));
}

Task<> LaunchAllExternalTools::StartAnalytics() {
    try {
        co_await Finish(_analytics.Init(_options.collectAnalyticsDataConsent, "production"));
    } catch (const std::exception& error) {
        logException(error);
        throw Error("Error encountered starting analytics! The analyticsLaunch task was faulted.");
    }
}

Task<> LaunchAllExternalTools::UpdateIds() {
    co_await nextFrame();
    WaitForSeconds deadline = Deadline(Patience());
    while (!CrashlyticsStartup::SetupComplete && !_hasFirebaseFailed && !deadline.over()) co_await nextFrame();
    FirebaseId = CrashlyticsStartup::SetupComplete ? _partnerAnalytics->AppId() : "firebaseIdTimeout";
    if (!CrashlyticsStartup::SetupComplete) logError("Firebase ID update has timed out! Firebase ID will be invalid.");
    co_await nextFrame();
    AnalyticsId = _trackingIds->AnalyticsUserId();
    co_await UpdateAdjustId();
}

Task<> LaunchAllExternalTools::UpdateAdjustId() {
    WaitForSeconds deadline = Deadline(Patience());
    std::optional<std::string> id;
    while (!(id = _adjust.TryGetAdjustId()) && !deadline.over()) co_await nextFrame();
    AdjustId = id.value_or("adjustIdTimeout");
    if (!id) logError("Adjust ID update has timed out! Adjust ID will be invalid.");
}

void LaunchAllExternalTools::StartQonversion() {
    _qonversion.Init(*Settings->qonversionConfig, _options.launchEnvironment, _options.kidModeOverride);
    _purchaseAnalytics->SetUserProperty("AdjustAdId", AdjustId);
    _purchaseAnalytics->SetUserProperty("DeltaDNA", AnalyticsId);
}

void LaunchAllExternalTools::OnMaxSdkInitialized() {
    IsMaxSdkInitialized = true;
    _options.maxSdkInitializedCallback();
    if (Settings->sendMaxRevenueEventsToFirebaseAnalytics)
        on(_mediation->OnAdEvent, &LaunchAllExternalTools::OnAdRevenuePaid);
}

void LaunchAllExternalTools::OnAdRevenuePaid(const AdEvent& event) {
    if (event.Kind != AdEvent::Kinds::RevenuePaid) return;
    const AdInfo& ad = event.Ad;
    _partnerAnalytics->LogEvent("ad_impression",
                                AdRevenueParameters(ad.NetworkName, ad.AdUnitIdentifier, ad.AdFormat, ad.Revenue));
}
