#pragma once
#include "analytics/launch/Startups.h"

class DeviceClock;
struct AdCallback;

// What a game says before its launch.
struct LaunchValues {
    std::optional<CmpDebugSettings> cmpDebugSettings;
    bool collectAnalyticsDataConsent = false;
    Callback<> maxSdkInitializedCallback;
    LaunchEnvironment launchEnvironment = LaunchEnvironment::Production;
    std::optional<bool> kidModeOverride, reportUncaughtExceptionsAsFatal;
};

// The steps that start the outside services and tie their ids together, and four ways to run them: by itself with
// `launchOnStart`, in a fixed order, one after the other with GetNextStep, or any one with RunStep.
class LaunchAllExternalTools : public Living, public Startable {
public:
    LaunchAllExternalTools();
    ~LaunchAllExternalTools() override { end(); }
    void Start() override;

    Asset<LaunchSettings> Settings{LaunchSettings::Address};

    Event<LaunchStep> OnLaunchStepStarted, OnLaunchStepFinished;
    Event<LaunchStep, const std::string&> OnLaunchStepError;
    Event<const AdjustAttribution&> OnAdjustAttributionUpdated;
    Event<bool> DebugUserUpdate;

    // As far as the steps have found them.
    bool IsDebugUser = false;
    std::string FirebaseId = "firebaseIdUnset", AnalyticsId = "analyticsIdUnset", AdjustId = "adjustIdUnset";
    std::optional<struct AdjustAttribution> AdjustAttribution;
    bool IsMaxSdkInitialized = false;

    void InitValues(LaunchValues values);
    Task<> RunStep(LaunchStep step);  // one that fails says so with OnLaunchStepError, and ends

    std::vector<LaunchStep> GenerateSteps() const;  // the step order, with what its steps need and without doubles
    Task<> CustomAutomaticMethod(std::vector<LaunchStep> steps);  // one after the other
    Task<> SlowAutomaticLaunch(LaunchValues values);
    std::optional<LaunchStep> GetNextStep();  // and moves on to the one after it
    void ResetGetNextStep() { _stepIterator = 0; }

private:
    Task<> Perform(LaunchStep step);
    Task<> Finish(Task<> start);
    void StartAdjust();
    Task<> StartFirebase();
    Task<> StartAnalytics();
    Task<> UpdateIds();
    Task<> UpdateAdjustId();
    void StartQonversion();
    void OnMaxSdkInitialized();
    void OnAdRevenuePaid(const AdCallback& event);
    int64_t FirstLaunchTime();
    double Patience() const { return Settings->secondsBeforeIdUpdatesTimeout; }

    Inject<Preferences> _preferences;
    Inject<DeviceClock> _clock;
    Inject<ISecondCollector> _collector;
    Inject<IOnlineServices> _onlineServices;
    Inject<IAdMediation> _mediation;
    Inject<IPurchaseAnalytics> _purchaseAnalytics;
    DebugAdID _debugAdID;
    CmpStartup _cmp;
    AdjustStartup _adjust;
    CrashlyticsStartup _crashlytics;
    AnalyticsStartup _analytics;
    MaxSdkStartup _maxSdk;
    QonversionStartup _qonversion;
    LaunchValues _values;
    bool _hasFirebaseFailed = false;  // so its id is not waited for
    size_t _stepIterator = 0;         // where GetNextStep is in the step order
};
