#pragma once
#include "analytics/launch/Startups.h"

class DeviceClock;
struct AdEvent;

// What the game can set before the launch.
struct LaunchOptions {
    std::optional<CmpDebugSettings> cmpDebugSettings;
    bool collectAnalyticsDataConsent = false;
    Callback<> maxSdkInitializedCallback;
    LaunchEnvironment launchEnvironment = LaunchEnvironment::Production;
    std::optional<bool> kidModeOverride, reportUncaughtExceptionsAsFatal;
};

// Starts the outside services and ties their ids together, step by step. With the setting `launchOnStart`, the steps
// begin together with this service, in the configured order. Otherwise its owner runs them: one after the other with
// SlowAutomaticLaunch, or each by itself with RunStep.
class LaunchAllExternalTools : public LivingObject, public Startable {
public:
    LaunchAllExternalTools();
    ~LaunchAllExternalTools() override { end(); }
    void Start() override;

    Asset<LaunchSettings> Settings{LaunchSettings::Address};

    Event<LaunchStep> OnLaunchStepStarted, OnLaunchStepFinished;
    Event<LaunchStep, const std::string&> OnLaunchStepError;
    Event<const AdjustAttribution&> OnAdjustAttributionUpdated;
    Event<bool> DebugUserUpdate;

    // These values are set by the steps.
    bool IsDebugUser = false;
    std::string FirebaseId = "firebaseIdUnset", AnalyticsId = "analyticsIdUnset", AdjustId = "adjustIdUnset";
    std::optional<struct AdjustAttribution> AdjustAttribution;
    bool IsMaxSdkInitialized = false;

    void SetOptions(LaunchOptions options);
    Task<> RunStep(LaunchStep step);  // a failure is not thrown, but reported by OnLaunchStepError

    std::vector<LaunchStep> GenerateSteps() const;  // the configured steps, each once, and some that they need
    Task<> CustomAutomaticMethod(std::vector<LaunchStep> steps);  // runs the steps one after the other
    Task<> SlowAutomaticLaunch(LaunchOptions options);
    std::optional<LaunchStep> GetNextStep();  // the next step of the configured order; empty after the last one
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
    void OnAdRevenuePaid(const AdEvent& event);
    int64_t FirstLaunchTime();
    double Patience() const { return Settings->secondsBeforeIdUpdatesTimeout; }

    Inject<Preferences> _preferences;
    Inject<DeviceClock> _clock;
    Inject<IPartnerAnalytics> _partnerAnalytics;
    Inject<ITrackingIds> _trackingIds;
    Inject<IAdMediation> _mediation;
    Inject<IPurchaseAnalytics> _purchaseAnalytics;
    DebugAdID _debugAdID;
    CmpStartup _cmp;
    AdjustStartup _adjust;
    CrashlyticsStartup _crashlytics;
    AnalyticsStartup _analytics;
    MaxSdkStartup _maxSdk;
    QonversionStartup _qonversion;
    LaunchOptions _options;
    bool _hasFirebaseFailed = false;  // if set, UpdateIds does not wait for the id of Firebase
    size_t _stepIterator = 0;         // the index of the step that GetNextStep returns next
};
