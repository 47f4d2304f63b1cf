#include "analytics/launch/TollmarkLaunchAllExternalTools.h"

#include <algorithm>

#include "ads/watching/TollmarkAdsService.h"
#include "analytics/api/AnalyticsInitialized.h"
#include "analytics/api/SDKLauncher.h"
#include "analytics/api/UpdateAdjustDetailsEvent.h"
#include "analytics/launch/LaunchAllExternalTools.h"
#include "core/application/DelayedLogging.h"
#include "engine/base/error.h"
#include "engine/base/log.h"

static constexpr const char* LaunchPrefix = "[TollmarkLaunchAllExternalTools]";

// Returns the version that analytics reports for a launch step, or null if the step is not reported.
static const char* ReportedVersionOf(LaunchStep step) {
    switch (step) {
        case LaunchStep::Adjust: return "n/a";
        case LaunchStep::Firebase: return "11.6.0";
        case LaunchStep::Qonversion: return "4.3.2";
        default: return nullptr;
    }
}

void InstallLauncher(Scope& scope) {
    scope.eager<LaunchAllExternalTools>();
    scope.eager<TollmarkLaunchAllExternalTools>();
}

TollmarkLaunchAllExternalTools::TollmarkLaunchAllExternalTools() {
    for (const LaunchStep step : {LaunchStep::Cmp, LaunchStep::Adjust, LaunchStep::Firebase, LaunchStep::Qonversion})
        SetStage(step, LaunchStepStages::NotStarted);
    on(_tools->OnAdjustAttributionUpdated, [this](const AdjustAttribution&) { UpdateAdjustDetails(); });
    on(_tools->OnLaunchStepStarted, [this](LaunchStep step) {
        logInfo("{} {} step started.", LaunchPrefix, enumName(step));
        SetStage(step, LaunchStepStages::Started);
    });
    on(_tools->OnLaunchStepFinished, [this](LaunchStep step) {
        logInfo("{} {} step finished.", LaunchPrefix, enumName(step));
        NoteEnd(step, LaunchStepStages::Finished);
    });
    on(_tools->OnLaunchStepError, [this](LaunchStep step, const std::string& message) {
        logError("{} The {} step experienced an error: {}", LaunchPrefix, enumName(step), message);
        NoteEnd(step, LaunchStepStages::Error);
    });
}

Task<> TollmarkLaunchAllExternalTools::Launch() {
    try {
        co_await RunSteps();
    } catch (const std::exception&) {
        _isOver = true;
        throw;
    }
    _isOver = true;
    ValidateStepResults();
    _attribution->ArePartnersLaunched = true;
    UpdateAdjustDetails();
    co_await _tollmarkAdsService->InitAds();
}

void TollmarkLaunchAllExternalTools::CheckConfiguration() const {
    const LaunchSettings& settings = *_tools->Settings;
    if (settings.launchOnStart) {
        throw Error(
            "{} _launchAllExternalTools should not be configured to automatically launch on start; it should be "
            "launched manually by this service.",
            LaunchPrefix);
    }
    if (settings.adjustConfig->AutoStart)
        throw Error("{} Adjust should not be configured to auto-start.", LaunchPrefix);
}

Task<> TollmarkLaunchAllExternalTools::RunSteps() {
    CheckConfiguration();
    logInfo("{} Waiting for Analytics to initialize.", LaunchPrefix);
    if (!AnalyticsInitialized::Initialized) co_await until([] { return *AnalyticsInitialized::Initialized; });
    logInfo("{} Finished waiting for Analytics to initialize.", LaunchPrefix);
    logInfo("{} Launching all external tools.", LaunchPrefix);
    _tools->SetOptions({.cmpDebugSettings = _tools->Settings->_cmpDebugSettings});
    while (const std::optional<LaunchStep> step = _tools->GetNextStep()) {
        // The Analytics step would initialise ITrackingIds, which InitialisationHandler has already done.
        if (step == LaunchStep::Analytics) throw Error("{} Analytics is a disallowed LaunchStep.", LaunchPrefix);
        if (step == LaunchStep::Att) continue;
        SetStage(*step, StageOf(*step));
        if (const char* version = ReportedVersionOf(*step))
            co_await _sdkLauncher->InitialiseSDK(enumName(*step), version, _tools->RunStep(*step));
        else
            co_await _tools->RunStep(*step);
    }
    logInfo("{} Finished launching all external tools.", LaunchPrefix);
}

Task<> TollmarkLaunchAllExternalTools::WaitForFirebase() {
    const auto isSettled = [this] { return _isOver || StageOf(LaunchStep::Firebase) > LaunchStepStages::Started; };
    if (!isSettled()) co_await until(isSettled);
}

LaunchStepStages TollmarkLaunchAllExternalTools::StageOf(LaunchStep step) const {
    const auto tracker = std::ranges::find(_stepTrackers, step, &Tracker::first);
    return tracker == _stepTrackers.end() ? LaunchStepStages::NotStarted : tracker->second;
}

void TollmarkLaunchAllExternalTools::SetStage(LaunchStep step, LaunchStepStages stage) {
    const auto tracker = std::ranges::find(_stepTrackers, step, &Tracker::first);
    if (tracker == _stepTrackers.end())
        _stepTrackers.emplace_back(step, stage);
    else
        tracker->second = stage;
}

void TollmarkLaunchAllExternalTools::NoteEnd(LaunchStep step, LaunchStepStages stage) {
    SetStage(step, stage);
    DelayedLogging::AddNewDelayedLog(format("{} - {}: {}", LaunchPrefix, enumName(step), enumName(stage)));
}

void TollmarkLaunchAllExternalTools::UpdateAdjustDetails() const {
    publish(UpdateAdjustDetailsEvent{_tools->AdjustId, _tools->AdjustAttribution});
}

void TollmarkLaunchAllExternalTools::ValidateStepResults() const {
    const auto stepsThatAre = [this](LaunchStepStages wanted) {
        std::string names;
        for (const auto& [step, stage] : _stepTrackers) {
            if (stage == wanted) names += (names.empty() ? "" : ", ") + enumName(step);
        }
        return names;
    };
    if (const std::string names = stepsThatAre(LaunchStepStages::NotStarted); !names.empty())
        logWarning("{} The following steps were not started: {}", LaunchPrefix, names);
    if (const std::string names = stepsThatAre(LaunchStepStages::Started); !names.empty())
        logError("{} The following steps have not finished: {}", LaunchPrefix, names);
    if (const std::string names = stepsThatAre(LaunchStepStages::Error); !names.empty())
        logError("{} The following steps experienced errors: {}", LaunchPrefix, names);
    if (const std::string names = stepsThatAre(LaunchStepStages::Finished); !names.empty())
        logInfo("{} The following steps have finished: {}", LaunchPrefix, names);
}
