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

// The launcher has one of each class here. Most of them start an outside service.

// Returns a deadline that is over after `seconds`. With 0 or less, it is never over.
inline WaitForSeconds Deadline(double seconds) { return realSeconds(seconds > 0 ? seconds : 1e18); }

class CmpStartup : public LivingObject {
public:
    // Lets the player answer the consent form, if one is required, and waits for the answer. The platform itself has
    // `patience` seconds to respond.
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
    std::optional<std::string> TryGetAdjustId();  // requests the id anew; returns the latest known one, or nothing

private:
    Inject<IAttribution> _attribution;
    std::string _adId;
};

class CrashlyticsStartup : public LivingObject {
public:
    static inline PerGame<bool> SetupComplete = false;  // set once the partner's analytics can take events

    Task<> Init(bool reportUncaughtExceptionsAsFatal);  // throws if the partner's analytics cannot run here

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
    // If the service cannot be started, an error is logged and the service stays off.
    void Init(const StoredQonversionConfig& config, LaunchEnvironment environment,
              std::optional<bool> kidsModeOverride);

private:
    Inject<IPurchaseAnalytics> _purchaseAnalytics;
};

// Finds out whether this device is a tester's.
class DebugAdID : public LivingObject {
public:
    Event<> OnDebugIdUpdated;
    bool IsDebugUser = false;

    Task<bool> SearchDebugUser(std::string address);  // asks the server only until a lookup has succeeded

private:
    Inject<TesterListServer> _server;
    Inject<DeviceId> _deviceId;
    bool _isKnown = false;
};
