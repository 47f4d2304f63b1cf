#pragma once
#include "analytics/launch/LaunchSettings.h"
#include "engine/base/scope.h"
#include "engine/base/task.h"

class IAttribution;
class LaunchAllExternalTools;
class SDKLauncher;
class TollmarkAdsService;

ENUM(LaunchStepStages, NotStarted, Started, Finished, Error)

// Starts the game's third-party services one after another, in the order of the settings. A failed step does not stop
// the others. Ads are initialised last.
class TollmarkLaunchAllExternalTools : public LivingObject, public Startable {
public:
    TollmarkLaunchAllExternalTools();
    void Start() override { run(Launch()); }

    LaunchStepStages StageOf(LaunchStep step) const;
    // Waits until Firebase has started or failed, or the launch is over. The player may have to answer the consent form
    // first.
    Task<> WaitForFirebase();

private:
    using Tracker = std::pair<LaunchStep, LaunchStepStages>;
    Task<> Launch();
    Task<> RunSteps();
    void CheckConfiguration() const;
    void SetStage(LaunchStep step, LaunchStepStages stage);
    void NoteEnd(LaunchStep step, LaunchStepStages stage);
    void UpdateAdjustDetails() const;
    void ValidateStepResults() const;

    Inject<LaunchAllExternalTools> _tools;
    Inject<SDKLauncher> _sdkLauncher;
    Inject<IAttribution> _attribution;
    Inject<TollmarkAdsService> _tollmarkAdsService;
    std::vector<Tracker> _stepTrackers;
    bool _isOver = false;
};

void InstallLauncher(Scope& scope);
