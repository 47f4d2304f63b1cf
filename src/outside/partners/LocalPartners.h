#pragma once
#include <map>

#include "engine/base/scope.h"
#include "outside/Attribution.h"
#include "outside/InProcessHttpServer.h"
#include "outside/PartnerAnalytics.h"
#include "outside/PurchaseAnalytics.h"
#include "outside/TrackingIds.h"

class DeviceId;
class PartnerMessageLog;
class SimulatedFaults;

// These classes stand in for third-party services. Nothing leaves the machine, and the device's tracking IDs are fake.
// The operation names in SimulatedFaults match the function names, except for "StartAttribution" and
// "StartPurchaseAnalytics".

class LocalTrackingIds : public LivingObject, public ITrackingIds {
public:
    Task<> Initialise(std::string environment) override;
    std::string AnalyticsUserId() const override;
    std::string AdvertisingId() const override;

private:
    Inject<SimulatedFaults> _faults;
    Inject<DeviceId> _deviceId;
};

// SetConsent and ResetAnalyticsData also affect the messages to other partners, because all partners share one log.
class LocalPartnerAnalytics : public LivingObject, public IPartnerAnalytics {
public:
    Task<DependencyStatus> CheckAndFixDependencies() override;
    std::string AppId() const override { return "1:0:linux:tollmark"; }
    void SetReportUncaughtExceptionsAsFatal(bool isFatal) override { ReportsAsFatal = isFatal; }
    void SetConsent(bool isGranted) override;
    void ResetAnalyticsData() override;
    void LogEvent(const std::string& name, Json parameters) override;
    void SetUserProperty(const std::string& name, const std::string& value) override;

    std::map<std::string, std::string> UserProperties;
    bool ReportsAsFatal = false;

private:
    Inject<SimulatedFaults> _faults;
    Inject<PartnerMessageLog> _log;
};

class LocalAttribution : public LivingObject, public IAttribution {
public:
    void Start(AttributionConfig config) override;
    void RequestDeviceId(Callback<const std::string&> answer) override;
    void SetGlobalParameter(const std::string& name, const std::string& value) override;
    void TrackEvent(const std::string& token) override;
    void TrackAdRevenue(const AttributedAdRevenue& revenue) override;

    AdjustAttribution ReportedAttribution{"Organic", "Organic", "word_of_mouth", "friends", "sweet_quarry"};
    std::map<std::string, std::string> GlobalParameters;

private:
    Task<> Attribute(AttributionConfig config);
    Task<> TellDeviceId(Callback<const std::string&> answer);

    Inject<SimulatedFaults> _faults;
    Inject<PartnerMessageLog> _log;
    Inject<DeviceId> _deviceId;
    bool _isStarted = false;
    Task<> _telling;
};

// Records the calls that it receives.
class LocalPurchaseAnalytics : public LivingObject, public IPurchaseAnalytics {
public:
    void Start(PurchaseAnalyticsConfig config) override;
    void SetUserProperty(const std::string& name, const std::string& value) override;
    void SyncPurchases() override;

    std::optional<PurchaseAnalyticsConfig> Config;  // set by Start
    std::map<std::string, std::string> UserProperties;
    int Syncs = 0;

private:
    void NeedStart() const;

    Inject<SimulatedFaults> _faults;
};

// Stands in for the studio's own server, which serves the list of test devices (content/backend/DebugIds.json). The
// operation name in SimulatedFaults is "GetDebugIds".
class TesterListServer : public InProcessHttpServer {
    Task<HttpResponse> Serve(HttpRequest request) override;

    Inject<SimulatedFaults> _faults;
};
