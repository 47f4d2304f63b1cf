#pragma once
#include "analytics/launch/Startups.h"

class DeviceClock;
struct AdEvent;

// Options that the game can set before the launch steps run.
struct LaunchOptions {
    std::optional<CmpDebugSettings> cmpDebugSettings;
    bool collectAnalyticsDataConsent = false;
    Callback<> maxSdkInitializedCallback;
    LaunchEnvironment launchEnvironment = LaunchEnvironment::Production;
    std::optional<bool> kidModeOverride, reportUncaughtExceptionsAsFatal;
};

// Starts the third-party services step by step, and shares their IDs between them. If the setting `launchOnStart` is
// true, the steps run automatically in the configured order. Otherwise the game runs them, either all with
// SlowAutomaticLaunch or one at a time with RunStep.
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

    // These values are set by the launch steps.
    bool IsDebugUser = false;
    std::string FirebaseId = "firebaseIdUnset", AnalyticsId = "analyticsIdUnset", AdjustId = "adjustIdUnset";
    std::optional<struct AdjustAttribution> AdjustAttribution;
    bool IsMaxSdkInitialized = false;

    void SetOptions(LaunchOptions options);
    Task<> RunStep(LaunchStep step);  // reports errors through OnLaunchStepError instead of throwing

    // Returns the configured steps without duplicates. Leaves out Adjust if it starts automatically, and adds the Att
    // and UpdateIds steps where other steps require them.
    std::vector<LaunchStep> GenerateSteps() const;
    Task<> CustomAutomaticMethod(std::vector<LaunchStep> steps);  // runs the steps in order
    Task<> SlowAutomaticLaunch(LaunchOptions options);
    std::optional<LaunchStep> GetNextStep();  // returns the next configured step; empty after the last one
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
    bool _hasFirebaseFailed = false;  // if set, UpdateIds does not wait for the Firebase ID
    size_t _stepIterator = 0;         // the index of the step that GetNextStep returns next
};
