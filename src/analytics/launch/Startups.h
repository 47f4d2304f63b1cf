#pragma once
#include "analytics/launch/LaunchSettings.h"
#include "engine/base/scope.h"
#include "outside/Attribution.h"

class DeviceId;
class IAdMediation;
class IAnalytics;
class IOnlineServices;
class ISecondCollector;
class MakerServer;
class Preferences;

// How each outside service is started. The launcher has one of each.

// Over after so many seconds from now; with 0 or less, never.
inline Seconds Deadline(double seconds) { return realSeconds(seconds > 0 ? seconds : 1e18); }

class CmpStartup : public Living {
public:
    // Until the player has answered the form, if one is required. The platform itself has `patience` seconds.
    Task<> UpdateConsentManagement(std::optional<CmpDebugSettings> debugSettings, double patience);
    bool ArePrivacyOptionsRequired() const { return !_platform->IsKnownAsNotRequired(); }

private:
    Task<std::optional<FormError>> Await(Task<std::optional<FormError>> call, double patience);

    Inject<IConsentPlatform> _platform;
    bool _showingForm = false;
};

class AdjustStartup : public Living {
public:
    Event<const AdjustAttribution&> AttributionChangedDelegate;

    void Init(const std::string& appToken);
    std::optional<std::string> TryGetAdjustId();  // asks anew, and gives the last answer unless that was blank

private:
    Inject<IAttribution> _attribution;
    std::string _adId;
};

class CrashlyticsStartup : public Living {
public:
    static inline PerGame<bool> SetupComplete = false;  // before that the second collector must not be used

    Task<> Init(bool reportUncaughtExceptionsAsFatal);  // throws when its dependencies are missing

private:
    Inject<ISecondCollector> _collector;
};

class AnalyticsStartup : public Living {
public:
    Task<> Init(bool consentGiven, std::string environment);

private:
    std::string GetAndroidAdvertiserId() const;

    Inject<IOnlineServices> _onlineServices;
    Inject<IAnalytics> _analytics;
    Inject<Preferences> _preferences;
};

class MaxSdkStartup : public Living {
public:
    void Init(Callback<> onInitialized, const StoredMaxSdkConfig& config, const std::string& userId);

private:
    Inject<IAdMediation> _mediation;
};

class QonversionStartup : public Living {
public:
    // An error is logged, and the service stays unstarted.
    void Init(const StoredQonversionConfig& config, LaunchEnvironment environment,
              std::optional<bool> kidsModeOverride);

private:
    Inject<IPurchaseAnalytics> _purchaseAnalytics;
};

// Finds out whether this device is a tester's.
class DebugAdID : public Living {
public:
    Event<> OnDebugIdUpdated;
    bool IsDebugUser = false;

    Task<bool> SearchDebugUser(std::string address);  // only a lookup that has failed is repeated

private:
    Inject<MakerServer> _server;
    Inject<DeviceId> _deviceId;
    bool _isKnown = false;
};
