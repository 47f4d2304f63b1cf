#pragma once
#include "analytics/launch/LaunchSettings.h"
#include "engine/base/scope.h"
#include "engine/base/task.h"

class IAttribution;
class LaunchAllExternalTools;
class SDKLauncher;
class TollmarkAdsService;

ENUM(LaunchStepStages, NotStarted, Started, Finished, Error)

// Starts the game's outside services one after the other, in the order of the settings. A step that fails does not stop
// the others. The advertisements come last.
class TollmarkLaunchAllExternalTools : public LivingObject, public Startable {
public:
    TollmarkLaunchAllExternalTools();
    void Start() override { run(Launch()); }

    LaunchStepStages StageOf(LaunchStep step) const;
    // Waits until the partner's analytics are set up, have failed, or are not going to be started. The player may have
    // to answer the consent form first.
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
