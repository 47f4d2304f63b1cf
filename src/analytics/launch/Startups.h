#pragma once
#include "analytics/launch/LaunchSettings.h"
#include "engine/base/scope.h"
#include "outside/Attribution.h"

class DeviceId;
class IAdMediation;
class IAnalytics;
class IPartnerAnalytics;
class ITrackingIds;
class Preferences;
class TesterListServer;

// Returns a timer that expires after `seconds` of real time. With 0 or less, it never expires.
inline WaitForSeconds Deadline(double seconds) { return realSeconds(seconds > 0 ? seconds : 1e18); }

// LaunchAllExternalTools owns one instance of each class below. Most of them start a third-party service.

class CmpStartup : public LivingObject {
public:
    // Shows the consent form if one is required, and waits for the player's answer. Calls to the consent platform time
    // out after `patience` seconds, but not while the form is shown.
    Task<> UpdateConsentManagement(std::optional<CmpDebugSettings> debugSettings, double patience);
    bool ArePrivacyOptionsRequired() const { return !_platform->IsKnownAsNotRequired(); }

private:
    Task<std::optional<ConsentError>> Await(Task<std::optional<ConsentError>> call, double patience);

    Inject<IConsentPlatform> _platform;
    bool _showingForm = false;
};

class AdjustStartup : public LivingObject {
public:
    Event<const AdjustAttribution&> AttributionChangedDelegate;

    void Init(const std::string& appToken);
    std::optional<std::string> TryGetAdjustId();  // requests the ID, and returns the most recent one received, if any

private:
    Inject<IAttribution> _attribution;
    std::string _adId;
};

class CrashlyticsStartup : public LivingObject {
public:
    static inline PerGame<bool> SetupComplete = false;  // set once Firebase can accept events

    Task<> Init(bool reportUncaughtExceptionsAsFatal);  // throws if Firebase is unavailable

private:
    Inject<IPartnerAnalytics> _partnerAnalytics;
};

class AnalyticsStartup : public LivingObject {
public:
    Task<> Init(bool consentGiven, std::string environment);

private:
    std::string GetAndroidAdvertiserId() const;

    Inject<ITrackingIds> _trackingIds;
    Inject<IAnalytics> _analytics;
    Inject<Preferences> _preferences;
};

class MaxSdkStartup : public LivingObject {
public:
    void Init(Callback<> onInitialized, const StoredMaxSdkConfig& config, const std::string& userId);

private:
    Inject<IAdMediation> _mediation;
};

class QonversionStartup : public LivingObject {
public:
    // Logs an error if the service fails to start.
    void Init(const StoredQonversionConfig& config, LaunchEnvironment environment,
              std::optional<bool> kidsModeOverride);

private:
    Inject<IPurchaseAnalytics> _purchaseAnalytics;
};

// Looks up whether this device belongs to a tester.
class DebugAdID : public LivingObject {
public:
    Event<> OnDebugIdUpdated;
    bool IsDebugUser = false;

    Task<bool> SearchDebugUser(std::string address);  // caches the result of the first successful lookup

private:
    Inject<TesterListServer> _server;
    Inject<DeviceId> _deviceId;
    bool _isKnown = false;
};
